/*
 * Finds what lies under a point of the screen, in the interface and among the colliders, and gives
 * touches to the elements they hit. In the input phase the routing first brings the input up to
 * date, then begins, moves or ends a finger for each touch. A finger keeps what it found at its
 * beginning, even when it slides elsewhere; if it starts to scroll, it can no longer tap.
 * Questions about whether a touch is over the interface are answered from this list of fingers, so
 * they need the routing to have run before.
 */
#include "engine/ui/pointing.h"

#include <algorithm>
#include <deque>
#include <ranges>
#include <tuple>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "engine/core/scenes.h"
#include "engine/core/type.h"
#include "engine/core/world.h"
#include "engine/draw/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"

namespace {

// Catching a tap is not the same as answering it: a plain surface with catchesTaps stops the
// search here, though Responder may then find nothing to call.
bool CatchesTaps(const SceneObject& object) {
    for (const Component* component : object.Components()) {
        if (!component->IsEnabled()) continue;
        if (const auto* graphic = dynamic_cast<const Graphic*>(component); graphic && graphic->catchesTaps) return true;
        if (component->GetType().hooks & Type::HookClicked || dynamic_cast<const Selectable*>(component) || dynamic_cast<const TapBlocker*>(component) ||
            dynamic_cast<const ScrollView*>(component))
            return true;
    }
    return false;
}

template <class T>
const T* Enabled(const SceneObject& object) {
    const T* component = object.GetComponent<T>();
    return component && component->IsEnabled() ? component : nullptr;
}

// Searches children before their parent and the last child first, so that what is drawn on top
// wins. Children may reach beyond their parent's rectangle and are still found there, unless a
// Mask cuts them off.
SceneObject* FindIn(SceneObject& object, Vec2 world, bool isTop) {
    if (const auto* group = Enabled<CanvasGroup>(object); group && !group->blocksRaycasts) return nullptr;
    // A canvas with a sorting of its own is not searched in its parent's turn, but only where a
    // search starts from it.
    if (const auto* canvas = Enabled<Canvas>(object); canvas && canvas->overrideSorting && !isTop) return nullptr;
    const bool isInside = object.Rect() && object.Rect()->Contains(world);
    if (!isInside && Enabled<Mask>(object)) return nullptr;
    for (SceneObject* child : object.Children() | std::views::reverse)
        if (child->IsActive())
            if (SceneObject* found = FindIn(*child, world, false)) return found;
    return isInside && CatchesTaps(object) ? &object : nullptr;
}

// FindIn sees only the groups from a canvas downwards; this looks at those above it, which can let
// taps through as well.
bool LetsTapsThrough(const SceneObject* object) {
    for (; object; object = object->Parent())
        if (const auto* group = Enabled<CanvasGroup>(*object); group && !group->blocksRaycasts) return true;
    return false;
}

SceneObject* ElementAtWorld(Vec2 world) {
    for (Canvas* canvas : Canvas::InDrawingOrder() | std::views::reverse)
        if (!LetsTapsThrough(canvas->Object().Parent()))
            if (SceneObject* found = FindIn(canvas->Object(), world, true)) return found;
    return nullptr;
}

// The element on the object or above it that does something when tapped.
SceneObject* Responder(SceneObject* object) {
    // Climbs from what was hit, so that a tap on a label inside a button reaches the button.
    for (; object; object = object->Parent())
        for (const Component* component : object->Components())
            if (component->IsEnabled() && (component->GetType().hooks & Type::HookClicked || dynamic_cast<const Selectable*>(component))) return object;
    return nullptr;
}

ScrollView* ScrollAbove(SceneObject* object) {
    // A view that can't scroll is passed over, so that one further out gets the drag.
    for (; object; object = object->Parent())
        if (auto* scroll = object->GetComponent<ScrollView>(); scroll && scroll->IsEnabled() && scroll->CanScroll()) return scroll;
    return nullptr;
}

bool IsOfInterface(const SceneObject& object) { return object.GetComponentInParents<RectTransform>() != nullptr; }

// What is drawn last is nearest: by layer, by order, then by how low it stands on the floor, and by its order within a group.
std::tuple<SortingLayer, int, float, int> Nearness(const Collider2D& collider) {
    const SceneObject& object = collider.Object();
    const auto* renderer = object.GetComponentInChildren<Renderer>();
    // Negated below, so that a lower position counts as nearer: feet at -3 give 3, which beats the
    // -1 of feet at 1.
    const float feet = renderer ? renderer->Feet() : object.Position().y;
    // All members of a group share its layer, order and height and differ only in their own order,
    // so nothing from outside can come between them.
    if (const auto* group = object.GetComponentInParents<SortingGroup>())
        return {group->sortingLayer, group->sortingOrder, -group->Object().Position().y, renderer ? renderer->sortingOrder : 0};
    return renderer ? std::tuple{renderer->sortingLayer, renderer->sortingOrder, -feet, 0} : std::tuple{SortingLayer::Default, 0, -feet, 0};
}

struct Search {
    Vec2 point;
    std::vector<Ref<Collider2D>> found;
};
// Holds the searches of one frame. A deque leaves its elements in place when it grows at the end,
// so lists already returned stay valid during a further search.
struct {
    std::uint64_t frame = 0;
    std::deque<Search> searches;  // those who read one may start another
} thisFrame;

}  // namespace

