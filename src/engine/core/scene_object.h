#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class Scene;
class RectTransform;

// A named thing in a scene, with its place, its children and the components that make it something.
class SceneObject final : public Tracked {
public:
    // An empty object, active, in the active scene or under a parent.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }

    // Takes effect at its place in the frame's order; until then the object is alive and can be found.
    void Destroy();
    bool IsBeingDestroyed() const { return beingDestroyed; }

    // The object's own switch, and whether all above it are on as well. Switching calls the components' hooks at once.
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; }
    void SetActive(bool active);

    // Children, in the order in which they are drawn and searched.
    SceneObject* Parent() const { return parent; }
    std::span<SceneObject* const> Children() const { return children; }
    SceneObject* Child(std::string_view name) const;  // a direct child
    SceneObject* Find(std::string_view path) const;   // "panel/title"; ".." and "." work too
    SceneObject& Root();
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    void SetParent(SceneObject* newParent, bool keepWorldPlace = true);
    bool IsUnder(const SceneObject& other) const;  // or the same
    std::string Path() const;                      // "Hotel/Reception/desk"
    Scene* GetScene() const { return scene; }
    void KeepOverScenes();  // from now on it outlives scene changes, with all that lies under it

    // Place, relative to the parent and in the world.
    Vec2 LocalPosition() const { return localPosition; }
    void SetLocalPosition(Vec2 position);
    float LocalRotation() const { return localRotation; }  // degrees against the clock
    void SetLocalRotation(float degrees);
    Vec2 LocalScale() const { return localScale; }
    void SetLocalScale(Vec2 scale);
    Vec2 Position() const { return WorldTransform().Position(); }
    void SetPosition(Vec2 world);
    const Transform2D& WorldTransform() const;
    // Grows whenever the object's place in the world may have changed.
    std::uint32_t TransformVersion() const { return transformVersion; }

    // Components, in the order in which they were added.
    template <class T>
    T& AddComponent() { return static_cast<T&>(AddComponent(TypeOf<T>())); }
    Component& AddComponent(const Type& type);
    std::span<Component* const> Components() const { return components; }
    template <class T>
    T* GetComponent() const;
    template <class T>
    std::vector<T*> GetComponents() const;
    // On this object or below, depth first.
    template <class T>
    T* GetComponentInChildren(bool withInactive = false) const;
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool withInactive = false) const;
    // On this object or above.
    template <class T>
    T* GetComponentInParents() const;

    // A layer that cameras and taps can tell apart.
    int Layer() const { return layer; }
    void SetLayer(int newLayer) { layer = newLayer; }

    RectTransform* Rect() const { return rect; }  // of interface elements

private:
    friend class World;
    friend class RectTransform;

    SceneObject() = default;
    ~SceneObject() override;
    void TransformChanged();

    std::string name;
    SceneObject* parent = nullptr;
    Scene* scene = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    RectTransform* rect = nullptr;
    int layer = 0;
    bool activeSelf = true, active = false, beingDestroyed = false;

    Vec2 localPosition;
    float localRotation = 0;
    Vec2 localScale{1, 1};
    mutable Transform2D world;
    mutable bool worldIsCurrent = false;
    std::uint32_t transformVersion = 0;

    DESCRIBE(SceneObject, (), (SetActive, Destroy, IsActive, SetAsFirstSibling, SetAsLastSibling))
};

template <class T>
T* SceneObject::GetComponent() const {
    for (Component* component : components)
        if (T* found = component->As<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponents() const {
    std::vector<T*> found;
    for (Component* component : components)
        if (T* one = component->As<T>()) found.push_back(one);
    return found;
}

template <class T>
T* SceneObject::GetComponentInChildren(bool withInactive) const {
    if (!withInactive && !active) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (const SceneObject* child : children)
        if (T* found = child->GetComponentInChildren<T>(withInactive)) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(bool withInactive) const {
    std::vector<T*> found;
    if (!withInactive && !active) return found;
    found = GetComponents<T>();
    for (const SceneObject* child : children) {
        const std::vector<T*> below = child->GetComponentsInChildren<T>(withInactive);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

template <class T>
T* SceneObject::GetComponentInParents() const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}

template <class T>
T* Component::GetComponent() const {
    return object->GetComponent<T>();
}
