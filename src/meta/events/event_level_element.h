#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"

class Button;
class ClipPlayer;
class Image;
class ParticleSystem;
class Picture;
class RectTransform;
class Text;

// The door that stands for a level of a live event in a list of them.
class EventLevelElement : public Component {
public:
    enum class RuzideDir { Right, Left };  // where the figure beside the door looks
    DESCRIBE_NESTED_ENUM(RuzideDir, Right, Left)

    Action<> onCheatButtonPressed;
    Ref<RectTransform> ruzidePosition;
    RuzideDir ruzideDirection = RuzideDir::Right;
    int eventLevel = 0;

    void SetDoorColor(Picture* door, Picture* frame);
    void SetIsCompleted(bool isDone);  // then it stands open
    void SetRewardImage(Picture* picture);
    void SetRewardActive(bool isShown);
    SceneObject* GetRewardImageObj() const;
    void SetLevelNumber(int number);
    void PlayShine();
    void StartParticles();
    void StopParticles();

protected:
    void Start() override;

private:
    Ref<Image> _doorFrame, _door, _rewardImg;
    Ref<SceneObject> _completeMark;
    Ref<Text> _levelNumber;
    Ref<ClipPlayer> _shineAnim;
    Ref<ParticleSystem> _starParticles;
    Ref<Button> _cheatButton;

    DESCRIBE(EventLevelElement, (Component),
             (ruzidePosition, ruzideDirection, eventLevel, _doorFrame, _door, _rewardImg, _completeMark, _levelNumber, _shineAnim, _starParticles,
              _cheatButton))
};
