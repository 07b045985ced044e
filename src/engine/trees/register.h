#pragma once

// Registers tree tasks: REGISTER(GetPathPoint) in the task's .cpp. It adds the fields that may lead to a variable.

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"

void ReadTreeValue(const ValueType& type, void* value, const Json& json, Reading& reading);
void WriteTreeValue(const ValueType& type, const void* value, Json& json);

template <class T>
struct value_types::Make<TreeValue<T>> {
    static ValueType Type() {
        ValueType type = Whole<TreeValue<T>>("value", ValueType::Kind::Other);
        type.target = [](void* value, bool) -> void* { return &static_cast<TreeValue<T>*>(value)->constant; };
        if constexpr (!std::is_same_v<T, Value>) type = PointerTo(std::move(type), ValueTypeOf<T>());
        type.read = ReadTreeValue;
        type.write = WriteTreeValue;
        return type;
    }
};
