#pragma once

// Registers tree tasks: REGISTER(GetPathPoint) in the task's .cpp. It adds the fields that may lead to a variable.

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"

// Reads a TreeValue: "$Room" leads to a variable, everything else is a value of its own.
template <class T>
struct TreeValueType {
    static ValueType Make() {
        ValueType type = value_types::Basic<TreeValue<T>>("", ValueType::Kind::Other);
        if constexpr (std::is_same_v<T, Value>) {
            type.name = "value";
        } else {
            type.element = &ValueTypeOf<T>();
            type.name = type.element->name;
        }
        type.read = [](void* at, const Json& json, Reading& reading) {
            TreeValue<T>& value = *static_cast<TreeValue<T>*>(at);
            value.variable = nullptr;
            if (json.is_string() && json.get_ref<const std::string&>().starts_with('$')) {
                value_types::ReadReference(json, reading, ValueTypeOf<Ref<TreeVariable>>(), [&value](Tracked* variable) {
                    value.variable = dynamic_cast<TreeVariable*>(variable);
                    return value.IsBound();
                });
            } else if constexpr (std::is_same_v<T, Value>) {
                value.constant = json.is_null() ? Value() : value_types::ReadPlainValue(json, reading);
            } else {
                ValueTypeOf<T>().read(&value.constant, json, reading);
            }
        };
        type.write = [](const void* at, Json& json) {
            const TreeValue<T>& value = *static_cast<const TreeValue<T>*>(at);
            if (const TreeVariable* variable = value.variable) json = "$" + variable->Name();
            else if constexpr (!std::is_same_v<T, Value>) ValueTypeOf<T>().write(&value.constant, json);
            else if (value.constant) value.constant.Type()->write(value.constant.Data(), json);
        };
        return type;
    }
};

template <class T>
struct value_types::Make<TreeValue<T>> {
    static ValueType Type() { return TreeValueType<T>::Make(); }
};
