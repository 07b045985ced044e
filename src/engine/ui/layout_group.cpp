/*
 * Sizes and places rectangles: children in rows, columns and grids, others by their content or a
 * ratio. In the layout phase ArrangeAll lets the enabled controllers arrange across, then down,
 * and repeats this while rectangles change. Sizes are asked for from the top down: PreferredSize
 * of a child may lead to the ContentSize of a group in it, and so on. A group remembers a hash of
 * its situation for each axis and skips the work while that is unchanged. Rebuild settles one
 * branch at once instead of waiting for the phase.
 */
#include "engine/ui/layout_group.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect_transform.h"

REGISTER(LayoutController);
REGISTER(LayoutElement);
REGISTER(Padding);
REGISTER(LayoutGroup);
REGISTER(LinearLayoutGroup);
REGISTER(HorizontalLayoutGroup);
REGISTER(VerticalLayoutGroup);
REGISTER(GridLayoutGroup);
REGISTER(ContentSizeFitter);
REGISTER(AspectRatioFitter);

namespace {

// Plain pointers, added by Enabled and removed by Disabled, so a controller has to be disabled
// before it is destroyed.
std::vector<LayoutController*>& Active() {
    static std::vector<LayoutController*> controllers;
    return controllers;
}

// What one controller changes may concern another one, so it goes on until all are content.
void Settle(const std::vector<LayoutController*>& controllers) {
    constexpr int MostRounds = 5;
    unsigned changes = 0;
    // The first round always runs, a further one if the round before changed a rectangle. The
    // limit ends it where two controllers keep undoing each other's work.
    for (int round = 0; round < MostRounds && (round == 0 || changes != RectTransform::Changes()); round++) {
        changes = RectTransform::Changes();
        // Widths of all controllers come before heights, because the height of a wrapped text
        // depends on its width.
        for (const auto axis : {LayoutController::Across, LayoutController::Down})
            for (LayoutController* controller : controllers) controller->Arrange(axis);
    }
}

// Asked for each element in each frame, so no search by dynamic type.
const LayoutElement* ElementOf(const SceneObject& object) {
    // Compares the exact type, so a class derived from LayoutElement would not be found.
    static const Type& wanted = TypeOf<LayoutElement>();
    for (const Component* component : object.Components())
        if (&component->GetType() == &wanted) return static_cast<const LayoutElement*>(component);
    return nullptr;
}

float Along(Vec2 size, LayoutController::Axis axis) { return axis == LayoutController::Across ? size.x : size.y; }
float Ends(const Padding& padding, LayoutController::Axis axis) {
    return axis == LayoutController::Across ? padding.left + padding.right : padding.top + padding.bottom;
}

void SetAlong(RectTransform& rect, LayoutController::Axis axis, float size) {
    rect.SetSize(axis == LayoutController::Across ? Vec2{size, rect.Height()} : Vec2{rect.Width(), size});
}

}  // namespace

void LayoutController::Attached() {
    if (!Object().Rect()) Object().AddComponent<RectTransform>();
}
void LayoutController::Enabled() {
    Forget();
    Active().push_back(this);
}
void LayoutController::Disabled() { std::erase(Active(), this); }

void LayoutController::ArrangeAll() {
    if (!Active().empty()) Settle(Active());
}

const bool LayoutController::registered = Frame::At(Phase::Layout, ArrangeAll);

void LayoutController::Rebuild(RectTransform& rect) {
    std::vector<LayoutController*> controllers;
    for (LayoutController* controller : rect.Object().GetComponentsInChildren<LayoutController>())
        if (controller->IsEnabled()) controllers.push_back(controller);
    for (LayoutController* controller : controllers) controller->Forget();
    Settle(controllers);
}

// The first that applies decides: a LayoutElement with a size of 0 or more, an enabled group, a
// graphic, and last the present size. A negative size in the element leaves that axis to the
// others.
float LayoutController::PreferredSize(const RectTransform& rect, Axis axis) {
    const SceneObject& object = rect.Object();
    if (const LayoutElement* element = ElementOf(object); element && Along(element->preferredSize, axis) >= 0) return Along(element->preferredSize, axis);
    if (const auto* group = object.GetComponent<LayoutGroup>(); group && group->IsEnabled()) return group->ContentSize(axis);
    // The width is asked for without wrapping, the height for the width that the rectangle has
    // now.
    if (const auto* graphic = object.GetComponent<Graphic>()) return Along(graphic->PreferredSize(axis == Across ? 0 : rect.Width()), axis);
    return Along(rect.Size(), axis);
}

