#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/scenes.h"

// The inside of the object system: switches objects on and off, calls the hooks, destroys. Game code uses
// SceneObject, Component and Scenes.
class World {
public:
    static Scene& Active();
    static Scene& Lasting();
    static Scene& Shelf();  // originals of templates: never active, never found
    static bool IsLive(const Scene& scene) { return &scene != &Shelf(); }

    // An object that sleeps: data can be read into it first.
    static SceneObject& NewObject(std::string name, SceneObject* parent, Scene& scene);
    // Wakes a finished copy, with the switches that the original and the objects below it have.
    static void SwitchOn(SceneObject& copy, const SceneObject& original);
    static void DeleteNow(SceneObject& object);  // the hooks run while it and all below it still exist
    static Component& NewComponent(SceneObject& object, const Type& type);

    // Brings `active` of an object and all below it up to date, then calls the hooks that follow from it.
    static void UpdateActive(SceneObject& object);
    static void UpdateEnabled(Component& component);

    static void Attach(SceneObject& object, SceneObject* parent, Scene& scene);
    static void Detach(SceneObject& object);
    static void Destroy(SceneObject& object);
    static void Destroy(Component& component);

    static void RequestScene(const std::string& name);
    static const std::string& RequestedScene();

    static void Click(SceneObject& object, const PointerEvent& event);  // tells those of its components that listen
    static void Pause(bool paused);  // tells every component that the device put the game aside
    static void Quit();              // tells every component, then destroys everything

private:
    // First the flags of these objects and of all below, then the hooks, object by object: one that wakes finds the
    // others as they will be.
    static void Switch(const std::vector<SceneObject*>& tops, bool active);
    static void Activate(Component& component);
    static void Deactivate(Component& component);
    static void Clear(Scene& scene);
    static void RunStarts();
    static void RunUpdates();
    static void RunLateUpdates();
    static void RunDestruction();
    static void RunSceneChange();
    static void Reset();

    template <class Call>
    static void Guard(const Component& component, const char* hook, Call call);

    static const bool registered;
};
