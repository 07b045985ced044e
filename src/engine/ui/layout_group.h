#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class RectTransform;

// Places or sizes rectangles by a rule, before each frame is drawn. Widths come first: the height of a text follows them.
class LayoutController : public Component {
public:
    enum Axis { Across = 0, Down = 1 };

    virtual void Arrange(Axis axis) = 0;
    virtual void Forget() {}  // arranges anew next time, even if nothing has changed

    // Arranges everything in a rectangle at once, for those who need the result now.
    static void Rebuild(RectTransform& rect);

    // The size that an element would like to have: what its LayoutElement says, or else what its group, text or image needs.
    static float PreferredSize(const RectTransform& rect, Axis axis);

protected:
    void Attached() override;
    void Enabled() override;
    void Disabled() override;

private:
    static void ArrangeAll();
    static const bool registered;

    DESCRIBE(LayoutController, (Component), ())
};

// What an element tells the group that it lies in.
class LayoutElement : public Component {
public:
    bool ignoreLayout = false;  // stays where it is and takes no room
    Vec2 preferredSize{-1, -1};  // below 0: as its content needs

    DESCRIBE(LayoutElement, (Component), (ignoreLayout, preferredSize))
};

enum class TextAnchor { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight };
DESCRIBE_ENUM(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight)

// Room between a group's edges and what lies in it; it may be negative.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    DESCRIBE(Padding, (), (left, right, top, bottom))
};

// Arranges its active children, in their order, whenever one of them comes, goes or changes its size. Between that they
// may move.
class LayoutGroup : public LayoutController {
public:
    Padding padding;
    TextAnchor childAlignment = TextAnchor::UpperLeft;

    void Arrange(Axis axis) final;
    void Forget() override { arranged = {}; }

    // What the children need, padding included.
    virtual float ContentSize(Axis axis) const = 0;

protected:
    virtual void ArrangeChildren(Axis axis) = 0;
    virtual bool Controls(Axis) const { return false; }  // the children get their preferred size
    std::vector<RectTransform*> ArrangedChildren() const;
    void PlaceChild(RectTransform& child, Axis axis, float fromStart) const;  // from the left or upper edge
    float AlignedStart(Axis axis, float needed) const;

private:
    std::size_t Situation() const;
    std::array<std::size_t, 2> arranged{};  // the situation for which it was done
    std::size_t situation = 0;              // as it was when so many rectangles had changed
    unsigned knownAt = 0;

    DESCRIBE(LayoutGroup, (LayoutController), (padding, childAlignment))
};

// One row or column. A spacing that the data doesn't name is that of the first two children as their template has them.
class LinearLayoutGroup : public LayoutGroup {
public:
    std::optional<float> spacing;
    bool controlsWidth = false, controlsHeight = false;  // the children get their preferred size
    bool reversed = false;

    float ContentSize(Axis axis) const override;

protected:
    void ArrangeChildren(Axis axis) override;
    virtual Axis Direction() const = 0;
    bool Controls(Axis axis) const override { return axis == Across ? controlsWidth : controlsHeight; }
    void Wake() override;

    DESCRIBE(LinearLayoutGroup, (LayoutGroup), (spacing, controlsWidth, controlsHeight, reversed))
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
public:
    HorizontalLayoutGroup() { childAlignment = TextAnchor::MiddleCenter; }

private:
    Axis Direction() const override { return Across; }
    DESCRIBE(HorizontalLayoutGroup, (LinearLayoutGroup), ())
};

class VerticalLayoutGroup : public LinearLayoutGroup {
public:
    VerticalLayoutGroup() { childAlignment = TextAnchor::UpperCenter; }

private:
    Axis Direction() const override { return Down; }
    DESCRIBE(VerticalLayoutGroup, (LinearLayoutGroup), ())
};

// Rows of equal cells, filled from the upper left.
class GridLayoutGroup : public LayoutGroup {
public:
    Vec2 cellSize{100, 100};
    Vec2 spacing;
    int columns = 0;  // 0: as many as fit

    float ContentSize(Axis axis) const override;

protected:
    void ArrangeChildren(Axis axis) override;

private:
    int Columns() const;

    DESCRIBE(GridLayoutGroup, (LayoutGroup), (cellSize, spacing, columns))
};

// Makes its own rectangle as large as what lies in it needs.
class ContentSizeFitter : public LayoutController {
public:
    bool fitsWidth = false, fitsHeight = false;

    void Arrange(Axis axis) override;

    DESCRIBE(ContentSizeFitter, (LayoutController), (fitsWidth, fitsHeight))
};

// Keeps width : height.
class AspectRatioFitter : public LayoutController {
public:
    enum class Mode { WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };

    Mode mode = Mode::WidthControlsHeight;
    float aspectRatio = 1;

    void Arrange(Axis axis) override;

private:
    DESCRIBE_NESTED_ENUM(Mode, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)
    DESCRIBE(AspectRatioFitter, (LayoutController), (mode, aspectRatio))
};
