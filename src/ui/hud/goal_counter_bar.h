#pragma once

#include <deque>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "engine/motion/tween.h"
#include "shared/request_bonus.h"

class GoalImage;
class Image;
class ObjectPool;
class RequestBonusBadge;
class Text;
struct GameStartEvent;
struct RequestRewarded;

// How far the level's main goal is. Rewards pop up beside the request that paid them; those that count fly into the bar.
class GoalCounterBar : public Component {
public:
    // A reward that waits to be shown.
    struct AnimationStruct {
        Ref<SceneObject> startPoint;
        RequestBonus requestBonus;
        RequestBonusType requestBonusType = RequestBonusType::Gold;
        bool flyToCounter = false;  // otherwise it vanishes where it is
        bool shiftRight = false;    // pops up to the right of the request
    };

    void AddAnimationToQueue(AnimationStruct reward) { _animationQueue.push_back(std::move(reward)); }
    // Shows so many of them, one after the other. -1: each keeps its own place among the canvases.
    Routine StartBonusesAnimation(int bonuses, int sortOverride);

    // How a badge that has appeared goes on.
    void FlyToCounter(RequestBonusBadge& badge, int amount);
    void Disappear(RequestBonusBadge& badge);

    Sequence GetFade();

    // Where the order-th reward of a request pops up.
    static Vec2 PositionFromOrder(int order, bool shiftRight);
    // What the counter shows on its way from one number to another.
    static int CountedValue(int from, int to, float share);

protected:
    void Wake() override;

private:
    struct BarLook {
        Color usual, shine;
    };

    void OnGameStart(const GameStartEvent& event);
    void OnRequestRewarded(const RequestRewarded& event);
    void ShowCount(int value);
    void ShowBadge(const AnimationStruct& reward, Vec2 offset, int sortOverride);
    void EndFlight(Ref<RequestBonusBadge> badge);
    void FillUp();
    void ShowComplete(bool isComplete);
    Routine CountUp();
    Routine DisappearLater(Ref<RequestBonusBadge> badge);
    static void ReturnToPool(RequestBonusBadge* badge);
    void ShineAnimation(bool on);
    BarLook CurrentBar() const;

    Ref<GoalImage> goalIcon;
    Ref<Image> counterBackground, barFiller;
    Ref<Text> currentGoalText;
    Ref<SceneObject> goalCompleteMark;
    Ref<ObjectPool> requestBonusPool;
    float toCounterAnimationTime = 1, bonusDisappearTime = 0.4f;  // seconds
    Ref<Image> goldBar, likeBar, starBar;
    Color goldBarColorDefault, goldBarColorShine, likeBarColorDefault, likeBarColorShine, starBarColorDefault, starBarColorShine;

    float _barFillAmount = 0;
    int _targetGoalAmount = 0;
    int _prevValue = 0;  // what the counter showed last
    std::deque<AnimationStruct> _animationQueue;
    RoutineHandle _countUp;
    Tween _shineSeq;

    DESCRIBE(GoalCounterBar, (Component), (goalIcon, counterBackground, barFiller, currentGoalText, goalCompleteMark, requestBonusPool,
                                           toCounterAnimationTime, bonusDisappearTime, goldBar, likeBar, starBar, goldBarColorDefault, goldBarColorShine,
                                           likeBarColorDefault, likeBarColorShine, starBarColorDefault, starBarColorShine))
};
