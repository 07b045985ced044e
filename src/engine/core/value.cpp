#include "engine/core/value.h"

#include <cstdint>
#include <nlohmann/json.hpp>

#include "engine/core/scene_object.h"
#include "engine/core/type.h"

Value::Value(const Value& other) {
    if (other.type) other.type->copy(Allocate(*other.type), other.Data());
}

Value::Value(const ValueType& type) {
    type.construct(Allocate(type));
}

void* Value::Allocate(const ValueType& newType) {
    type = &newType;
    if (newType.size > BufferSize || newType.alignment > alignof(std::max_align_t)) heap = ::operator new(newType.size, std::align_val_t(newType.alignment));
    return Data();
}

void Value::Take(Value& other) noexcept {
    type = other.type;
    heap = std::exchange(other.heap, nullptr);
    if (type && !heap) {
        type->move(buffer, other.buffer);
        type->destroy(other.buffer);
    }
    other.type = nullptr;
}

void Value::Clear() {
    if (!type) return;
    type->destroy(Data());
    if (heap) ::operator delete(heap, std::align_val_t(type->alignment));
    type = nullptr;
    heap = nullptr;
}

bool Value::operator==(const Value& other) const {
    if (type != other.type) {
        if (type && other.type && type->toNumber && other.type->toNumber) return type->toNumber(Data()) == other.type->toNumber(other.Data());
        if (type && other.type && type->object && other.type->object) return type->object(Data()) == other.type->object(other.Data());
        return false;
    }
    return !type || (type->equal && type->equal(Data(), other.Data()));
}

void Value::ConvertTo(const ValueType& target, void* result) const {
    const auto fail = [&](const std::string& why) { throw DataError("a " + (type ? type->name : "missing value") + " is no " + target.name + why); };
    if (type == &target) {
        target.assign(result, Data());
        return;
    }
    if (!type) {
        if (target.kind == ValueType::Kind::Reference) target.setObject(result, nullptr);
        else fail("");
        return;
    }
    if (type->toNumber && target.fromNumber) {
        target.fromNumber(result, type->toNumber(Data()));
        return;
    }
    if (type->object && target.setObject) {
        Tracked* object = type->object(Data());
        if (target.setObject(result, object)) return;
        // From a component to its object, and from an object to its component.
        if (const auto* component = dynamic_cast<Component*>(object)) object = &component->Object();
        if (target.setObject(result, object)) return;
        if (const auto* sceneObject = dynamic_cast<SceneObject*>(object))
            for (Component* component : sceneObject->Components())
                if (target.setObject(result, component)) return;
        fail(target.record ? ": it has no " + target.record->name : "");
    }
    if (type->kind == ValueType::Kind::Text && target.kind == ValueType::Kind::Enumeration) {
        Reading reading("value");
        target.read(result, Json(*static_cast<const std::string*>(Data())), reading);
        return;
    }
    fail("");
}
