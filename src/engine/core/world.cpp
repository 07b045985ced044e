/*
 * Runs the life of scene objects and their components, from creation through the hooks of each
 * frame to deletion and the change of scene. Switching an object on wakes its components and
 * enters them in shared lists, which the frame's phases then walk. Hooks may change these lists at
 * any moment, so the loops go by index, and whoever leaves only empties its place. Destroy merely
 * queues; the deleting waits for RunDestruction. What a hook such as Start or Update throws is
 * logged, and the others go on.
 */
#include "engine/core/world.h"

#include <algorithm>
#include <exception>
#include <unordered_map>

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/base/memory.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/core/type.h"
#include "engine/core/until_disabled.h"
#include "engine/ui/rect_transform.h"

namespace {

struct Lists {
    Scene active, lasting, shelf;
    // The queues hold Refs, because an entry may be deleted before its turn and must then read as
    // none. The update lists hold bare pointers, so a component has to leave them through
    // Deactivate before it is deleted.
    std::vector<Ref<Component>> toStart;
    // Components whose class has the hook, in the order in which they were enabled; none where one has left.
    std::vector<Component*> updated, lateUpdated;
    std::vector<Ref<SceneObject>> toDestroy;
    std::vector<Ref<Component>> componentsToDestroy;
    std::string requestedScene;
    std::unordered_map<ObjectId, std::vector<void (*)(Component&)>> untilDisabled;
};

Lists& Get() {
    static Lists* lists = new Lists;  // static objects may still hold components when the program ends
    return *lists;
}

// Erasing would shift the later entries under a running loop. If B leaves [A, B, C] during A's
// update, C stays at index 2 and is not skipped; the empty place goes after the pass.
void Leave(std::vector<Component*>& list, Component& component) {
    const auto found = std::find(list.begin(), list.end(), &component);
    if (found != list.end()) *found = nullptr;
}

void EndWhatLasted(Component& component) {
    // Taken out of the map before the calls, so each function runs once, and one that registers
    // anew doesn't change the list being walked.
    auto lasting = Get().untilDisabled.extract(component.Id());
    if (!lasting) return;
    for (const auto end : lasting.mapped()) end(component);
}

// All objects from this one down, depth first.
void Collect(SceneObject& object, std::vector<SceneObject*>& objects) {
    objects.push_back(&object);
    for (SceneObject* child : object.Children()) Collect(*child, objects);
}

}  // namespace

// Several functions for one component run in the order they were added. If it isn't running now,
// they wait until it has run and is disabled.
void UntilDisabled(const Component& component, void (*end)(Component&)) { Get().untilDisabled[component.Id()].push_back(end); }

Scene& World::Active() { return Get().active; }
Scene& World::Lasting() { return Get().lasting; }
Scene& World::Shelf() { return Get().shelf; }

// A mistake in one component must not stop the others, nor the frame.
template <class Call>
void World::Guard(const Component& component, const char* hook, Call call) {
    // The message is made from the component after the call, so it must outlive its own hook.
    // Destroy allows for that by only queueing.
    try {
        call();
    } catch (const std::exception& error) {
        LogError(component.object->Path() + ": " + component.type->name + "." + hook + ": " + error.what());
    }
}

SceneObject& World::NewObject(std::string name, SceneObject* parent, Scene& scene) {
    auto* object = new SceneObject;
    object->name = std::move(name);
    Attach(*object, parent, scene);
    return *object;
}

Component& World::NewComponent(SceneObject& object, const Type& type) {
    // An element has one rectangle, and gets it from whichever component needs it first.
    if (object.rect && &type == &object.rect->GetType()) return *object.rect;
    // Held by the unique_ptr until it has proved to be a component, so that it is freed if the
    // error is thrown.
    std::unique_ptr<Tracked> created = type.create ? type.create() : nullptr;
    auto* component = dynamic_cast<Component*>(created.get());
    if (!component) throw DataError(object.Path() + ": " + type.name + " is no component that can be made");
    created.release();
    // Object and type are set before Attached, which may ask for them. Nothing is woken here; that
    // is left to Activate.
    component->object = &object;
    component->type = &type;
    object.components.push_back(component);
    component->Attached();
    return *component;
}