void LayoutGroup::Arrange(Axis axis) {
    // Both axes are asked one after the other: for the second one the situation is known, unless something has moved.
    if (axis == Across || knownAt != RectTransform::Changes()) situation = Situation(), knownAt = RectTransform::Changes();
    // The axes are arranged separately, so each has its own hash.
    if (arranged[axis] == situation) return;
    ArrangeChildren(axis);
    // Taken anew, because arranging may have resized children, which the hash includes. With the
    // earlier one the next frame would see a difference and arrange again.
    arranged[axis] = Situation();
}

// Positions of children are left out: moving a child by itself brings no new arrangement.
std::size_t LayoutGroup::Situation() const {
    std::uint64_t all = 1;
    // Takes the bits of the number as they are. A product carries changes upwards only, so the
    // upper half is folded back into the lower one.
    const auto add = [&](float number) { all = (all ^ std::bit_cast<std::uint32_t>(number)) * 0x9E3779B97F4A7C15u, all ^= all >> 32; };
    for (const float number : {Object().Rect()->Width(), Object().Rect()->Height(), padding.left, padding.right, padding.top, padding.bottom}) add(number);
    for (const SceneObject* child : Object().Children()) {
        if (!child->IsActive() || !child->Rect()) continue;
        // Mixed in one after the other, so two children that swap places change the result, too.
        all = (all ^ std::hash<ObjectId>()(child->Id())) * 0x100000001b3;
        add(child->Rect()->Width());
        add(child->Rect()->Height());
        for (const Axis axis : {Across, Down})
            if (Controls(axis)) add(PreferredSize(*child->Rect(), axis));
        const LayoutElement* element = ElementOf(*child);
        add(element && element->ignoreLayout);
    }
    return all;
}

std::vector<RectTransform*> LayoutGroup::ArrangedChildren() const {
    std::vector<RectTransform*> children;
    for (const SceneObject* child : Object().Children()) {
        if (!child->IsActive() || !child->Rect()) continue;
        const LayoutElement* element = ElementOf(*child);
        if (!element || !element->ignoreLayout) children.push_back(child->Rect());
    }
    return children;
}

void LayoutGroup::PlaceChild(RectTransform& child, Axis axis, float fromStart) const {
    // Both boxes are relative to their own objects, so a child's pivot is allowed for. With box.x
    // -100, fromStart 10 and own.x -20 the child goes to -70, and its left edge to -90, which is
    // 10 from the start.
    const Box box = Object().Rect()->LocalBox(), own = child.LocalBox();
    Vec2 position = child.Object().LocalPosition();
    if (axis == Across) position.x = box.x + fromStart - own.x;
    else position.y = box.Top() - fromStart - own.Top();
    child.Object().SetLocalPosition(position);
}

float LayoutGroup::AlignedStart(Axis axis, float needed) const {
    // The alignments count row by row in threes: 5 gives 2 across and 1 down, the right end at
    // middle height.
    const int place = axis == Across ? static_cast<int>(childAlignment) % 3 : static_cast<int>(childAlignment) / 3;
    // May be negative. Content that is 20 too large and centred starts 10 before the padding and
    // sticks out equally at both ends.
    const float room = Along(Object().Rect()->Size(), axis) - Ends(padding, axis) - needed;
    return (axis == Across ? padding.left : padding.top) + room * static_cast<float>(place) / 2;
}

// Without a spacing, it is read from how the children lie: the gap between the first two
// neighbours that are apart.
void LinearLayoutGroup::Wake() {
    if (spacing) return;
    spacing = 0;
    // Whoever woke before may have switched some off. Originals of rows lie where the first row does.
    const RectTransform* last = nullptr;
    for (const SceneObject* child : Object().Children()) {
        const RectTransform* next = child->Rect();
        if (!next) continue;
        const Vec2 apart = last ? next->Object().LocalPosition() - last->Object().LocalPosition() : Vec2{};
        // Zero for the first child as well, which has no neighbour before it yet.
        if (Along(apart, Direction()) != 0) {
            const Box first = last->LocalBox(), second = next->LocalBox();
            // With children 100 wide around their middles and 110 apart, across gives 110 - 50 -
            // 50 = 10. Down, apart.y is negative, hence the turned signs.
            spacing = Direction() == Across ? apart.x + second.x - first.Right() : first.y - second.Top() - apart.y;
            return;
        }
        last = next;
    }
}

