#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class Painter;

// What lies in a later layer is drawn over all earlier ones.
enum class SortingLayer { Background, Default, Foreground, UI };
DESCRIBE_ENUM(SortingLayer, Background, Default, Foreground, UI)

// What can be seen: sprites, puppets, particles, canvases. Drawn by layer, by order, and then from the back
// of the floor to the front: what stands lower is nearer.
class Renderer : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

    Renderer();
    ~Renderer() override;

    virtual void Draw(Painter& painter) = 0;

    // The part of the world in which it can be seen, at most what the painter shows.
    virtual Box Extent(const Painter& painter) const;

    // The height in the world at which it stands on the floor.
    virtual float Feet() const;
    // Seen by the interface's camera: it lies under a canvas.
    bool IsInterface() const;

private:
    friend class Drawing;

    // What lies above it and changes how it is drawn; found anew whenever its place may have changed.
    struct Above {
        std::uint32_t placeVersion = ~0u;
        bool isInterface = false;
        Ref<class SortingGroup> group;  // the outermost
        Ref<class SpriteMask> mask;     // the innermost
    };
    const Above& GetAbove() const;

    mutable Above above;
    std::size_t place = 0;  // among all renderers

    DESCRIBE(Renderer, (Component), (sortingLayer, sortingOrder))
};

// Everything below it is drawn together, as if it were one thing that stands where this object does.
class SortingGroup : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

private:
    DESCRIBE(SortingGroup, (Component), (sortingLayer, sortingOrder))
};
