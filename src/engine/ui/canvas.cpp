/*
 * Draws the interface, canvas by canvas, and fits the topmost canvases to the screen. Canvases
 * enter a shared list while they are enabled; InDrawingOrder picks from it those that are drawn on
 * their own and sorts them. Each one then walks down its objects, handing tint, press shift and
 * clipping from parent to child. The same walk updates the look of buttons, so their state is
 * settled just before their graphics are painted.
 */
#include "engine/ui/canvas.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/scenes.h"
#include "engine/draw/painter.h"
#include "engine/draw/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect_transform.h"

REGISTER(Canvas);
REGISTER(CanvasGroup);
REGISTER(Mask);
REGISTER(TapBlocker);

namespace {

std::vector<Canvas*>& Active() {
    // Local to the function, so it exists at the first call, whatever order static objects are set
    // up in.
    static std::vector<Canvas*> canvases;
    return canvases;
}

// What a component has to do with drawing, by its class.
enum class Role { None, Graphic, Renderer, Canvas, Group, Mask, Selectable };

Role RoleOf(const Component& component) {
    static std::unordered_map<const Type*, Role> roles;
    // The casts run once for each class; afterwards the role is a single lookup, as this is asked
    // for every component in each drawing.
    const auto [found, isNew] = roles.try_emplace(&component.GetType(), Role::None);
    if (isNew) {
        if (dynamic_cast<const Graphic*>(&component)) found->second = Role::Graphic;
        else if (dynamic_cast<const Canvas*>(&component)) found->second = Role::Canvas;
        else if (dynamic_cast<const Renderer*>(&component)) found->second = Role::Renderer;
        else if (dynamic_cast<const CanvasGroup*>(&component)) found->second = Role::Group;
        else if (dynamic_cast<const Mask*>(&component)) found->second = Role::Mask;
        else if (dynamic_cast<const Selectable*>(&component)) found->second = Role::Selectable;
    }
    return found->second;
}

// Draws an object and all below it.
class TreePainter {
public:
    TreePainter(Painter& painter, const SceneObject& top) : painter(painter), top(top) {}

    // `moved` brings everything to where a pressed button takes it.
    void Draw(const SceneObject& object, Color tint, const Transform2D* moved) {
        Selectable* selectable = nullptr;
        const Component* mask = nullptr;
        // A first pass over the components, because a group, mask or selectable may stand after
        // the graphic that it affects.
        for (Component* component : object.Components()) {
            const Role role = RoleOf(*component);
            if (role == Role::None || role == Role::Graphic || !component->IsEnabled()) continue;
            // The tint is this call's own copy, so siblings don't notice: alpha 0.5 inside a group
            // of 0.5 gives 0.25 from here down.
            if (role == Role::Group) tint.a *= static_cast<const CanvasGroup*>(component)->alpha;
            else if (role == Role::Mask) mask = component;
            else if (role == Role::Canvas && &object != &top && static_cast<const Canvas*>(component)->overrideSorting) return;
            else if (role == Role::Selectable) selectable = static_cast<Selectable*>(component);
        }
        // Leaves out the children as well, since their alpha could only be multiplied by zero.
        if (tint.a <= 0) return;
        if (selectable) {
            selectable->ShowState();
            tint = tint * selectable->Paleness();
        }

        const Transform2D place = moved ? *moved * object.WorldTransform() : object.WorldTransform();
        for (Component* component : object.Components()) {
            const Role role = RoleOf(*component);
            if ((role != Role::Graphic && role != Role::Renderer) || !component->IsEnabled()) continue;
            if (role == Role::Graphic) static_cast<Graphic*>(component)->Draw(painter, place, tint);
            else DrawRenderer(*static_cast<Renderer*>(component), tint);
        }

        Transform2D below;
        if (selectable && selectable->IsPressed()) {
            // Affects the children only, as this object's graphics are already drawn. Presses add
            // up when one selectable lies in another. The pointer leads to a local, which outlives
            // the recursion below.
            below = moved ? *moved * selectable->PressedShift() : selectable->PressedShift();
            moved = &below;
        }
        // Set after the object's own graphics, which are therefore not clipped by its own mask.
        // The object needs a RectTransform.
        if (mask) painter.PushClip(place, object.Rect()->LocalBox());
        for (const SceneObject* child : object.Children())
            if (child->IsActive()) Draw(*child, tint, moved);
        if (mask) painter.PopClip();
    }

private:
    // A puppet or a cloud of particles fades as a whole.
    void DrawRenderer(Renderer& renderer, Color tint) {
        // With nothing to change, the cost of a group is saved.
        if (tint == Color{}) return renderer.Draw(painter);
        painter.BeginGroup({}, renderer.Extent(painter));
        renderer.Draw(painter);
        painter.EndGroup(tint);
    }

