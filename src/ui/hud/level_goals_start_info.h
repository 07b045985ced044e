#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "engine/motion/tween.h"
#include "shared/level_goal_type.h"

class CanvasGroup;
class GoalImage;
class Image;
class Picture;
class RectTransform;
class Text;
struct GameStartEvent;

// An icon that flies away to its place, and is gone there.
class FlyToTarget : public Component {
public:
    void SetTarget(SceneObject* target) { _target = target; }
    Sequence Fly(float flyTime, Vec2 from);
    void ResetAnimation();  // it is back

protected:
    void Wake() override;

private:
    Ref<SceneObject> _target;
    Vec2 _iconStartPos;

    DESCRIBE(FlyToTarget, (Component), ())
};

// One goal in the list that the level begins with.
class TabObjective : public Component {
public:
    Ref<GoalImage> _icon;
    Ref<FlyToTarget> _fly;
    Ref<Text> _desc;
    Vec2 initPosition;  // of its icon, before it flies

    void SetDescription(LevelGoalType type);
    void SetInitPosition();

    DESCRIBE(TabObjective, (Component), (_icon, _fly, _desc))
};

// Tells the player what the level asks for: a list slides in, and the icons of the goals fly to where they stay.
class LevelGoalsStartInfo : public Component {
public:
    void ShowGoalsOfLevel(Action<> onDone);  // a tap ends it
    void Stop();                             // nobody is called

protected:
    void Update() override;
    void Enabled() override;

private:
    Sequence StartObjectives();  // not yet started
    void Leave();
    void OnGameStart(const GameStartEvent& event);
    void ShowGoals();
    void ShowObjectives(float alpha);
    void ShowFader(bool state);

    Ref<Image> uiFader;  // darkens the level meanwhile
    float _tabAppear = 1.5f, _girAppear = 0.6f, _objMoveWait = 0.7f, _objMove = 0.8f;  // seconds
    Ref<CanvasGroup> _tabGrup;
    Ref<Picture> _tabHardLevelBG, _tabNormalLevelBG;
    Ref<Image> _tabBackground;
    Ref<SceneObject> _normalHeader, _hardHeader;
    Ref<RectTransform> _tab, _rows, _girl;
    Vec2 _tabStartPos, _tabFinalPos, _girlNormalStartPos, _girlNormalFinalPos, _girlHardStartPos, _girlHardFinalPos;
    Ref<GoalImage> _mainObjective;                // in the goal bar
    std::vector<Ref<GoalImage>> _sideObjectives;  // no request expired, nothing dropped, no special wish failed
    std::vector<Ref<TabObjective>> _tabObjectives;  // the main goal, then the same three
    bool _isHard = false;
    Sequence _intro, _leave;
    Action<> _onDone;

    DESCRIBE(LevelGoalsStartInfo, (Component), (uiFader, _tabAppear, _girAppear, _objMoveWait, _objMove, _tabGrup, _tabHardLevelBG, _tabNormalLevelBG,
                                                _tabBackground, _normalHeader, _hardHeader, _tab, _rows, _girl, _tabStartPos, _tabFinalPos, _girlNormalStartPos,
                                                _girlNormalFinalPos, _girlHardStartPos, _girlHardFinalPos, _mainObjective, _sideObjectives, _tabObjectives))
};
