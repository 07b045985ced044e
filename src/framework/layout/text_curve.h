#pragma once

#include "engine/core/component.h"
#include "engine/motion/curve.h"

// Bends the line of text on its object along a curve.
class TextCurve : public Component {
public:
    Curve VertexCurve{{{0, 0}, {0.25, 2}, {0.5, 0}, {0.75, 2}, {1, 0}}};  // height over the place in the line, from 0 to 1
    float CurveScale = 1;

protected:
    void LateUpdate() override;

    DESCRIBE(TextCurve, (Component), (VertexCurve, CurveScale))
};
