#pragma once

#include "engine/draw/camera.h"
#include "engine/ui/layout_group.h"

// Full-screen pictures are made for wide screens; narrow ones show their middle.
inline void FitBackground(AspectRatioFitter& fitter) {
    const Vec2 screen = View::Interface().Area().Size();
    fitter.aspectRatio = screen.x / screen.y < 1.5f ? 1.34f : 2;
}
