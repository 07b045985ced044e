/*
 * Keeps a finger and its hole on a target and reports the tap on it to TutorialWindow. PointAt
 * arms the button, but it takes taps only after TutorSetInteractions, and OnTap shuts it again.
 * Disabled undoes the subscription and all references, so that the pool can hand the finger out
 * anew.
 */
#include "ui/tutorial/tutor_finger.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "ui/tutorial/fade_controller.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(TutorFinger);

void TutorFinger::SetSize(Vec2 circleSize) { Object().Rect()->SetSize(circleSize); }
void TutorFinger::SetFingerActive(bool state) { _fingerImage->SetActive(state); }
void TutorFinger::OverrideSortingOrder(int order) { Object().GetComponentInChildren<Canvas>(true)->sortingOrder = order; }
void TutorFinger::SetMaskObject(TutorMaskObject* hole) { _maskObject = hole; }

void TutorFinger::StayOn(SceneObject& element) {
    _element = &element;
    Object().SetPosition(element.Rect()->WorldCenter());
}

void TutorFinger::PointAt(SceneObject& target) {
    _target = &target;
    _tapButton->SetOnly(Bind<&TutorFinger::OnTap>(this));
    _tapButton->interactable = false;
    EventsController::Subscribe<TutorSetInteractions, &TutorFinger::OnSetInteractions>(this);
}

void TutorFinger::OnSetInteractions() { _tapButton->interactable = true; }

void TutorFinger::OnTap() {
    // Shut before the window hears of the tap, so a second one can't follow while the step fades
    // out.
    _tapButton->interactable = false;
    TutorialWindow::Instance()->OnTargetClicked(_target, true);
}

void TutorFinger::StopListening() {
    _tapButton->RemoveAll();
    EventsController::Unsubscribe<TutorSetInteractions, &TutorFinger::OnSetInteractions>(this);
}

std::optional<Box> TutorFinger::TargetAndHand() const {
    if (!Object().IsActive() || !_fingerImage->IsActive()) return std::nullopt;
    const Box hand = _fingerImage->Rect()->WorldBox();  // it hangs from the target's middle
    // With the target's middle at 10 and the hand's lower edge at 7, reach is 3 and the box runs
    // from 7 to 13: as far above the middle as the hand hangs below.
    const float reach = Object().Rect()->WorldCenter().y - hand.y;
    return Box{hand.x, hand.y, hand.width, 2 * reach};
}

void TutorFinger::LateUpdate() {
    // The finger moves first, since the hole takes its place and size from the finger's rect.
    if (_element) StayOn(*_element);
    if (_maskObject) _maskObject->AdjustPositionAndSize(*Object().Rect());
}

void TutorFinger::DisappearAnimation() {
    if (TutorMaskObject* hole = _maskObject) hole->Hide();
    // Let go of, so that LateUpdate no longer sizes the hole while it closes.
    _maskObject = nullptr;
}

void TutorFinger::Disabled() {
    StopListening();
    // IsInteractive goes by _target, so a finger back in the pool must not keep one.
    _target = _element = nullptr;
    _maskObject = nullptr;
}
