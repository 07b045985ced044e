/*
 * Places a note at its target's edge, waits until the body's width has settled, moves the body
 * into the canvas and then fades it in. Show begins this with the note invisible, and Update
 * finishes it over the following frames. The next press fades the note out and destroys its
 * object.
 */
#include "ui/tutorial/ui_tooltip_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

REGISTER(UITooltipController);

namespace {

constexpr float FadeTime = 0.2f;  // seconds
constexpr float ShadowBelow = 8;  // of the body, in units: its lower edge lies so much higher than its box

const RectTransform& CanvasOf(const SceneObject& object) {
    const SceneObject* top = &object;
    while (top->Parent() && top->Parent()->Rect()) top = top->Parent();
    return *top->Rect();
}

}  // namespace

void UITooltipController::Show(const std::string& newText, RectTransform& target, bool withSplit, float customOffset) {
    cg->alpha = 0;
    if (customOffset != -1) offset = customOffset;
    SetText(newText, withSplit);
    SetArrowAndBody(target);
}

void UITooltipController::SetText(const std::string& newText, bool withSplit) { text->SetText(withSplit ? _wrapLineDescription.Wrap(newText) : newText); }

// In the upper half of the screen it hangs below, with the arrow turned over.
void UITooltipController::SetArrowAndBody(const RectTransform& target) {
    const bool hangs = target.Object().Position().y >= 0;
    const Box box = target.LocalBox();
    // The box is in the target's own coordinates, so this fits a tooltip that is the target's
    // child.
    Object().SetLocalPosition({box.Center().x, hangs ? box.y : box.Top()});
    pointArrowTransform->SetPivot({0.5f, 0});
    pointArrowTransform->SetAnchoredPosition({});
    pointArrowTransform->Object().SetLocalScale({1, hangs ? -1.0f : 1.0f});
    // With an arrow 30 high and an offset of 6, a hanging body moves 30 - 6 = 24 down, a standing
    // one 30 - 14 = 16 up.
    const float distance = pointArrowTransform->Height() - (hangs ? offset : offset + ShadowBelow);
    rectTransform->SetPivot({0.5f, hangs ? 1.0f : 0.0f});
    rectTransform->SetAnchoredPosition({0, hangs ? -distance : distance});
}

void UITooltipController::FixPosition(Vec2 position) {
    rectTransform->SetPivot({0.5f, 0.5f});
    rectTransform->Object().SetLocalPosition(position);
}

float UITooltipController::ShiftIntoCanvas(float center, float bodyWidth, float canvasWidth) {
    constexpr float Margin = 40;
    const float left = center - bodyWidth / 2, right = center + bodyWidth / 2;
    // On a canvas 1000 wide, a body of 200 around 950 ends at 1050 and moves by -90, to end at
    // 960. Around 60 it begins at -40 and moves by 40, to begin at 0.
    if (right > canvasWidth) return canvasWidth - right - Margin;
    return left < 0 ? -left : 0;
}

void UITooltipController::Update() {
    if (Input::PressBegan() && !isClosing) AnimateHide();
    if (bodySetted) return;
    // Its text may still be changing its size.
    if (std::exchange(prevBodyW, rectTransform->Width()) != rectTransform->Width()) return;
    // Two updates in a row have seen the same width; as prevBodyW starts at -1, the first one
    // waits. The place is corrected just this once.
    bodySetted = true;
    const RectTransform& canvas = CanvasOf(Object());
    const float center = canvas.Object().WorldTransform().Inverse().Apply(Object().Position()).x + canvas.Width() / 2;
    rectTransform->SetAnchoredPosition(rectTransform->AnchoredPosition() + Vec2{ShiftIntoCanvas(center, rectTransform->Width(), canvas.Width()), 0});
    if (!isClosing) AnimateShow();
}

void UITooltipController::AnimateShow() { Tween::Fade(cg, 1, FadeTime).Play(); }

void UITooltipController::AnimateHide() {
    // Set before the fade, so that Update neither starts a second one nor fades the note in again.
    isClosing = true;
    Tween::Fade(cg, 0, FadeTime).OnComplete(Bind<&SceneObject::Destroy>(&Object())).Play();
}
