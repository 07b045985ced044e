/*
 * Finds a text by its path: the part before the first slash names an object of the scene, the rest
 * leads down from it.
 */
#include "engine/core/scenes.h"
#include "meta/menu/menu_world.h"

#include "engine/ui/text.h"

std::string MenuWorldTest::Says(const std::string& path) {
    const std::size_t slash = path.find('/');
    SceneObject* top = Scenes::FindObject(path.substr(0, slash));
    SceneObject* object = top ? top->Find(path.substr(slash + 1)) : nullptr;
    if (!object) throw std::runtime_error("there is no " + path);
    return object->IsActive() ? object->GetComponent<Text>()->GetText() : "";
}
