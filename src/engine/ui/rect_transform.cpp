/*
 * Turns anchors, pivot, anchored position and size delta into an object's local position and a
 * finished size. The setters store their value and call Place, which measures against the parent's
 * box and passes a changed size on to the children. Moves made on the object itself come back
 * through ObjectMoved, which works out the anchored position instead. A counter shared by all
 * rectangles grows with these changes.
 */
#include "engine/ui/rect_transform.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(RectTransform);

unsigned RectTransform::changes = 0;

void RectTransform::Attached() {
    Object().rect = this;
    Place();
}

RectTransform::~RectTransform() {
    if (Object().rect == this) Object().rect = nullptr;
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    if (anchorMin == min && anchorMax == max) return;
    anchorMin = min;
    anchorMax = max;
    Place();
}

// The size doesn't depend on the pivot, so Place alone wouldn't reach the children, although their
// parent's box has shifted.
void RectTransform::SetPivot(Vec2 newPivot) {
    if (pivot == newPivot) return;
    pivot = newPivot;
    Place();
    PlaceChildren();  // they count from the pivot
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
    if (anchoredPosition == position) return;
    anchoredPosition = position;
    Place();
}

void RectTransform::SetSizeDelta(Vec2 newSize) {
    if (sizeDelta == newSize) return;
    sizeDelta = newSize;
    Place();
}

void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
    sizeDelta = max - min;
    anchoredPosition = min + sizeDelta * pivot;
    Place();
}

// What the anchors add is size - sizeDelta. In a parent 1920 wide with anchors at 0 and 1, a width
// of 500 needs a delta of 500 - 1920 = -1420.
void RectTransform::SetSize(Vec2 newSize) { SetSizeDelta(newSize - (size - sizeDelta)); }

std::array<Vec2, 4> RectTransform::WorldCorners() const {
    const Box box = LocalBox();
    const Transform2D& world = Object().WorldTransform();
    return {world.Apply({box.x, box.y}), world.Apply({box.x, box.Top()}), world.Apply({box.Right(), box.Top()}), world.Apply({box.Right(), box.y})};
}

Box RectTransform::WorldBox() const {
    const auto corners = WorldCorners();
    // std::minmax returns references, so the corners have to stay in a named variable.
    const auto [left, right] = std::minmax(corners[0].x, corners[2].x);
    const auto [bottom, top] = std::minmax(corners[0].y, corners[2].y);
    return {left, bottom, right - left, top - bottom};
}

Vec2 RectTransform::WorldCenter() const { return Object().WorldTransform().Apply(LocalBox().Center()); }

bool RectTransform::Contains(Vec2 worldPoint) const {
    const Transform2D& place = Object().WorldTransform();
    // Such a transform has no inverse.
    if (place.a * place.d == place.b * place.c) return false;  // scaled to nothing
    return LocalBox().Contains(place.Inverse().Apply(worldPoint));
}

void RectTransform::PlaceAll(const SceneObject& top) {
    if (top.Rect()) {
        top.Rect()->Place();
        // Needed even after Place, which goes down only if the size has changed: a new rectangle
        // may already have the right one.
        top.Rect()->PlaceChildren();
        return;
    }
    for (const SceneObject* child : top.Children()) PlaceAll(*child);
}

Box RectTransform::ParentBox() const {
    const SceneObject* parent = Object().Parent();
    if (parent && parent->Rect()) return parent->Rect()->LocalBox();
    return {-ReferenceSize.x / 2, -ReferenceSize.y / 2, ReferenceSize.x, ReferenceSize.y};
}

Vec2 RectTransform::Reference(const Box& parent) const {
    const Vec2 point = anchorMin + (anchorMax - anchorMin) * pivot;
    return Vec2{parent.x, parent.y} + parent.Size() * point;
}

// With anchors at 0 and 1 in a width of 1920, a delta of -40 gives 1880. The size is stored before
// the children are placed, since they read it through LocalBox.
void RectTransform::Place() {
    const Box parent = ParentBox();
    const Vec2 newSize = sizeDelta + parent.Size() * (anchorMax - anchorMin);
    const Vec2 position = Reference(parent) + anchoredPosition;
    SceneObject& object = Object();
    if (object.localPosition != position) {
        object.localPosition = position;
        object.TransformChanged();
        changes++;
    }
    if (size != newSize) {
        size = newSize;
        changes++;
        PlaceChildren();
    }
}

void RectTransform::PlaceChildren() const {
    for (const SceneObject* child : Object().Children()) PlaceAll(*child);
}

void RectTransform::ObjectMoved() {
    anchoredPosition = Object().localPosition - Reference(ParentBox());
    changes++;
}

// Runs once the object has its new parent, as ParentBox asks for it. Without keepsWorldPlace,
// anchors and deltas stay and are resolved against that parent.
void RectTransform::ParentChanged(bool keepsWorldPlace) {
    if (keepsWorldPlace) {
        // The size stays as well, but for what the scale has taken over.
        sizeDelta = size - ParentBox().Size() * (anchorMax - anchorMin);
        ObjectMoved();
    }
    Place();
}