// Expects an object that hangs nowhere, as it is not taken out of an old list. The active state
// stays as it was until UpdateActive or Switch.
void World::Attach(SceneObject& object, SceneObject* parent, Scene& scene) {
    object.parent = parent;
    (parent ? parent->children : scene.roots).push_back(&object);
    std::vector<SceneObject*> all;
    Collect(object, all);
    for (SceneObject* one : all) one->scene = &scene;
}

void World::Detach(SceneObject& object) {
    // Parent and scene tell which list has the object, so the parent is cleared only afterwards.
    // The scene stays set until Attach gives a new one.
    std::erase(object.parent ? object.parent->children : object.scene->roots, &object);
    object.parent = nullptr;
}

// To be called after a change of activeSelf or of the parent. An object is active if its own
// switch is on and its parent is active; a root depends on its scene instead. With activeSelf on
// under an inactive parent it stays inactive.
void World::UpdateActive(SceneObject& object) {
    const bool live = object.parent ? object.parent->active : IsLive(*object.scene);
    const bool active = object.activeSelf && live;
    if (active != object.active) Switch({&object}, active);
}

void World::Switch(const std::vector<SceneObject*>& tops, bool active) {
    std::vector<SceneObject*> changed;
    // The whole tree is marked before the first hook runs, so a Wake already sees the final state
    // of the others. A child that is off by itself is passed over with all below it, since it is
    // inactive either way.
    const auto mark = [&](auto& self, SceneObject& one) -> void {
        one.active = active;
        changed.push_back(&one);
        for (SceneObject* child : one.children)
            if (child->activeSelf) self(self, *child);
    };
    for (SceneObject* top : tops) mark(mark, *top);
    for (SceneObject* one : changed) {
        // A hook may add components, so the size is read anew each time. If it switches the object
        // back, the inner Switch has dealt with the components and this loop stops.
        for (std::size_t i = 0; i < one->components.size() && one->active == active; i++) {
            if (active) Activate(*one->components[i]);
            else Deactivate(*one->components[i]);
        }
    }
}

void World::UpdateEnabled(Component& component) {
    if (component.object->active && component.enabled) Activate(component);
    else if (!component.enabled && component.running) Deactivate(component);
}

void World::Activate(Component& component) {
    if (!component.woken) {
        // Set before the call, so that a Wake which switches its own component or object doesn't
        // wake it again.
        component.woken = true;
        Guard(component, "Wake", [&] { component.Wake(); });
    }
    // Asked only now, because Wake may have switched off the component or its object. A disabled
    // component on an active object is therefore woken, but not enabled.
    if (!component.enabled || component.running || !component.object->active) return;
    component.running = true;
    // Start comes later, from RunStarts. A component that is switched off and on before that is
    // queued twice, and started tells the second entry apart.
    if (!component.started) Get().toStart.push_back(&component);
    // Each hook is one bit: a class with Update and Start has 1 + 4 = 5, so 5 & 1 enters it here,
    // while 5 & 2 is 0 and keeps it out of the late list.
    if (component.type->hooks & Type::HookUpdate) Get().updated.push_back(&component);
    if (component.type->hooks & Type::HookLateUpdate) Get().lateUpdated.push_back(&component);
    Guard(component, "Enabled", [&] { component.Enabled(); });
}

void World::Deactivate(Component& component) {
    // Switching off the component alone lets its routines go on; they end with its object.
    if (component.running) {
        // Cleared first, so that a hook which switches the component off again doesn't end it
        // twice.
        component.running = false;
        if (component.type->hooks & Type::HookUpdate) Leave(Get().updated, component);
        if (component.type->hooks & Type::HookLateUpdate) Leave(Get().lateUpdated, component);
        EndWhatLasted(component);
        Guard(component, "Disabled", [&] { component.Disabled(); });
    }
    if (!component.object->active) Routines::StopAll(component);
}

