/*
 * Keeps the tree of objects and their places in the world. An object stores its position, rotation
 * and scale relative to its parent; the world transform is computed from these on demand and
 * cached until the object or one above it changes. Attaching, detaching, destroying and switching
 * are left to World: a method here changes the object's own fields and then lets World work out
 * what follows.
 */
#include "engine/core/scene_object.h"

#include <algorithm>
#include <numbers>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/core/world.h"
#include "engine/ui/rect_transform.h"

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    SceneObject& object = World::NewObject(std::move(name), parent, parent ? *parent->scene : World::Active());
    World::UpdateActive(object);
    return object;
}

// Deletes the components, which belong to the object. Children are not deleted here.
SceneObject::~SceneObject() {
    for (Component* component : components) delete component;
}

void SceneObject::Destroy() { World::Destroy(*this); }

void SceneObject::SetActive(bool on) {
    if (activeSelf == on) return;
    activeSelf = on;
    World::UpdateActive(*this);
}

SceneObject* SceneObject::Child(std::string_view childName) const {
    const auto found = std::find_if(children.begin(), children.end(), [&](const SceneObject* child) { return child->name == childName; });
    return found == children.end() ? nullptr : *found;
}

// Empty steps are skipped, so "a//b" is the same as "a/b" and an empty path gives the object
// itself. A ".." above a root gives null.
SceneObject* SceneObject::Find(std::string_view path) const {
    const SceneObject* object = this;
    for (const std::string& step : Split(path, '/')) {
        if (step == "." || step.empty()) continue;
        object = step == ".." ? object->parent : object->Child(step);
        if (!object) return nullptr;
    }
    return const_cast<SceneObject*>(object);
}

SceneObject& SceneObject::Root() {
    SceneObject* root = this;
    while (root->parent) root = root->parent;
    return *root;
}

int SceneObject::SiblingIndex() const {
    const std::vector<SceneObject*>& siblings = parent ? parent->children : scene->roots;
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    std::vector<SceneObject*>& siblings = parent ? parent->children : scene->roots;
    std::erase(siblings, this);
    // The index counts places among the others, so it is clamped after the erase: of three
    // siblings, index 3 becomes 2, which is the last place.
    siblings.insert(siblings.begin() + std::clamp<std::ptrdiff_t>(index, 0, std::ssize(siblings)), this);
}

void SceneObject::SetAsLastSibling() { SetSiblingIndex(static_cast<int>((parent ? parent->children : scene->roots).size())); }

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace) {
    if (newParent == parent) return;
    // Taken before the detach, as it is computed through the old parent.
    const Transform2D before = WorldTransform();
    Scene& newScene = newParent ? *newParent->scene : *scene;
    World::Detach(*this);
    World::Attach(*this, newParent, newScene);
    if (keepWorldPlace) {
        // World place is parent times local, so the local transform that keeps it is the parent's
        // inverse times the old world transform.
        const Transform2D local = newParent ? newParent->WorldTransform().Inverse() * before : before;
        localPosition = local.Position();
        localRotation = std::atan2(local.b, local.a) * 180 / std::numbers::pi_v<float>;
        // The lengths of the two axes are never negative, so a mirrored object can be told only by
        // the determinant below.
        localScale = {std::hypot(local.a, local.b), std::hypot(local.c, local.d)};
        // A mirrored figure stays mirrored from left to right, not upside down.
        if (local.a * local.d - local.b * local.c < 0) {
            // An object mirrored in x has a = -1 and d = 1, which reads as 180 degrees with scale
            // 1, 1. This turns it into 0 degrees with scale -1, 1.
            localScale.x = -localScale.x;
            localRotation += localRotation > 0 ? -180 : 180;
        }
        if (std::abs(localRotation) < 1e-4f) localRotation = 0;
    }
    // Needed even if the world place was kept: the cached transforms from here down were computed
    // through the old parent.
    TransformChanged();
    if (rect) rect->ParentChanged(keepWorldPlace);
    World::UpdateActive(*this);
}

bool SceneObject::IsUnder(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (object == &other) return true;
    return false;
}

std::string SceneObject::Path() const { return parent ? parent->Path() + "/" + name : name; }

void SceneObject::KeepOverScenes() {
    if (scene == &World::Lasting() || !World::IsLive(*scene)) return;
    SetParent(nullptr);
    // SetParent made it a root but left it in its old scene, so the move to the lasting one is a
    // step of its own.
    World::Detach(*this);
    World::Attach(*this, nullptr, World::Lasting());
}

void SceneObject::SetLocalPosition(Vec2 position) {
    if (localPosition == position) return;
    localPosition = position;
    TransformChanged();
    if (rect) rect->ObjectMoved();
}

void SceneObject::SetLocalRotation(float degrees) {
    if (localRotation == degrees) return;
    localRotation = degrees;
    TransformChanged();
}

void SceneObject::SetLocalScale(Vec2 scale) {
    if (localScale == scale) return;
    localScale = scale;
    TransformChanged();
}

void SceneObject::SetPosition(Vec2 point) { SetLocalPosition(parent ? parent->WorldTransform().Inverse().Apply(point) : point); }

const Transform2D& SceneObject::WorldTransform() const {
    // Asks upward as far as the caches are out of date. The result refers to the cache, so it
    // changes with a later call after a move.
    if (!worldIsCurrent) {
        const Transform2D local = Transform2D::From(localPosition, localRotation, localScale);
        world = parent ? parent->WorldTransform() * local : local;
        worldIsCurrent = true;
    }
    return world;
}

void SceneObject::TransformChanged() {
    transformVersion++;
    worldIsCurrent = false;
    // Goes through the whole subtree even where the cache is already out of date, because each
    // version has to grow with each change.
    for (SceneObject* child : children) child->TransformChanged();
}

Component& SceneObject::AddComponent(const Type& type) {
    Component& component = World::NewComponent(*this, type);
    if (active) World::UpdateEnabled(component);
    return component;
}

// What data and trees may do to any object.
REGISTER(SceneObject);
