#pragma once

#include <vector>

#include "engine/draw/pixels.h"

class DrawTarget;
class Painter;
class Renderer;

// Draws the whole picture of the screen: what the main camera sees, and the interface over it.
class Drawing {
public:
    // Onto a target of the screen's size.
    static void Draw(DrawTarget& target);

    // From now on every frame is drawn there and presented; none stops it. Without a window nothing is drawn unless asked for.
    static void ShowOn(DrawTarget* target);

    // The picture as it is now, complete and in memory, whether there is a window or not.
    static Pixels Picture();

private:
    friend class Renderer;

    static std::vector<Renderer*>& All();
    static void DrawViews(DrawTarget& target);
    static void DrawWorld(Painter& painter);
};
