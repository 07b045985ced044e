/*
 * Keeps the named values of a behaviour tree and moves task fields to and from JSON. A variable's
 * value sits in a shared state, so after Share two names write to the same place. Whether the
 * variable keeps its type is decided once, from its first value, and every later Set obeys that. A
 * field read from data ends up either bound to a variable or holding its own constant, and writing
 * it back checks in that same order.
 */
#include "engine/trees/tree_variable.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/trees/register.h"

TreeVariable::TreeVariable(std::string name, Value value) : name(std::move(name)), state(std::make_shared<State>()) {
    if (value) {
        const ValueType::Kind kind = value.Type()->kind;
        // A variable made without a value never keeps a type, whatever it is given later.
        state->keepsType = kind == ValueType::Kind::Bool || kind == ValueType::Kind::Integer || kind == ValueType::Kind::Real || kind == ValueType::Kind::Text;
    }
    state->value = std::move(value);
}

void TreeVariable::Set(Value value) {
    state->writes++;
    const auto isNumber = [](const Value& one, ValueType::Kind kind) { return one && one.Type()->kind == kind; };
    // An Integer variable that holds 3 and is given 2.5 becomes a Real instead of losing the
    // fraction; a later 4 is then converted to Real.
    const bool getsFraction = isNumber(state->value, ValueType::Kind::Integer) && isNumber(value, ValueType::Kind::Real);
    if (!state->keepsType || getsFraction || value.Type() == state->value.Type()) state->value = std::move(value);
    else value.ConvertTo(*state->value.Type(), state->value.Data());
}

TreeVariable* TreeVariables::Find(std::string_view name) const {
    const auto found = std::find_if(all.begin(), all.end(), [&](const auto& variable) { return variable->Name() == name; });
    return found == all.end() ? nullptr : found->get();
}

TreeVariable& TreeVariables::Set(std::string_view name, Value value) {
    TreeVariable* variable = Find(name);
    if (!variable) return *all.emplace_back(std::make_unique<TreeVariable>(std::string(name), std::move(value)));
    variable->Set(std::move(value));
    return *variable;
}

void TreeVariables::Share(std::string_view name, TreeVariable& other) {
    TreeVariable* variable = Find(name);
    // Its fresh state is dropped at once for the other's, whose type rule it takes over as well.
    if (!variable) variable = all.emplace_back(std::make_unique<TreeVariable>(std::string(name))).get();
    variable->ShareWith(other);
}

// "$Room" leads to a variable, everything else is a value of its own.
void ReadTreeValue(const ValueType& type, void* at, const Json& json, Reading& reading) {
    Ref<TreeVariable>& variable = static_cast<TreeValueBase*>(at)->variable;
    void* constant = type.target(at, false);
    // Cleared first, so that a field read again with a plain value is no longer bound.
    variable = nullptr;
    if (json.is_string() && json.get_ref<const std::string&>().starts_with('$')) {
        // The callback refers to the field itself, which must stay at its address until the
        // callback has run.
        value_types::ReadReference(json, reading, ValueTypeOf<Ref<TreeVariable>>(), [&variable](Tracked* found) {
            variable = dynamic_cast<TreeVariable*>(found);
            return variable != nullptr;
        });
    } else if (type.element) {
        type.element->Read(constant, json, reading);
    } else {
        *static_cast<Value*>(constant) = json.is_null() ? Value() : value_types::ReadPlainValue(json, reading);
    }
}

void WriteTreeValue(const ValueType& type, const void* at, Json& json) {
    const void* constant = type.target(const_cast<void*>(at), false);
    if (const TreeVariable* variable = static_cast<const TreeValueBase*>(at)->variable) json = "$" + variable->Name();
    else if (type.element) type.element->Write(constant, json);
    else if (const Value& value = *static_cast<const Value*>(constant)) value.Type()->Write(value.Data(), json);
}
