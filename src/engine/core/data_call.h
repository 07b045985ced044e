#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/value.h"

// A call that data asks for: {"object": "desk", "method": "Open", "arguments": [2]}. The object is a path, as in
// every reference; the method is one of the object's own (SetActive) or of the first component that describes it.
struct DataCall {
    Ref<Tracked> target;
    std::string method;
    std::vector<Value> arguments;

    // Calls it; nothing if the target is gone. Throws DataError if the target has no such method.
    Value operator()() const;
};

// What data binds to a list of callbacks: [{"object": "desk", "method": "Open", "arguments": [2]}].
struct DataCalls {
    std::vector<std::shared_ptr<DataCall>> lasting;
};

template <>
const ValueType& ValueTypeOf<DataCalls>();

// Calls a described method of an object, or of the first of a scene object's components that has one of this name.
Value CallByName(Tracked& target, std::string_view method, std::span<const Value> arguments);