    Painter& painter;
    const SceneObject& top;
};

// Is `a` drawn before `b`, by the order of the objects?
bool StandsBefore(const SceneObject& a, const SceneObject& b) {
    // The path runs from the root down to the object, so the first difference between two paths is
    // where their branches part.
    const auto pathOf = [](const SceneObject& object) {
        std::vector<const SceneObject*> path;
        for (const SceneObject* one = &object; one; one = one->Parent()) path.push_back(one);
        std::reverse(path.begin(), path.end());
        return path;
    };
    const std::vector<const SceneObject*> pathA = pathOf(a), pathB = pathOf(b);
    const auto [atA, atB] = std::mismatch(pathA.begin(), pathA.end(), pathB.begin(), pathB.end());
    // One path is the start of the other, so one object lies above the other, and the ancestor is
    // drawn first.
    if (atA == pathA.end() || atB == pathB.end()) return pathA.size() < pathB.size();
    // Only roots can differ in scene here; those of the lasting scene come after the others.
    if ((*atA)->GetScene() != (*atB)->GetScene()) return (*atB)->GetScene() == &Scenes::Lasting();
    return (*atA)->SiblingIndex() < (*atB)->SiblingIndex();
}

}  // namespace

bool Canvas::IsTopmost() const { return !Object().Parent() || !Object().Parent()->GetComponentInParents<Canvas>(); }

void Canvas::Draw(Painter& painter) {
    // Starts with the groups above only. The walk applies those on the canvas's own object, and an
    // alpha of 0.5 there would otherwise count twice.
    const float alpha = Object().Parent() ? CanvasGroup::AlphaAt(*Object().Parent()) : 1;
    TreePainter(painter, Object()).Draw(Object(), {1, 1, 1, alpha}, nullptr);
}

std::vector<Canvas*> Canvas::InDrawingOrder() {
    std::vector<Canvas*> canvases;
    // The rest are drawn in the walk of the canvas around them.
    for (Canvas* canvas : Active())
        if (canvas->overrideSorting || canvas->IsTopmost()) canvases.push_back(canvas);
    std::sort(canvases.begin(), canvases.end(), [](const Canvas* a, const Canvas* b) {
        if (a->sortingLayer != b->sortingLayer) return a->sortingLayer < b->sortingLayer;
        if (a->sortingOrder != b->sortingOrder) return a->sortingOrder < b->sortingOrder;
        return a != b && StandsBefore(a->Object(), b->Object());
    });
    return canvases;
}

void Canvas::Attached() {
    if (!Object().Rect()) Object().AddComponent<RectTransform>().SetSize(RectTransform::ReferenceSize);
}

void Canvas::Enabled() {
    Renderer::Enabled();
    Active().push_back(this);
    // FitAll acts only when the screen changes, so a canvas enabled later has to fit itself.
    FitScreen();
}

void Canvas::Disabled() {
    Renderer::Disabled();
    std::erase(Active(), this);
}

void Canvas::FitScreen() {
    // A nested canvas keeps the size that its own layout gives it.
    if (!IsTopmost()) return;
    RectTransform& rect = *Object().Rect();
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetSize(Screen::CanvasSize());
    // The size is in canvas units; this scale brings them to world units.
    Object().SetLocalScale({RectTransform::WorldUnit, RectTransform::WorldUnit});
}

void Canvas::FitAll() {
    static Vec2 size;
    // Runs in each input phase, but goes through the canvases only after a change of size.
    if (size == Screen::CanvasSize()) return;
    size = Screen::CanvasSize();
    for (Canvas* canvas : Active()) canvas->FitScreen();
}

// Initialising this member is what hooks FitAll into the frame; the value itself isn't read here.
const bool Canvas::registered = Frame::At(Phase::Input, FitAll);

// Disabled groups count as 1. A group of 0.5 below one of 0.8 gives 0.4.
float CanvasGroup::AlphaAt(const SceneObject& object) {
    float alpha = 1;
    for (const SceneObject* one = &object; one; one = one->Parent())
        if (const auto* group = one->GetComponent<CanvasGroup>(); group && group->IsEnabled()) alpha *= group->alpha;
    return alpha;
}

// One enabled group that says no is enough; a group further in can't allow it again.
bool CanvasGroup::IsInteractable(const SceneObject& object) {
    for (const SceneObject* one = &object; one; one = one->Parent())
        if (const auto* group = one->GetComponent<CanvasGroup>(); group && group->IsEnabled() && !group->interactable) return false;
    return true;
}
