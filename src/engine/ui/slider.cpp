/*
 * Maps a finger's place along the rectangle to a value between two ends, and shows the value as
 * the fill's amount and the handle's anchors. Presses and drags go through SetValue, as code does.
 */
#include "engine/ui/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/image.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"

REGISTER(Slider);

void Slider::Wake() {
    if (!fill)
        for (const SceneObject* child : Object().Children())
            if (Image* image = child->GetComponent<Image>(); image && !fill) fill = image;
    if (!handle)
        if (const SceneObject* child = Object().Child("handle")) handle = child->Rect();
    Show();
}

void Slider::SetValue(float newValue) {
    // The ends may be given in falling order, which std::clamp doesn't allow.
    newValue = std::clamp(newValue, std::min(minValue, maxValue), std::max(minValue, maxValue));
    if (wholeNumbers) newValue = std::round(newValue);
    // Compared after rounding: with whole numbers, dragging from 3.2 to 3.4 runs no handlers.
    if (value == newValue) return;
    value = newValue;
    Show();
    onValueChanged(value);
}

void Slider::Dragged(const PointerEvent& event) {
    const Box box = Object().Rect()->LocalBox();
    const Vec2 point = Object().WorldTransform().Inverse().Apply(event.world);
    // At 50 in a box from -100 to 100 the share is 0.75.
    SetValue(Lerp(minValue, maxValue, (point.x - box.x) / std::max(box.width, 1.f)));
}

void Slider::Show() {
    const float share = maxValue == minValue ? 0 : (value - minValue) / (maxValue - minValue);
    if (fill) fill->fillAmount = share;
    if (handle) {
        handle->SetAnchors({share, 0.5f}, {share, 0.5f});
        handle->SetAnchoredPosition({0, handle->AnchoredPosition().y});
    }
}
