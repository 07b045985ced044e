#pragma once

#include "engine/ui/button.h"

class Image;
class RectTransform;

// A value between two ends, set by a finger or by code. Its fill is the first image below it that can be filled,
// its handle an object of that name; either may be absent.
class Slider : public Selectable {
public:
    float minValue = 0, maxValue = 1;
    bool wholeNumbers = false;
    Ref<Image> fill;
    Ref<RectTransform> handle;
    Callbacks<float> onValueChanged;

    float Value() const { return value; }
    void SetValue(float newValue);  // runs the handlers if that is new

protected:
    void Wake() override;
    void Pressed(const PointerEvent& event) override { Dragged(event); }
    void Dragged(const PointerEvent& event) override;
    bool TakesDrags() const override { return true; }

private:
    void Show();

    float value = 0;

    DESCRIBE(Slider, (Selectable), (minValue, maxValue, wholeNumbers, value, fill, handle, onValueChanged, SetValue))
};
