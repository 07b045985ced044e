/*
 * Takes bubbles from a pool, ties each to the point that speaks, and shifts it sideways every
 * frame so that it stays within the controller's own rect. Bubbles that wait for a tap also enter
 * tapQueue, and each tap hides the oldest. ShowQueue has to follow every change of the queue,
 * since the blocker and the animator know its length only from there.
 */
#include "ui/tutorial/speech_tooltip_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/services/object_pool.h"
#include "framework/services/pause_manager.h"
#include "gameplay/presentation/graphic_tag.h"

REGISTER(SpeechCharTooltip);
REGISTER(SpeechTooltipController);

void SpeechCharTooltip::Wake() { speechFrameLocal = tooltipRect->Object().LocalPosition(); }

void SpeechCharTooltip::Play(SceneObject* point, const std::string& newText, bool withPause) {
    GetComponent<GraphicTag>()->positionGrabbed = point;
    text->SetText(newText);
    // Set before the object goes active, because Enabled reads it.
    pause = withPause;
    Object().SetActive(true);
}

void SpeechCharTooltip::Enabled() {
    if (pause) PauseManager::PauseBy(this);
}

void SpeechCharTooltip::Disabled() { PauseManager::UnpauseBy(this); }
// Only sets off the animation. The bubble counts as shown until its object goes inactive, which is
// what a speech task waits for.
void SpeechCharTooltip::Hide() { animator->SetTrigger("Disappear"); }

void SpeechCharTooltip::LateUpdate() {
    const SpeechTooltipController* controller = SpeechTooltipController::Instance();
    if (isVisibleInsideView || !controller) return;
    SceneObject& frame = tooltipRect->Object();
    frame.SetLocalPosition(speechFrameLocal);  // from there anew: its character walks, and it grows as it appears
    const auto corners = tooltipRect->WorldCorners();
    frame.SetPosition(frame.Position() + Vec2{controller->ShiftIntoView(corners[0].x, corners[2].x), 0});
}

void SpeechTooltipController::Wake() {
    Singleton::Wake();
    blocker->Add(Bind<&SpeechTooltipController::OnTap>(this));
    blocker->SetEnabled(false);
    animator->Object().SetActive(false);
}

float SpeechTooltipController::ShiftIntoView(float left, float right) const {
    const auto corners = Object().Rect()->WorldCorners();
    const float minX = corners[0].x, maxX = corners[2].x;
    // With a view from -5 to 5, a frame from -6 to -2 has to move by 1, and one from 3 to 7 by -2.
    // A frame too wide for both edges is aligned at the left.
    return left < minX ? minX - left : right > maxX ? maxX - right : 0;
}

// The bubbles of a level never hold the game, whatever the tree asks for.
SpeechCharTooltip* SpeechTooltipController::Play(SceneObject* point, const std::string& text, bool, bool tapToHide) {
    SpeechCharTooltip* bubble = pool->GetFromPool()->GetComponent<SpeechCharTooltip>();
    bubble->Play(point, text, false);
    if (tapToHide) {
        tapQueue.push_back(bubble);
        animator->Object().SetActive(true);
        ShowQueue();
    }
    return bubble;
}

void SpeechTooltipController::OnTap() {
    // Taps come from the tutorial window too, whether or not a bubble waits.
    if (tapQueue.empty()) return;
    // An entry whose bubble is gone still uses up its tap.
    if (SpeechCharTooltip* oldest = tapQueue.front()) oldest->Hide();
    tapQueue.pop_front();
    ShowQueue();
    if (tapQueue.empty() && animator->Object().IsActive()) animator->SetTrigger("Hide");
}

void SpeechTooltipController::ShowQueue() {
    blocker->SetEnabled(!tapQueue.empty());
    animator->SetInteger("TapQueue", static_cast<int>(tapQueue.size()));
}
