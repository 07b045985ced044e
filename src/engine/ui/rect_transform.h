#pragma once

#include <array>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

// The place of an interface element, as a rectangle that follows the one around it. A unit is 0.01 of the world; y goes up.
// The anchors are points of the parent's rectangle, from its lower left (0, 0) to its upper right corner (1, 1). Where
// the two are apart, the rectangle grows with its parent. Every change is felt at once, below as well.
class RectTransform : public Component {
public:
    ~RectTransform() override;

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    // What stays is the anchored position and the size delta, not the place on the screen.
    void SetAnchors(Vec2 min, Vec2 max);

    // The point that the position names, and about which the rectangle turns and grows: (0, 0) to (1, 1).
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 newPivot);

    // From the anchors to the pivot. The object's local position follows, and the other way round.
    Vec2 AnchoredPosition() const { return anchoredPosition; }
    void SetAnchoredPosition(Vec2 position);

    // How much larger the rectangle is than what lies between its anchors: its size where they are one point.
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vec2 size);

    // From the lower left anchor to the lower left corner, and from the upper right anchor to the upper right corner.
    Vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vec2{1, 1} - pivot); }
    void SetOffsets(Vec2 min, Vec2 max);

    Vec2 Size() const { return size; }
    float Width() const { return size.x; }
    float Height() const { return size.y; }
    void SetSize(Vec2 newSize);  // whatever the anchors are

    // The rectangle as its own children see it, with the pivot at (0, 0), and in the world.
    Box LocalBox() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
    std::array<Vec2, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
    Box WorldBox() const;  // for one that isn't turned; it may be mirrored
    Vec2 WorldCenter() const;
    bool Contains(Vec2 worldPoint) const;

    // The screen that elements are designed for, around the world's origin.
    static constexpr Vec2 ReferenceSize{1920, 1080};
    static constexpr float WorldUnit = 0.01f;

    // Places all rectangles of a new tree of objects, from its top down.
    static void PlaceAll(const SceneObject& top);
    // Grows whenever a rectangle has changed its size or place.
    static unsigned Changes() { return changes; }

protected:
    void Attached() override;

private:
    friend class SceneObject;

    void Place();
    void PlaceChildren() const;
    Box ParentBox() const;
    Vec2 Reference(const Box& parent) const;  // where the anchored position counts from, for the parent
    void ObjectMoved();                       // by its local position
    void ParentChanged(bool keepsWorldPlace);

    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition, sizeDelta{100, 100};
    Vec2 size{100, 100};
    static unsigned changes;

    DESCRIBE(RectTransform, (Component), (anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta))
};
