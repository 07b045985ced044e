#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/geometry.h"
#include "engine/core/ref.h"

class Collider2D;
class SceneObject;
class Selectable;
struct Touch;

// What Component::Clicked and the widgets are told about a finger.
struct PointerEvent {
    int touch = 0;
    Vec2 position;  // on the screen, in pixels from its lower left corner
    Vec2 world;     // the same point as the interface's camera sees it
    Vec2 delta;     // in the world, since the last frame
    SceneObject* target = nullptr;  // the element on which the finger came down
};

// What lies under a point of the screen. A tap goes to the topmost element of the interface: by the sorting order of the
// canvases, then by the order of the objects. Whoever polls touches asks here whether one is meant for the hotel.
class Pointing {
public:
    // The topmost element that catches taps there, or none.
    static SceneObject* ElementAt(Vec2 screen);
    // Did it begin over the interface?
    static bool IsOverInterface(const Touch& touch);

    // The colliders there, the nearest first: those of the interface, then those of the hotel as its camera sees them.
    // However many ask in one frame, it is searched once.
    static const std::vector<Ref<Collider2D>>& CollidersAt(Vec2 screen);
    static Collider2D* ColliderAt(Vec2 screen);  // the nearest that is on
    // Did a finger come down on that object of the hotel in this frame, with nothing before it?
    static bool IsTapped(const SceneObject& object);

    // The mouse wheel turned there, so many steps up.
    static void Roll(Vec2 screen, float steps);

    // Runs right before anything answers to a tap.
    static Callbacks<const Selectable&>& Tapping();
};
