/*
 * Finds who answers to a method name and returns it with its type and method. A scene object's own
 * methods come before those of its components, which are asked in order.
 */
#include "engine/core/callee.h"

#include "engine/core/scene_object.h"
#include "engine/core/type.h"

Callee Callee::Find(Tracked& target, std::string_view name) {
    if (auto* component = dynamic_cast<Component*>(&target)) return {component, &component->GetType(), component->GetType().FindMethod(name)};
    auto* object = dynamic_cast<SceneObject*>(&target);
    // Neither a component nor a scene object: type and method both stay null.
    if (!object) return {&target};
    if (const Method* method = TypeOf<SceneObject>().FindMethod(name)) return {object, &TypeOf<SceneObject>(), method};
    for (Component* component : object->Components())
        if (const Method* method = component->GetType().FindMethod(name)) return {component, &component->GetType(), method};
    return {object};
}

bool Callee::Takes(std::size_t arguments) const { return method && method->parameters.size() == arguments; }
