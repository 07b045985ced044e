/*
 * Gives buttons their look for each state and keeps a toggle's two objects in step with its value.
 * Canvas drawing calls ShowState before it paints, which swaps the picture or marks the element to
 * be paled, and PressedShift then moves the children. Pictures are found by name beside the usual
 * one, and only for those in the interface folder.
 */
#include "engine/ui/button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"

REGISTER(Selectable);
REGISTER(Button);
REGISTER(Toggle);

namespace {

constexpr const char* Folder = "art/interface/";

bool IsOfInterface(const Picture& picture) { return picture.File().find(Folder) != std::string::npos; }
Picture* FindPart(const std::string& name) { return Assets::Load<Picture>(Folder + name); }

// "button_main_pressed" beside "button_main", where there is one.
Picture* PressedPicture(const Picture& face) { return IsOfInterface(face) ? FindPart(face.Name() + "_pressed") : nullptr; }

// Long and round buttons have one grey picture each.
Picture* OffPicture(const Picture& face) {
    if (!IsOfInterface(face) || !face.Name().starts_with("button_")) return nullptr;
    if (face.Name().starts_with("button_round")) return FindPart("button_round_off");
    // Only a face cut at the left but not at the top counts as a long button.
    return face.cuts.left > 0 && face.cuts.top == 0 ? FindPart("button_disabled") : nullptr;
}

}  // namespace

void Selectable::Attached() {
    if (!Object().Rect()) Object().AddComponent<RectTransform>();
}

bool Selectable::IsInteractable() const { return interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Object()); }

void Selectable::ShowState() {
    // A finger still on the element wins over its being switched off.
    const State state = pressed ? State::Pressed : interactable ? State::Normal : State::Off;
    // Pictures are looked up only when the state changes, not in each frame.
    if (shown == state) return;
    shown = state;
    Image* face = Object().GetComponentInChildren<Image>();
    const Picture* usual = face ? face->sprite.Get() : nullptr;
    Picture* picture = !usual || state == State::Normal ? nullptr : state == State::Pressed ? PressedPicture(*usual) : OffPicture(*usual);
    if (face) face->ShowInstead(picture);
    pales = state == State::Off && !picture;
}

Transform2D Selectable::PressedShift() const {
    constexpr float Depth = 0.065f;  // of its height, as the pictures of pressed buttons have it
    // Turned into a world direction, so it follows the element's rotation and scale: a height of
    // 200 gives 13 units down.
    return Transform2D::From(Object().WorldTransform().ApplyDirection({0, -Depth * Object().Rect()->Height()}), 0, {1, 1});
}

void Toggle::SetOn(bool on) {
    if (isOn == on) return;
    // Handlers run last and already see the new value.
    SetOnSilently(on);
    onValueChanged(on);
}

void Toggle::SetOnSilently(bool on) {
    isOn = on;
    if (shownWhenOn) shownWhenOn->SetActive(isOn);
    if (shownWhenOff) shownWhenOff->SetActive(!isOn);
}

// The value may come straight from data, so the two objects are brought in line here.
void Toggle::Enabled() { SetOnSilently(isOn); }