SceneObject* Pointing::ElementAt(Vec2 screen) { return ElementAtWorld(View::Interface().ScreenToWorld(screen)); }

const std::vector<Ref<Collider2D>>& Pointing::CollidersAt(Vec2 screen) {
    // A list is good for one frame only. Within it, the same point is not searched again, even if
    // colliders have moved since.
    if (thisFrame.frame != Clock::Frame()) thisFrame = {Clock::Frame(), {}};
    for (const Search& search : thisFrame.searches)
        if (search.point == screen) return search.found;

    const Vec2 inInterface = View::Interface().ScreenToWorld(screen), inWorld = View::Main().ScreenToWorld(screen);
    std::vector<Collider2D*> hits;
    for (Collider2D* collider : Collider2D::All())
        if (collider->Contains(IsOfInterface(collider->Object()) ? inInterface : inWorld)) hits.push_back(collider);
    // The interface comes before the world, then the nearest first. Equal ones keep the order in
    // which they were gathered.
    std::stable_sort(hits.begin(), hits.end(), [](const Collider2D* a, const Collider2D* b) {
        const bool isAOfInterface = IsOfInterface(a->Object()), isBOfInterface = IsOfInterface(b->Object());
        if (isAOfInterface != isBOfInterface) return isAOfInterface;
        return Nearness(*a) > Nearness(*b);
    });
    return thisFrame.searches.emplace_back(Search{screen, {hits.begin(), hits.end()}}).found;
}

Collider2D* Pointing::ColliderAt(Vec2 screen) {
    // The list may be older than what has happened in this frame, so each collider is checked
    // again for being there and active.
    for (Collider2D* collider : CollidersAt(screen))
        if (collider && collider->IsActiveAndEnabled()) return collider;
    return nullptr;
}

// Gives each touch to the element on which it began, until it ends.
class TapRouting {
public:
    static void Run() {
        Input::NextFrame();
        // Fingers are dropped a frame late: one that has just ended stays listed, and can still be
        // asked about, until its touch is gone. An id that begins anew loses its old finger first,
        // or Find would return that one.
        std::erase_if(fingers, [](const Finger& finger) {
            const Touch* touch = Input::FindTouch(finger.id);
            return !touch || touch->phase == Touch::Phase::Began;
        });
        for (const Touch& touch : Input::Touches()) {
            // A touch under way without a finger, as after a reset, is ignored until it begins
            // anew.
            if (touch.phase == Touch::Phase::Began) Begin(touch);
            else if (Finger* finger = Find(touch.id)) touch.IsOver() ? End(*finger, touch) : Move(*finger, touch);
        }
    }

    static bool IsOverInterface(int id) {
        const Finger* finger = Find(id);
        return finger && finger->isOverInterface;
    }

    static void Reset() {
        fingers.clear();
        // The frame number alone would let the old searches live on until the next frame.
        thisFrame = {};
    }

private:
    struct Finger {
        int id;
        bool isOverInterface;
        // Where it was at its last event, from which EventOf takes the next movement.
        Vec2 world;
        // The target is what was hit; the responder, the same or further up, is what reacts.
        Ref<SceneObject> target, responder;
        Ref<Selectable> pressed;  // as long as it may become a tap
        Ref<ScrollView> scroll;
        bool scrolls = false;
    };

