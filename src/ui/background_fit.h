#pragma once

#include "engine/ui/layout_group.h"
#include "framework/layout/screen_shape.h"

// Full-screen pictures are made for wide screens; narrow ones show their middle.
inline void FitBackground(AspectRatioFitter& fitter) {
    fitter.aspectRatio = IsNarrowScreen() ? 1.34f : 2;
}