void World::SwitchOn(SceneObject& copy, const SceneObject& original) {
    const auto take = [](auto& self, SceneObject& one, const SceneObject& from) -> void {
        one.activeSelf = from.activeSelf;
        // Goes through both trees in step, so the copy must have at least the children of the
        // original at each place it has its own. All switches are set before UpdateActive wakes
        // anything.
        for (std::size_t i = 0; i < one.children.size(); i++) self(self, *one.children[i], *from.children[i]);
    };
    take(take, copy, original);
    UpdateActive(copy);
}

void World::Destroy(SceneObject& object) {
    // The exchange gives the old mark, so a second call does nothing.
    if (std::exchange(object.beingDestroyed, true)) return;
    Get().toDestroy.push_back(&object);
}

// May be queued twice: after the first deletion the Ref of the second entry leads to none.
void World::Destroy(Component& component) { Get().componentsToDestroy.push_back(&component); }

void World::DeleteNow(SceneObject& object) {
    // Marked first, so that a Destroy from one of the hooks below isn't queued. Switching off then
    // brings the Disabled hooks before the Destroyed ones, while the whole tree still exists.
    object.beingDestroyed = true;
    object.activeSelf = false;
    UpdateActive(object);
    std::vector<SceneObject*> all;
    Collect(object, all);
    for (SceneObject* one : all)
        for (std::size_t i = 0; i < one->components.size(); i++)
            if (Component& component = *one->components[i]; component.woken) Guard(component, "Destroyed", [&] { component.Destroyed(); });

    Detach(object);
    all.clear();
    // Collected again, as the Destroyed hooks may have added or moved children.
    Collect(object, all);
    for (SceneObject* one : all) {
        for (Component* component : one->components) component->Retire();
        one->Retire();
    }
    // Backwards, so children go before their parents: A, its child B and B's child C were
    // collected as A, B, C and are deleted as C, B, A.
    for (auto one = all.rbegin(); one != all.rend(); ++one) delete *one;
}

void World::Clear(Scene& scene) {
    // All are switched off before the first one goes: the last words of one may still be heard by another.
    const std::vector<SceneObject*> roots = scene.roots;
    for (SceneObject* root : roots) {
        root->activeSelf = false;
        UpdateActive(*root);
    }
    while (!scene.roots.empty()) DeleteNow(*scene.roots.front());
}

void World::RunStarts() {
    std::vector<Ref<Component>>& list = Get().toStart;
    for (std::size_t i = 0; i < list.size(); i++) {  // what a start creates, starts as well
        Component* component = list[i];
        // One that is switched off is dropped here without a start; Activate queues it again when
        // it comes back.
        if (!component || !component->running || component->started) continue;
        // Set before the call, so a component whose Start throws still gets its updates and is not
        // started again.
        component->started = true;
        Guard(*component, "Start", [&] { component->Start(); });
    }
    list.clear();
}

void World::RunUpdates() {
    std::vector<Component*>& list = Get().updated;
    const std::size_t count = list.size();  // what comes now has its first frame next time
    for (std::size_t i = 0; i < count;) {
        // One try spans many updates. After an error, i still points at the component that threw:
        // if entry 2 of 5 throws, it is logged and the loop goes on with 3. Its place may be empty
        // by then, if it switched itself off first; then only the error is logged.
        try {
            for (; i < count; i++)
                if (Component* component = list[i]; component && component->started) component->Update();
        } catch (const std::exception& error) {
            LogError(list[i] ? list[i]->Object().Path() + ": " + list[i]->GetType().name + ".Update: " + error.what() : error.what());
            i++;
        }
    }
    std::erase(list, nullptr);
}

void World::RunLateUpdates() {
    std::vector<Component*>& list = Get().lateUpdated;
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count; i++)
        if (Component* component = list[i]; component && component->started) Guard(*component, "LateUpdate", [&] { component->LateUpdate(); });
    std::erase(list, nullptr);
}

