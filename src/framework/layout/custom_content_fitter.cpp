/*
 * Sizes nested fitters from the bottom up: each child's subtree is settled before the child is
 * measured. Rectangles without a fitter are walked through but keep their size.
 */
#include "framework/layout/custom_content_fitter.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/rect_transform.h"

REGISTER(CustomContentFitter);

namespace {

// What the children take up. Downwards it counts from the upper edge, so the two axes differ.
struct RectBounds {
    // Inverted bounds, so that the first Encapsulate replaces all four.
    Vec2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};

    void Encapsulate(Vec2 position, Vec2 size) {
        min = {std::min(min.x, position.x), std::min(min.y, position.y)};
        // Positions come in negated: a child at y -20 that is 50 high arrives as 20 and reaches
        // down to 70.
        max = {std::max(max.x, size.x - position.x), std::max(max.y, position.y + size.y)};
    }
};

}  // namespace

void CustomContentFitter::RefreshSize() { RefreshTransformSize(*Object().Rect()); }

void CustomContentFitter::RefreshTransformSize(RectTransform& rect) {
    const CustomContentFitter* fitter = rect.GetComponent<CustomContentFitter>();
    RectBounds bounds;
    for (SceneObject* child : rect.Object().Children()) {
        if (!child->IsActiveSelf() || !child->Rect()) continue;
        RefreshTransformSize(*child->Rect());
        // Must come before the position is read, as a child's new size can move it within the
        // group.
        LayoutController::Rebuild(rect);
        if (fitter) bounds.Encapsulate(-child->Rect()->AnchoredPosition(), child->Rect()->SizeDelta());
    }
    if (!fitter) return;
    // Without children this call alone replaces the infinities, so the size stays finite.
    bounds.Encapsulate({}, fitter->_defaultSize);
    rect.SetSizeDelta(bounds.max - bounds.min);
}
