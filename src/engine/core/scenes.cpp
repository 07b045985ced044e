/*
 * Passes loading and preparing on to World and Templates, and searches the object trees for
 * components and names. The searches share one depth-first walk that ends as soon as its visitor
 * returns true. Active scene comes first, then, where asked for, the lasting objects.
 */
#include "engine/core/scenes.h"

#include "engine/base/files.h"
#include "engine/core/find_component.h"
#include "engine/core/templates.h"
#include "engine/core/world.h"

void Scenes::Load(const std::string& name) { World::RequestScene(name); }
void Scenes::Prepare(const std::string& name) { Templates::PrepareScene("scenes/" + name); }
bool Scenes::IsPreparing() { return Templates::IsPreparing(); }
bool Scenes::IsLoading() { return !World::RequestedScene().empty(); }
bool Scenes::Exists(const std::string& name) { return Resources::Find("scenes/" + name, ".json").has_value(); }
Scene& Scenes::Active() { return World::Active(); }
Scene& Scenes::Lasting() { return World::Lasting(); }

Callbacks<const std::string&>& Scenes::Loaded() {
    // Made at the first call, so it can be used while other statics are still being set up.
    static Callbacks<const std::string&> loaded;
    return loaded;
}

namespace {
// The first object, depth first, for which visit returns true.
template <class Visit>
SceneObject* Search(SceneObject& object, bool withInactive, Visit& visit) {
    // Leaves out the whole subtree, as nothing under an inactive object is active.
    if (!withInactive && !object.IsActive()) return nullptr;
    if (visit(object)) return &object;
    for (SceneObject* child : object.Children())
        if (SceneObject* found = Search(*child, withInactive, visit)) return found;
    return nullptr;
}
}  // namespace

// The loops run over the live lists, so visit must not add or remove components, children or
// roots.
void Scenes::Visit(bool allScenes, bool withInactive, const std::function<bool(Component&)>& visit) {
    auto visitObject = [&](SceneObject& object) {
        for (Component* component : object.Components())
            if (visit(*component)) return true;
        return false;
    };
    for (SceneObject* root : Active().roots)
        if (Search(*root, withInactive, visitObject)) return;
    if (!allScenes) return;
    for (SceneObject* root : Lasting().roots)
        if (Search(*root, withInactive, visitObject)) return;
}

Component* FindActiveComponent(const Type& type) {
    Component* found = nullptr;
    // The assignment yields the pointer, which isn't null here, so the first match also ends the
    // search.
    Scenes::Visit(true, false, [&](Component& component) { return component.GetType().Is(type) && (found = &component); });
    return found;
}

Component* FindComponentInScene(const Type& type) {
    Component* found = nullptr;
    // Unlike FindActiveComponent, this takes inactive objects too and leaves out the lasting ones.
    Scenes::Visit(false, true, [&](Component& component) { return component.GetType().Is(type) && (found = &component); });
    return found;
}

SceneObject* Scenes::FindObject(std::string_view name) {
    auto hasName = [&](const SceneObject& object) { return object.Name() == name; };
    for (const Scene* scene : {&Active(), &Lasting()})
        for (SceneObject* root : scene->roots)
            if (SceneObject* found = Search(*root, true, hasName)) return found;
    return nullptr;
}
