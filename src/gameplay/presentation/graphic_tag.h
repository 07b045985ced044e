#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"

// Pins an element of the interface to something in the hotel, until it is switched off.
class GraphicTag : public Component {
public:
    Ref<SceneObject> positionGrabbed;  // what it is pinned to
    bool staysPinned = false;          // also once it was switched off

    void AdjustUIPosition();  // moves it there at once

    // Where the interface lies over a point of the hotel.
    static Vec2 PlaceOver(Vec2 world);

protected:
    void Enabled() override { AdjustUIPosition(); }
    void LateUpdate() override { AdjustUIPosition(); }
    void Disabled() override {
        if (!staysPinned) positionGrabbed = nullptr;
    }

    DESCRIBE(GraphicTag, (Component), (positionGrabbed, staysPinned))
};