    static Finger* Find(int id) {
        const auto found = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& finger) { return finger.id == id; });
        return found == fingers.end() ? nullptr : &*found;
    }

    // Also moves the finger on, so it may be called once per touch and frame: from x = 2 to 2.5
    // the first call reports 0.5, a second one would report 0.
    static PointerEvent EventOf(Finger& finger, const Touch& touch) {
        const Vec2 world = View::Interface().ScreenToWorld(touch.position);
        return {touch.id, touch.position, world, world - std::exchange(finger.world, world), finger.target};
    }

    // A mistake in what one tap does must not stop the frame.
    template <class Call>
    static void Guard(const Selectable& element, Call call) {
        // The call may destroy the element; this tells whether its path can still be asked for.
        const Ref<const Selectable> kept = &element;
        try {
            call();
        } catch (const std::exception& error) {
            LogError((kept ? kept->Object().Path() : std::string("a tap")) + ": " + error.what());
        }
    }

    static void Begin(const Touch& touch) {
        SceneObject* target = Pointing::ElementAt(touch.position);
        SceneObject* responder = Responder(target);
        if (InputField* field = InputField::Focused(); field && responder != &field->Object()) field->Leave();

        Finger finger{touch.id, target != nullptr, View::Interface().ScreenToWorld(touch.position), target, responder, nullptr, nullptr};
        const PointerEvent event = EventOf(finger, touch);
        Selectable* selectable = responder ? responder->GetComponent<Selectable>() : nullptr;
        // An element that takes drags itself keeps them, even inside a scroll view.
        if (!(selectable && selectable->TakesDrags())) finger.scroll = ScrollAbove(target);
        if (selectable && selectable->IsInteractable()) finger.pressed = selectable;
        // Listed before the element is told, so that whatever Pressed sets off can already ask
        // about this finger.
        fingers.push_back(finger);
        if (!finger.pressed) return;
        selectable->pressed = true;
        Guard(*selectable, [&] { selectable->Pressed(event); });
    }

    static void Move(Finger& finger, const Touch& touch) {
        constexpr float Slack = 0.15f;  // a finger is never quite still
        const PointerEvent event = EventOf(finger, touch);
        // Measured from where the touch began, not from the last frame, so slow movement adds up:
        // 0.1 away is still a press, 0.2 scrolls.
        if (finger.scroll && !finger.scrolls && Distance(event.world, View::Interface().ScreenToWorld(touch.start)) > Slack) {
            finger.scrolls = true;
            // The press is withdrawn without Released or Tapped. With the responder gone too, End
            // finds nothing to tap.
            if (finger.pressed) finger.pressed->pressed = false;
            finger.pressed = nullptr;
            finger.responder = nullptr;
            finger.scroll->BeginDrag(event);
        }
        if (finger.scrolls && finger.scroll) finger.scroll->Drag(event);
        else if (Selectable* pressed = finger.pressed) Guard(*pressed, [&] { pressed->Dragged(event); });
    }

    static void End(Finger& finger, const Touch& touch) {
        const PointerEvent event = EventOf(finger, touch);
        const Finger ended = finger;  // what it taps may end the game's scene and this list with it
        if (ended.scrolls && ended.scroll) ended.scroll->EndDrag();
        // A scene that is being left takes no tap: a window that it opens would stay over the next one.
        const bool isTap = !Scenes::IsLoading() && ended.responder && ended.responder->IsActive() &&
                           Responder(Pointing::ElementAt(touch.position)) == ended.responder;
        // Whether it is a tap was settled above, before Released can move or close anything.
        // Whether the element is interactable is asked only afterwards, so Released can still
        // prevent the tap.
        if (Selectable* pressed = ended.pressed) {
            pressed->pressed = false;
            Guard(*pressed, [&] { pressed->Released(event); });
            if (isTap && pressed->IsInteractable()) {
                Pointing::Tapping()(*pressed);
                Guard(*pressed, [&] { pressed->Tapped(event); });
            }
        }
        // Asked again, because Tapped may have removed the responder. Objects with a click hook
        // but no Selectable get their tap here.
        if (isTap && ended.responder) World::Click(*ended.responder, event);
    }

    static inline std::vector<Finger> fingers;
};

void Pointing::Roll(Vec2 screen, float steps) {
    if (ScrollView* scroll = ScrollAbove(ElementAt(screen))) scroll->Roll(steps);
}

Callbacks<const Selectable&>& Pointing::Tapping() {
    static Callbacks<const Selectable&> callbacks;
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { callbacks.RemoveAll(); });
    return callbacks;
}

bool Pointing::IsOverInterface(const Touch& touch) { return TapRouting::IsOverInterface(touch.id); }

// Answers when a touch begins, not when it is lifted, and only for the nearest collider: one that
// is covered by another, or by the interface, is not tapped.
bool Pointing::IsTapped(const SceneObject& object) {
    return std::ranges::any_of(Input::Touches(), [&](const Touch& touch) {
        if (touch.phase != Touch::Phase::Began || IsOverInterface(touch)) return false;
        const Collider2D* hit = ColliderAt(touch.position);
        return hit && &hit->Object() == &object;
    });
}

namespace {
[[maybe_unused]] const bool registered = Frame::At(Phase::Input, TapRouting::Run) && Frame::OnReset(TapRouting::Reset);
}