float LinearLayoutGroup::ContentSize(Axis axis) const {
    float sum = 0, largest = 0;
    const std::vector<RectTransform*> children = ArrangedChildren();
    for (const RectTransform* child : children) {
        const float size = Controls(axis) ? PreferredSize(*child, axis) : Along(child->Size(), axis);
        sum += size;
        largest = std::max(largest, size);
    }
    // Against the direction the largest child decides, along it the sum. Three children of 40 with
    // spacing 10 and padding 5 at both ends need 120 + 20 + 10 = 150.
    if (axis != Direction()) return largest + Ends(padding, axis);
    return sum + spacing.value_or(0) * std::max(static_cast<float>(children.size()) - 1, 0.f) + Ends(padding, axis);
}

void LinearLayoutGroup::ArrangeChildren(Axis axis) {
    std::vector<RectTransform*> children = ArrangedChildren();
    if (reversed) std::reverse(children.begin(), children.end());
    // Sizes are set before anything is placed, since the places below are reckoned from them.
    if (Controls(axis))
        for (RectTransform* child : children) SetAlong(*child, axis, PreferredSize(*child, axis));
    if (axis != Direction()) {
        for (RectTransform* child : children) PlaceChild(*child, axis, AlignedStart(axis, Along(child->Size(), axis)));
        return;
    }
    // ContentSize includes the padding, which AlignedStart takes off itself; left in, it would
    // count twice.
    float place = AlignedStart(axis, ContentSize(axis) - Ends(padding, axis));
    for (RectTransform* child : children) {
        PlaceChild(*child, axis, place);
        place += Along(child->Size(), axis) + spacing.value_or(0);
    }
}

int GridLayoutGroup::Columns() const {
    if (columns > 0) return columns;
    // One spacing is added because the last column has none behind it: width 320 with cells of 100
    // and spacing 10 gives 330 / 110 = 3.
    const float room = Object().Rect()->Width() - Ends(padding, Across) + spacing.x;
    // The small addition keeps a quotient just below a whole number from losing a column. At least
    // one column is needed, as ArrangeChildren divides by the count.
    return std::max(1, static_cast<int>(std::floor(room / std::max(cellSize.x + spacing.x, 1.f) + 0.001f)));
}

float GridLayoutGroup::ContentSize(Axis axis) const {
    // Two children in a grid of five columns take up two cells, so they are aligned as a pair.
    const int count = static_cast<int>(ArrangedChildren().size()), across = std::min(Columns(), count);
    // Rounded up: seven children in three columns need three rows. Without children `across` is 0
    // and must not divide.
    const int cells = axis == Across ? across : across ? (count + across - 1) / across : 0;
    return Ends(padding, axis) + static_cast<float>(cells) * Along(cellSize, axis) + static_cast<float>(std::max(cells - 1, 0)) * Along(spacing, axis);
}

void GridLayoutGroup::ArrangeChildren(Axis axis) {
    const std::vector<RectTransform*> children = ArrangedChildren();
    const float start = AlignedStart(axis, ContentSize(axis) - Ends(padding, axis));
    const int inRow = Columns();
    for (int i = 0; i < static_cast<int>(children.size()); i++) {
        SetAlong(*children[i], axis, Along(cellSize, axis));
        // With three columns, child 4 lands in column 1 and row 1, both counted from 0.
        PlaceChild(*children[i], axis, start + static_cast<float>(axis == Across ? i % inRow : i / inRow) * (Along(cellSize, axis) + Along(spacing, axis)));
    }
}

void ContentSizeFitter::Arrange(Axis axis) {
    // Where no element, group or graphic names a size, PreferredSize returns the present one, and
    // nothing changes.
    if (axis == Across ? fitsWidth : fitsHeight) SetAlong(*Object().Rect(), axis, PreferredSize(*Object().Rect(), axis));
}

void AspectRatioFitter::Arrange(Axis axis) {
    RectTransform& rect = *Object().Rect();
    if (mode == Mode::WidthControlsHeight) {
        // Across has been arranged by then, so the height follows this round's width.
        if (axis == Down) SetAlong(rect, Down, rect.Width() / aspectRatio);
        return;
    }
    if (mode == Mode::HeightControlsWidth) {
        // Takes the height of the moment; if Down changes it afterwards, the next round corrects
        // the width.
        if (axis == Across) SetAlong(rect, Across, rect.Height() * aspectRatio);
        return;
    }
    const SceneObject* parent = Object().Parent();
    if (!parent || !parent->Rect()) return;
    const Vec2 around = parent->Rect()->Size();
    const bool isWider = around.x > around.y * aspectRatio;
    // In a parent of 400 x 200 with ratio 1, FitInParent goes by the height and gives 200 x 200.
    // The remaining mode goes by the width, and 400 x 400 covers the parent.
    const bool byHeight = isWider == (mode == Mode::FitInParent);
    rect.SetSize(byHeight ? Vec2{around.y * aspectRatio, around.y} : Vec2{around.x, around.x / aspectRatio});
}
