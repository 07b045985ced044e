#pragma once

#include "engine/core/component.h"
#include "shared/booster_type.h"

class Animator;
class BoosterCounter;
class Image;
class Text;
class UITooltipClicker;
struct BoosterAmountChangedEvent;
struct BoosterTimerHadChanged;
struct TimeUtil;

// Takes a booster along into the coming level. One that was won for a time comes along by itself.
class BoosterButton : public Component {
public:
    BoosterType boosterType = BoosterType::None;

    void Init();
    void BoosterClicked();
    bool IsActive() const;  // it comes along

private:
    void ExplainLock();
    void AnimateButton(bool reverse);
    void Refresh();
    void SetCounter(int count);
    void ShowTime(const TimeUtil& left);
    void UpdateBoosterCounter(const BoosterAmountChangedEvent& event);
    void OnBoosterTimerHadChanged(const BoosterTimerHadChanged& event);

    Ref<Animator> animator;
    Ref<BoosterCounter> counter;
    Ref<SceneObject> extraText;               // more can be had
    Ref<SceneObject> stateOpen, stateClosed;  // one of them shows
    Ref<SceneObject> activeCard;              // behind the picture of one that comes along
    Ref<Image> boosterImage;
    Ref<SceneObject> boosterCount, timerObject;  // one of them shows
    Ref<Text> timerLabel;
    Ref<UITooltipClicker> lockTooltip;

    bool isOpened = false;           // far enough in the game
    bool blockDeactivation = false;  // its time runs

    DESCRIBE(BoosterButton, (Component), (boosterType, animator, counter, extraText, stateOpen, stateClosed, activeCard, boosterImage, boosterCount, timerObject,
                                          timerLabel, lockTooltip, BoosterClicked))
};
