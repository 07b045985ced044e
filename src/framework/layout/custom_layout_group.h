#pragma once

#include "engine/ui/layout_group.h"

// Places its children on the upper half of an ellipse, from left to right.
class CustomLayoutGroup : public LayoutController {
public:
    float maxAx = 0, minAx = 0;  // its horizontal and vertical radius

    void Arrange(Axis axis) override;

    DESCRIBE(CustomLayoutGroup, (LayoutController), (maxAx, minAx))
};
