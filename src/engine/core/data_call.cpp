#include "engine/core/data_call.h"

#include "engine/core/scene_object.h"
#include "engine/core/type.h"

Value DataCall::operator()() const {
    return target ? CallByName(*target, method, arguments) : Value();
}

Value CallByName(Tracked& target, std::string_view method, std::span<const Value> arguments) {
    const auto call = [&](Tracked& object, const Type& type) { return type.FindMethod(method)->invoke(type.self(&object), arguments); };
    if (auto* component = dynamic_cast<Component*>(&target)) {
        if (component->GetType().FindMethod(method)) return call(target, component->GetType());
        throw DataError(component->GetType().name + " has no method " + std::string(method) + " that data may call");
    }
    if (auto* object = dynamic_cast<SceneObject*>(&target)) {
        if (TypeOf<SceneObject>().FindMethod(method)) return call(target, TypeOf<SceneObject>());
        for (Component* component : object->Components())
            if (component->GetType().FindMethod(method)) return call(*component, component->GetType());
        throw DataError(object->Path() + " has no component with a method " + std::string(method) + " that data may call");
    }
    throw DataError("only scene objects and components can be called by name");
}
