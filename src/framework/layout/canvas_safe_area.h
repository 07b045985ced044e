#pragma once

#include "engine/core/component.h"

class RectTransform;

// Keeps a panel clear of the device's notch and round corners.
class CanvasSafeArea : public Component {
public:
    Ref<RectTransform> _panel;

protected:
    void Wake() override;

    DESCRIBE(CanvasSafeArea, (Component), (_panel))
};
