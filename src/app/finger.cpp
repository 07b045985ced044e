/*
 * Turns an object of the game into a point of the screen that a tap can use. Outline takes the
 * interface rectangle or else the collider, projects two opposite corners through the matching
 * view and drops what lies wholly off the screen. FindPlace then tries fixed points of that
 * outline and asks Pointing what each would hit. Nothing is kept between calls, so an answer
 * describes only the moment of asking.
 */
#include "app/finger.h"

#include <algorithm>

#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"

namespace {

// The parts of an outline that a finger tries: first its middle.
constexpr Vec2 Aims[]{{0.5f, 0.5f}, {0.5f, 0.25f}, {0.5f, 0.75f}, {0.25f, 0.5f}, {0.75f, 0.5f}, {0.2f, 0.2f}, {0.8f, 0.2f}, {0.2f, 0.8f}, {0.8f, 0.8f}};

Box WholeScreen() { return {0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}; }

std::optional<Box> OnScreen(const View& view, Vec2 low, Vec2 high) {
    const Vec2 from = view.WorldToScreen(low), to = view.WorldToScreen(high);
    const Box outline{from.x, from.y, to.x - from.x, to.y - from.y};
    return outline.Overlaps(WholeScreen()) ? std::optional(outline) : std::nullopt;
}

// Would a tap there reach the object, something that lies on it, or the button that it is part of?
bool IsReached(const SceneObject& object, Vec2 place) {
    // An interface element at the point decides alone; colliders count only where there is none.
    if (const SceneObject* hit = Pointing::ElementAt(place)) return hit->IsUnder(object) || object.IsUnder(*hit);
    const Collider2D* collider = Pointing::ColliderAt(place);
    return collider && collider->Object().IsUnder(object);
}

}  // namespace

std::optional<Box> Finger::Outline(const SceneObject& object) {
    if (!object.IsActive()) return std::nullopt;
    // A fully transparent element isn't given up yet: it may still have a collider.
    if (object.Rect() && CanvasGroup::AlphaAt(object) > 0) {
        const auto corners = object.Rect()->WorldCorners();
        return OnScreen(View::Interface(), corners[0], corners[2]);
    }
    const auto* collider = object.GetComponent<Collider2D>();
    if (!collider || !collider->IsActiveAndEnabled()) return std::nullopt;
    const Box bounds = collider->Bounds();
    return OnScreen(View::Main(), {bounds.x, bounds.y}, {bounds.Right(), bounds.Top()});
}

std::optional<Vec2> Finger::FindPlace(const SceneObject& object) {
    const std::optional<Box> outline = Outline(object);
    if (!outline) return std::nullopt;
    for (const Vec2 aim : Aims) {
        // An outline that starts at 100 and is 200 wide gives 150 for an aim of 0.25. It may stick
        // out over the edge, so each point is tested against the screen.
        const Vec2 place{outline->x + outline->width * aim.x, outline->y + outline->height * aim.y};
        if (WholeScreen().Contains(place) && IsReached(object, place)) return place;
    }
    return std::nullopt;
}
