#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class Button;
class TutorMaskObject;

// Points at something, with a bright hole around it, and passes on the one tap that it gets.
class TutorFinger : public Component {
public:
    void SetSize(Vec2 circleSize);
    void SetFingerActive(bool state);  // the hand; taps are taken in any case
    std::optional<Box> TargetAndHand() const;  // what nothing should lie over, in the world; none without a hand
    void OverrideSortingOrder(int order);
    void SetMaskObject(TutorMaskObject* hole);
    void StayOn(SceneObject& element);  // of the interface, which moves with the window's shape

    // Taps go to the target from the moment on at which the step has faded in.
    void PointAt(SceneObject& target);
    void StopListening();
    bool IsInteractive() const { return _target; }

    void DisappearAnimation();  // its hole closes; it goes itself with the step

protected:
    void LateUpdate() override;
    void Disabled() override;

private:
    void OnSetInteractions();
    void OnTap();

    Ref<SceneObject> _fingerImage;
    Ref<Button> _tapButton;
    Ref<TutorMaskObject> _maskObject;
    Ref<SceneObject> _target, _element;

    DESCRIBE(TutorFinger, (Component), (_fingerImage, _tapButton))
};
