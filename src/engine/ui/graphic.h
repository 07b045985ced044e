#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class Painter;

// Something that an element shows in its rectangle: an image or a text.
class Graphic : public Component {
public:
    Color color;
    bool catchesTaps = false;  // taps on it don't reach what lies behind

    virtual void Draw(Painter& painter, const Transform2D& place, Color tint) = 0;
    // The size at which it shows as it was made, for layout groups and fitters. Texts wrap at `width` unless it is 0.
    virtual Vec2 PreferredSize(float width = 0) const = 0;

protected:
    void Attached() override;  // gives its object a rectangle

    DESCRIBE(Graphic, (Component), (color, catchesTaps))
};
