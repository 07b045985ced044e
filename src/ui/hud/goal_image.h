#pragma once

#include <string>

#include "engine/core/component.h"
#include "shared/level_goal_type.h"

class Image;
class Picture;
class Text;

// The icon of a goal, or a picture that was given to it instead.
class GoalImage : public Component {
public:
    LevelGoalType Type() const { return _type; }
    void SetType(LevelGoalType type);
    void NewSpriteSet(Picture* sprite);  // none: the goal's own again, once it starts
    Image* GetImage() const;

protected:
    void Start() override;

private:
    void ShowDefault();

    LevelGoalType _type = LevelGoalType::None;
    Ref<Picture> customSprite;

    DESCRIBE(GoalImage, (Component), (_type))
};

// A goal with its numbers, which changes its look once it is met.
class GoalImageSwitcher : public Component {
public:
    LevelGoalType Type() const;
    bool Completed() const { return _completed; }
    void SetCompleted(bool completed);
    void SetInfoInLabels(int goal);
    void SetInfoInLabels(int earned, int goal);
    void SetDefaultIcon();

protected:
    void Wake() override;

private:
    Ref<GoalImage> objIcon;
    Ref<Text> collectedText, targetText;
    Ref<SceneObject> completeMark;
    bool _completed = false;

    DESCRIBE(GoalImageSwitcher, (Component), (objIcon, collectedText, targetText, completeMark, _completed))
};
