#pragma once

// Registers tree tasks: REGISTER(GetPathPoint) in the task's .cpp. It adds the fields that may lead to a variable.

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"

void ReadTreeValue(const ValueType& type, void* value, const Json& json, Reading& reading);
void WriteTreeValue(const ValueType& type, const void* value, Json& json);

template <class T>
struct value_types::Make<TreeValue<T>> {
    static void Type(ValueType& type) {
        MakeWhole<TreeValue<T>>(type);
        type.name = "value";
        type.target = [](void* value, bool) -> void* { return &static_cast<TreeValue<T>*>(value)->constant; };
        if constexpr (!std::is_same_v<T, Value>) MakeOf(type, ValueType::Kind::Other, ValueTypeOf<T>());
        type.read = ReadTreeValue;
        type.write = WriteTreeValue;
    }
};
