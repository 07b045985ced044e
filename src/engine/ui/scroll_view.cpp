/*
 * Scrolls by moving the content's anchored position within the viewport. Dragging moves it
 * directly and gathers a velocity; once the finger is off, LateUpdate carries that on, slows it
 * down, or pulls the content back from beyond its ends. GetRange is worked out afresh from both
 * rectangles for each question, so nothing has to be told when their sizes change. The moves go
 * through MoveContent, which runs the handlers.
 */
#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"

REGISTER(ScrollView);

void ScrollView::Wake() {
    if (!viewport) {
        const Mask* mask = Object().GetComponentInChildren<Mask>(true);
        viewport = mask ? mask->Object().Rect() : Object().Rect();
    }
    if (!content && viewport)
        for (const SceneObject* child : viewport->Object().Children())
            if (child->Rect() && !content) content = child->Rect();
    if (!content) return;

    // The content grows away from its upper left corner, which stays where it is.
    const Box inside = content->LocalBox();
    // Taken before anchors and pivot change, as both shift the box. A content of 400 by 600 with
    // its pivot in the middle at (0, 0) has its corner at (-200, 300), which then becomes its
    // position.
    const Vec2 corner = content->Object().LocalPosition() + Vec2{inside.x, inside.Top()} * content->Object().LocalScale();
    const Vec2 size = content->Size();
    content->SetAnchors({0, 1}, {0, 1});
    content->SetPivot({0, 1});
    content->SetSize(size);
    content->Object().SetLocalPosition(corner);
}

void ScrollView::Disabled() {
    // Otherwise a drag cut short here would keep LateUpdate from moving it later.
    dragged = false;
    velocity = {};
}

ScrollView::Range ScrollView::GetRange() const {
    if (!viewport || !content) return {};
    const Box view = viewport->LocalBox(), inside = content->LocalBox();
    const Vec2 scale = content->Object().LocalScale(), position = content->Object().LocalPosition();
    // Offset and hidden size share the viewport's units, as the content's position counts in its
    // parent. A view 300 high over a content of 500 hides 200; with the tops level, the offset is
    // 200 too, and the normalised position 1.
    const Vec2 hidden = inside.Size() * scale - view.Size();
    return {hidden, Vec2{view.x, view.y} - (position + Vec2{inside.x, inside.y} * scale), {horizontal && hidden.x > 0 ? 1.f : 0, vertical && hidden.y > 0 ? 1.f : 0}};
}

bool ScrollView::CanScroll() const { return GetRange().ways != Vec2{}; }

Vec2 ScrollView::NormalizedPosition() const {
    const Range range = GetRange();
    // What fits into its view stands at its beginning: at the left, at the top.
    return {range.hidden.x > 0 ? range.offset.x / range.hidden.x : 0, range.hidden.y > 0 ? range.offset.y / range.hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    const Range range = GetRange();
    velocity = {};
    // Moving the content up lowers the offset. From 200 of 200 to position 0.25 it moves up by 200
    // - 50 = 150.
    MoveContent((range.offset - range.hidden * position) * range.ways);
}

void ScrollView::MoveContent(Vec2 by) {
    if (!content || by == Vec2{}) return;
    content->SetAnchoredPosition(content->AnchoredPosition() + by);
    onValueChanged(NormalizedPosition());
}

Vec2 ScrollView::Beyond(const Range& range) const {
    // Signed so that moving by it leads exactly back: with 200 hidden, an offset of 230 gives 30
    // and one of -20 gives -20. std::clamp needs an upper end that isn't below the lower one,
    // hence the max.
    const auto back = [](float offset, float hidden) { return offset - std::clamp(offset, 0.f, std::max(hidden, 0.f)); };
    return Vec2{back(range.offset.x, range.hidden.x), back(range.offset.y, range.hidden.y)} * range.ways;
}

void ScrollView::BeginDrag(const PointerEvent&) {
    dragged = true;
    velocity = {};
}

void ScrollView::Drag(const PointerEvent& event) {
    const Range range = GetRange();
    Vec2 by = viewport->Object().WorldTransform().Inverse().ApplyDirection(event.delta) * range.ways;
    // Beyond its ends it follows the finger only half as far.
    const Vec2 beyond = Beyond(range);
    // Opposite signs mean that the finger pulls further out; the way back is followed in full.
    if (beyond.x * by.x < 0) by.x /= 2;
    if (beyond.y * by.y < 0) by.y /= 2;
    MoveContent(by);
    // Blended over several frames, so that one jerk doesn't set the speed: a frame of 1/60 s
    // counts for a sixth, one of 0.1 s or more replaces it.
    if (const float seconds = Clock::RealDelta(); seconds > 0) velocity = Lerp(velocity, by / seconds, std::min(seconds * 10, 1.f));
}

void ScrollView::EndDrag() {
    dragged = false;
    if (!inertia) velocity = {};
}

void ScrollView::Roll(float steps) {
    const Vec2 view = viewport->Size();
    // One step up sends the content down at one view height a second, which dies away after about
    // half a view with a slowing of 0.135.
    velocity = GetRange().ways.y > 0 ? Vec2{0, -view.y * steps} : Vec2{view.x * steps, 0};
}

void ScrollView::LateUpdate() {
    if (dragged || !content) return;
    const float seconds = Clock::RealDelta();
    const Vec2 beyond = Beyond(GetRange());
    constexpr float Slowest = 2;  // units a second; below it stands still
    if (beyond == Vec2{} && velocity == Vec2{}) return;

    Vec2 by;
    const auto move = [&](float& speed, float& step, float tooFar) {
        if (std::abs(tooFar) > 0.5f) {
            speed = 0;
            // The exponential makes it independent of the frame rate. With an elasticity of 0.1, a
            // frame of 0.05 s leaves e^-1 of the distance: from 30 it goes back about 19.
            step = tooFar * (1 - std::exp(-seconds / std::max(elasticity, 0.001f) * 2));
        } else if (tooFar != 0) {
            speed = 0;
            // The last half unit is taken at once, as the exponential would never quite arrive.
            step = tooFar;
        } else {
            speed *= std::pow(slowing, seconds);
            // A power never reaches 0 either, and the handlers would go on running for invisible
            // steps.
            if (std::abs(speed) < Slowest) speed = 0;
            step = speed * seconds;
        }
    };
    move(velocity.x, by.x, beyond.x);
    move(velocity.y, by.y, beyond.y);
    MoveContent(by);
}
