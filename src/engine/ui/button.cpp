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

// The look of a picture while it is pressed, or none: "button_main_pressed" beside "button_main".
Picture* PressedPicture(const Image* face) {
    if (!face || !face->sprite) return nullptr;
    const std::string& file = face->sprite->File();
    const std::size_t art = file.rfind("art/interface/");
    return art == std::string::npos ? nullptr : Assets::Load<Picture>("art/interface/" + face->sprite->Name() + "_pressed");
}

}  // namespace

void Selectable::Attached() {
    if (!Object().Rect()) Object().AddComponent<RectTransform>();
}

bool Selectable::IsInteractable() const { return interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Object()); }

Image* Selectable::Face() const { return Object().GetComponentInChildren<Image>(); }

void Selectable::SetPressed(bool on) {
    if (pressed == on) return;
    pressed = on;
    if (Image* face = Face()) face->ShowInstead(on ? PressedPicture(face) : nullptr);
}

Transform2D Selectable::PressedShift() const {
    constexpr float Depth = 0.065f;  // of its height, as the pictures of pressed buttons have it
    return Transform2D::From(Object().WorldTransform().ApplyDirection({0, -Depth * Object().Rect()->Height()}), 0, {1, 1});
}

void Toggle::SetOn(bool on) {
    if (isOn == on) return;
    SetOnSilently(on);
    onValueChanged(on);
}

void Toggle::SetOnSilently(bool on) {
    isOn = on;
    if (shownWhenOn) shownWhenOn->SetActive(isOn);
    if (shownWhenOff) shownWhenOff->SetActive(!isOn);
}

void Toggle::Enabled() { SetOnSilently(isOn); }
