/*
 * Spreads the children by equal angles about the centre of their parent, setting both coordinates
 * in one pass.
 */
#include "framework/layout/custom_layout_group.h"

#include <cmath>
#include <numbers>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/rect_transform.h"

REGISTER(CustomLayoutGroup);

void CustomLayoutGroup::Arrange(Axis axis) {
    if (axis != Down) return;  // once for both
    const auto children = Object().Children();
    // One step more than there are children keeps both ends of the arc free: three children stand
    // at 45, 90 and 135 degrees.
    const float step = std::numbers::pi_v<float> / static_cast<float>(children.size() + 1);
    for (std::size_t i = 0; i < children.size(); i++) {
        RectTransform* const rect = children[i]->Rect();
        // A child without a rectangle still uses up its angle.
        if (!rect) continue;
        const float angle = step * static_cast<float>(i + 1);
        rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        rect->SetPivot({0.5f, 0.5f});
        // The minus makes the row start at the left, as the cosine is positive for the first
        // angles.
        children[i]->SetLocalPosition({-maxAx * std::cos(angle), minAx * std::sin(angle)});
    }
}
