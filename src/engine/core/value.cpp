/*
 * Keeps one value of a type known only at run time, compares it and turns it into other types. The
 * value owns the storage, while its ValueType builds, copies and destroys what lies there.
 * Allocate sets type and place together, so it comes before anything is built, and Clear undoes
 * both.
 */
#include "engine/core/value.h"

#include <cstdint>
#include <cstring>
#include <nlohmann/json.hpp>

#include "engine/core/scene_object.h"
#include "engine/core/type.h"

Value::Value(const Value& other) {
    if (other.type) other.type->Copy(Allocate(*other.type), other.Data());
}

Value::Value(const ValueType& type) {
    type.Construct(Allocate(type));
}

void* Value::Allocate(const ValueType& newType) {
    type = &newType;
    // What is not plain goes to the heap even if it is small, so that Take can move the buffer as
    // bytes. A plain double of 8 bytes stays in the buffer, a plain record of 12 does not.
    if (!newType.isPlain || newType.size > sizeof buffer) heap = ::operator new(newType.size, std::align_val_t(newType.alignment));
    return Data();
}

// Only for a value that holds nothing, as what it had would be lost without being destroyed. The
// other is left empty, so its destructor does nothing.
void Value::Take(Value& other) noexcept {
    type = std::exchange(other.type, nullptr);
    heap = std::exchange(other.heap, nullptr);
    std::memcpy(buffer, other.buffer, sizeof buffer);
}

void Value::Clear() {
    if (!type) return;
    type->Destroy(Data());
    if (heap) ::operator delete(heap, std::align_val_t(type->alignment));
    type = nullptr;
    heap = nullptr;
}

bool Value::operator==(const Value& other) const {
    if (type != other.type) {
        if (type && other.type && type->IsNumber() && other.type->IsNumber()) return type->ToNumber(Data()) == other.type->ToNumber(other.Data());
        if (type && other.type && type->kind == ValueType::Kind::Reference && other.type->kind == ValueType::Kind::Reference)
            return type->Object(Data()) == other.type->Object(other.Data());
        return false;
    }
    return !type || type->Equal(Data(), other.Data());
}

// The result must already hold a live value of the target type: it is assigned to, not built.
void Value::ConvertTo(const ValueType& target, void* result) const {
    const auto fail = [&](const std::string& why) { throw DataError("a " + (type ? type->name : "missing value") + " is no " + target.name + why); };
    if (type == &target) {
        target.Assign(result, Data());
        return;
    }
    if (!type) {
        if (target.kind == ValueType::Kind::Reference) target.SetObject(result, nullptr);
        else fail("");
        return;
    }
    if (type->IsNumber() && target.IsNumber()) {
        target.FromNumber(result, type->ToNumber(Data()));
        return;
    }
    // A null reference fits at the first try. A component that doesn't fit gives way to its
    // object, whose components are then tried in order, so one component also leads to another
    // beside it.
    if (type->kind == ValueType::Kind::Reference && target.kind == ValueType::Kind::Reference) {
        Tracked* object = type->Object(Data());
        if (target.SetObject(result, object)) return;
        // From a component to its object, and from an object to its component.
        if (const auto* component = dynamic_cast<Component*>(object)) object = &component->Object();
        if (target.SetObject(result, object)) return;
        if (const auto* sceneObject = dynamic_cast<SceneObject*>(object))
            for (Component* component : sceneObject->Components())
                if (target.SetObject(result, component)) return;
        fail(target.record ? ": it has no " + target.record->name : "");
    }
    if (type->kind == ValueType::Kind::Text && target.kind == ValueType::Kind::Enumeration) {
        Reading reading("value");
        target.Read(result, Json(*static_cast<const std::string*>(Data())), reading);
        return;
    }
    fail("");
}

Value Value::Converted(const ValueType& wanted) const {
    if (type == &wanted) return *this;
    Value converted(wanted);
    ConvertTo(wanted, converted.Data());
    return converted;
}