void World::RunDestruction() {
    auto& components = Get().componentsToDestroy;
    for (std::size_t i = 0; i < components.size(); i++) {
        Component* component = components[i];
        if (!component) continue;
        // Disabled for good, so that no switching of its object in a later hook can activate it
        // again.
        component->enabled = false;
        Deactivate(*component);
        // Deactivate leaves the routines running while the object is active, so they are stopped
        // here.
        Routines::StopAll(*component);
        if (component->woken) Guard(*component, "Destroyed", [&] { component->Destroyed(); });
        std::erase(component->object->components, component);
        delete component;
    }
    // What hooks queue during the loop was still handled in it. Components queued while the
    // objects below are deleted wait for the next run.
    components.clear();

    auto& objects = Get().toDestroy;
    // An object that has already gone with its parent reads as none.
    for (std::size_t i = 0; i < objects.size(); i++)
        if (SceneObject* object = objects[i]) DeleteNow(*object);
    objects.clear();
}

// Only remembered, so of several requests before the change the last one counts.
void World::RequestScene(const std::string& name) { Get().requestedScene = name; }
const std::string& World::RequestedScene() { return Get().requestedScene; }

void World::RunSceneChange() {
    if (Get().requestedScene.empty()) return;
    // Taken out before the building, so a scene that fails is not tried again in the next frame,
    // and hooks of the new scene can request another.
    const std::string name = std::exchange(Get().requestedScene, {});
    const std::string path = "scenes/" + name;
    // A scene that can't be read leaves the old one as it is.
    std::vector<SceneObject*> roots = Templates::BuildScene(path);

    Clear(Get().active);
    // What was queued in the old scene, also by its last hooks, goes before the new one wakes.
    RunDestruction();
    Get().active.name = name;
    for (SceneObject* root : roots) {
        Detach(*root);
        Attach(*root, nullptr, Get().active);
    }
    // Switch marks its tops without asking for their own switch, so roots that are off must be
    // left out. The others go in one call, so that all are active before the first Wake.
    std::erase_if(roots, [](const SceneObject* root) { return !root->activeSelf; });
    Switch(roots, true);
    // Wake and Enabled have run by now, but Start waits for the next RunStarts.
    Scenes::Loaded()(name);
    Jobs::Run(Memory::GiveBack);  // what the old scene had
}

void World::Click(SceneObject& object, const PointerEvent& event) {
    // Copied as Refs, since a handler may add or delete components. Each is asked again just
    // before its turn: one that an earlier handler switched off gets no click.
    const std::vector<Ref<Component>> components(object.components.begin(), object.components.end());
    for (Component* component : components)
        if (component && component->IsActiveAndEnabled() && component->type->hooks & Type::HookClicked) Guard(*component, "Clicked", [&] { component->Clicked(event); });
}

void World::Pause(bool paused) {
    for (Component* component : Scenes::FindAll<Component>())
        if (component->type->hooks & Type::HookApplicationPaused) Guard(*component, "ApplicationPaused", [&] { component->ApplicationPaused(paused); });
    StoredSettings::Flush();  // the device may end the game before this frame does
}

void World::Quit() {
    Application::Quit();  // for who asks in its last moments
    for (Component* component : Scenes::FindAll<Component>())
        if (component->type->hooks & Type::HookApplicationQuit) Guard(*component, "ApplicationQuit", [&] { component->ApplicationQuit(); });
    // The quit hooks have all run while both scenes were whole. The active scene goes first, so
    // its last hooks still find the lasting objects.
    Clear(Get().active);
    Clear(Get().lasting);
    RunDestruction();
    StoredSettings::Flush();  // this frame has no end
}

// Empties the world without ending the program: Disabled and Destroyed hooks run, ApplicationQuit
// does not, and no settings are written. The shelf keeps its objects.
void World::Reset() {
    Get().requestedScene.clear();
    Clear(Get().active);
    Clear(Get().lasting);
    RunDestruction();
    Get().toStart.clear();
    Get().active.name.clear();
    Scenes::Loaded().RemoveAll();
}

// The registration happens while the static objects are set up. && stops at the first false, so
// each call must return true for the next to be made.
const bool World::registered = Frame::At(Phase::Start, RunStarts) && Frame::At(Phase::Update, RunUpdates) && Frame::At(Phase::LateUpdate, RunLateUpdates) &&
                               Frame::At(Phase::Destroy, RunDestruction) && Frame::At(Phase::Scenes, RunSceneChange) && Frame::OnReset(Reset);
