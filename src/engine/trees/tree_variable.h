#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/value.h"

namespace value_types {
template <class T>
struct Make;
}

// A named value that the tasks of a tree and the game's code both read and write.
class TreeVariable : public Tracked {
public:
    explicit TreeVariable(std::string name, Value value = {});

    const std::string& Name() const { return name; }

    // The value as a T, converted where there is a way; a default T while it holds nothing.
    template <class T>
    T Get() const { return state->value ? state->value.To<T>() : T{}; }
    const Value& GetValue() const { return state->value; }

    // A variable that was declared with a number, a text or true or false keeps to it; any other takes what it is given.
    void Set(Value value);

    // From now on the two are one: whoever writes either changes both.
    void ShareWith(TreeVariable& other) { state = other.state; }

private:
    friend class BehaviorTree;

    struct State {
        Value value;
        bool keepsType = false;
        unsigned writes = 0;
    };

    std::string name;
    std::shared_ptr<State> state;
};

// The variables of a tree, by name: tree->Variables().Set("Room", room).
class TreeVariables {
public:
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    TreeVariable* Find(std::string_view name) const;

    // A default T where there is no such variable or it holds nothing.
    template <class T>
    T Get(std::string_view name) const {
        const TreeVariable* variable = Find(name);
        return variable ? variable->Get<T>() : T{};
    }
    // Adds the variable where there is none.
    TreeVariable& Set(std::string_view name, Value value);
    // Makes the variable one with another tree's, and adds it first where there is none.
    void Share(std::string_view name, TreeVariable& other);

    // Those of the whole game, declared in data/trees/globals.json. A tree finds them behind its own.
    static TreeVariables& Global();

private:
    friend class BehaviorTree;

    std::vector<std::unique_ptr<TreeVariable>> all;
};

struct TreeValueBase {
    Ref<TreeVariable> variable;
};

// A field of a task that holds either a value of its own or, in data "$Room", a variable of its tree.
// T may be Value, for any type.
template <class T>
class TreeValue : TreeValueBase {
public:
    TreeValue() = default;
    TreeValue(T constant) : constant(std::move(constant)) {}

    T Get() const {
        if (const TreeVariable* bound = variable) {
            if constexpr (std::is_same_v<T, Value>) return bound->GetValue();
            else return bound->template Get<T>();
        }
        return constant;
    }
    void Set(T value) {
        if (TreeVariable* bound = variable) bound->Set(std::move(value));
        else constant = std::move(value);
    }

    bool IsBound() const { return variable; }

private:
    template <class>
    friend struct value_types::Make;

    T constant{};
};
