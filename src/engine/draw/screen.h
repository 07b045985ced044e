#pragma once

#include <string>

#include "engine/core/geometry.h"

// What the game is shown on: the window, or the picture that a run without one would show.
// Its points count pixels from the lower left corner.
class Screen {
public:
    static int Width();
    static int Height();
    static float Aspect() { return static_cast<float>(Width()) / static_cast<float>(Height()); }
    static Vec2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
    static void SetSize(int width, int height);
    static float Density();  // real points in an inch; 0 if the device doesn't say

    // Where neither the device's notch nor its round corners cover anything.
    static Box SafeArea();
    static void SetSafeArea(const Box& area);  // until the size changes

    // The interface's canvas: 1920 x 1080 units, and more of them on screens of another shape.
    static Vec2 CanvasSize();

    // Saves what is seen now as a PNG file. Throws where it can't be written.
    static void Shot(const std::string& file);
};
