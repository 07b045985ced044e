#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/scene_object.h"

// A loaded scene: the objects at its top, in file order.
class Scene {
public:
    std::string name;
    std::vector<SceneObject*> roots;
};

// One scene is active at a time; objects that outlive scene changes have a scene of their own.
// Searches go root by root, depth first.
class Scenes {
public:
    // Replaces the active scene by data/scenes/NAME.json. Takes effect at its place in the frame's order: the old
    // scene's objects are destroyed, the new ones woken, `Loaded` is called, and they start on the next frame.
    static void Load(const std::string& name);
    static bool IsLoading();  // asked for, not yet there
    // Reads its file on another thread first, so that no frame is late for it.
    static void Prepare(const std::string& name);
    static bool IsPreparing();
    static bool Exists(const std::string& name);

    static Scene& Active();
    static const std::string& ActiveName() { return Active().name; }
    static Scene& Lasting();  // the objects that outlive scene changes

    // After each load, when the new scene's objects are awake.
    static Callbacks<const std::string&>& Loaded();

    // The first active one in all scenes, lasting objects included.
    template <class T>
    static T* FindFirst() {
        T* found = nullptr;
        Visit(true, false, [&](Component& component) { return (found = component.As<T>()) != nullptr; });
        return found;
    }
    // All active ones in all scenes, lasting objects included.
    template <class T>
    static std::vector<T*> FindAll() { return Collect<T>(true, false); }
    // Those of the active scene, inactive ones included, without lasting objects.
    template <class T>
    static std::vector<T*> FindAllInScene(bool withInactive = true) { return Collect<T>(false, withInactive); }
    template <class T>
    static T* FindFirstInScene(bool withInactive = true) {
        T* found = nullptr;
        Visit(false, withInactive, [&](Component& component) { return (found = component.As<T>()) != nullptr; });
        return found;
    }
    // The first object of that name in all scenes, inactive ones included.
    static SceneObject* FindObject(std::string_view name);

    // Until visit returns true.
    static void Visit(bool allScenes, bool withInactive, const std::function<bool(Component&)>& visit);

private:
    template <class T>
    static std::vector<T*> Collect(bool allScenes, bool withInactive) {
        std::vector<T*> found;
        Visit(allScenes, withInactive, [&](Component& component) {
            if (T* one = component.As<T>()) found.push_back(one);
            return false;
        });
        return found;
    }
};
