#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/draw/renderer.h"

// Shows all that lies below it, each object over its earlier siblings and over its parent. The topmost canvas is as
// large as the screen: 1920 x 1080 units, and more of them on screens of another shape.
class Canvas : public Renderer {
public:
    Canvas() { sortingLayer = SortingLayer::UI; }

    // Within another canvas: drawn and tapped by its own sorting order, no longer by its place among the objects.
    bool overrideSorting = false;

    bool IsTopmost() const;  // no canvas lies around it
    void Draw(Painter& painter) override;

    // Those that are on and have an order of their own, from the back to the front.
    static std::vector<Canvas*> InDrawingOrder();

protected:
    void Attached() override;
    void Enabled() override;
    void Disabled() override;

private:
    void FitScreen();
    static void FitAll();
    static const bool registered;

    DESCRIBE(Canvas, (Renderer), (overrideSorting))
};

// Rules over all elements below its object; groups nest.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;    // buttons and the like work
    bool blocksRaycasts = true;  // false: taps go through to whatever lies behind

    // What the groups on this object and above it say together.
    static float AlphaAt(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);

    DESCRIBE(CanvasGroup, (Component), (alpha, interactable, blocksRaycasts))
};

// What lies below its object ends at the edges of its rectangle.
class Mask : public Component {
    DESCRIBE(Mask, (Component), ())
};

// Catches every tap in its rectangle, without showing anything.
class TapBlocker : public Component {
    DESCRIBE(TapBlocker, (Component), ())
};
