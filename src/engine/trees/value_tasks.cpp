// The tasks that wait, count, and call what the game's classes describe.

#include <algorithm>

#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/data_call.h"
#include "engine/core/find_component.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"

namespace {

// {"Wait": 1.5}, {"Wait": "$MinCd"}, or a random time: {"Wait": [1, 2.5]}.
class Wait : public TreeTask {
public:
    TreeValue<float> seconds, upTo;  // game time

protected:
    void OnStart() override {
        end = Clock::Now() + (upTo.IsBound() || upTo.Get() > 0 ? Random::Range(seconds.Get(), upTo.Get()) : seconds.Get());
        SleepUntil(end);
    }
    TaskStatus OnUpdate() override { return Clock::Now() >= end ? TaskStatus::Success : TaskStatus::Running; }

private:
    double end = 0;

    DESCRIBE(Wait, (TreeTask), (seconds, upTo))
};

enum class Comparison { Equal, Different, Less, AtMost, More, AtLeast };
DESCRIBE_ENUM(Comparison, Equal, Different, Less, AtMost, More, AtLeast)

bool IsNone(const Value& value) { return !value || (value.Type()->kind == ValueType::Kind::Reference && !value.Type()->Object(value.Data())); }

bool AreEqual(const Value& left, const Value& right) {
    if (IsNone(left) || IsNone(right)) return IsNone(left) && IsNone(right);
    // "$state == Finished": a text names a value of the other's enumeration.
    if (left.Type()->kind == ValueType::Kind::Enumeration && right.Type()->kind == ValueType::Kind::Text) {
        Value named(*left.Type());
        right.ConvertTo(*left.Type(), named.Data());
        return left == named;
    }
    return left == right;
}

// Success if it is so: "$RequestCount > 0".
class Compare : public TreeTask {
public:
    TreeValue<Value> left, right;
    Comparison is = Comparison::Equal;

protected:
    TaskStatus OnUpdate() override { return Holds() ? TaskStatus::Success : TaskStatus::Failure; }

private:
    bool Holds() const {
        if (is == Comparison::Equal) return AreEqual(left.Get(), right.Get());
        if (is == Comparison::Different) return !AreEqual(left.Get(), right.Get());
        const double a = left.Get().To<double>(), b = right.Get().To<double>();
        switch (is) {
            case Comparison::Less: return a < b;
            case Comparison::AtMost: return a <= b;
            case Comparison::More: return a > b;
            default: return a >= b;
        }
    }

    DESCRIBE(Compare, (TreeTask), (left, is, right))
};

// "$Taxi = true"
class SetVar : public TreeTask {
public:
    Ref<TreeVariable> variable;
    TreeValue<Value> value;

protected:
    TaskStatus OnUpdate() override {
        variable->Set(value.Get());
        return TaskStatus::Success;
    }

    DESCRIBE(SetVar, (TreeTask), (variable, value))
};

// "$RequestCount -= 1"
class AddInt : public TreeTask {
public:
    Ref<TreeVariable> variable;
    TreeValue<int> amount = 1;

protected:
    TaskStatus OnUpdate() override {
        variable->Set(variable->Get<int>() + amount.Get());
        return TaskStatus::Success;
    }

    DESCRIBE(AddInt, (TreeTask), (variable, amount))
};

// "$ReceptionObject.RemoveFromQueue($Self)". Only what a class describes can be called. A result of true or false is the
// task's own, unless a variable takes it: "$seat = GetSeat($Self)".
class Call : public TreeTask {
public:
    TreeValue<Ref<Tracked>> object;  // the tree's own, unless given
    std::string component;           // or the first of that class in the scene: "GameUIController.StartLevelAnimation()"
    std::string method;
    std::vector<TreeValue<Value>> arguments;
    Ref<TreeVariable> result;

protected:
    TaskStatus OnUpdate() override {
        Tracked* const target = Target();
        if (!target) return TaskStatus::Failure;
        std::vector<Value> values;
        for (const TreeValue<Value>& argument : arguments) values.push_back(argument.Get());
        const Value answer = CallByName(*target, method, values);
        if (result) result->Set(answer);
        else if (const bool* fine = answer.As<bool>(); fine && !*fine) return TaskStatus::Failure;
        return TaskStatus::Success;
    }

private:
    Tracked* Target() {
        if (!component.empty()) {
            if (!found) found = FindComponentInScene(*::Type::Find(component));
            return found;
        }
        return object.IsBound() || object.Get() ? object.Get().Get() : &Object();
    }

    Ref<Component> found;  // some call it in each frame

    DESCRIBE(Call, (TreeTask), (method, arguments, result, object, component))
};

// {"SetActive": false} for the tree's own object, {"SetActive": [true, "$SleepFx"]} for another.
class SetActive : public TreeTask {
public:
    TreeValue<bool> active = true;
    TreeValue<Ref<SceneObject>> object;

protected:
    TaskStatus OnUpdate() override {
        SceneObject* const target = ObjectOf(object);
        if (!target) return TaskStatus::Failure;
        target->SetActive(active.Get());
        return TaskStatus::Success;
    }

    DESCRIBE(SetActive, (TreeTask), (active, object))
};

// To the own tree, or to those of an object: all, or the one of that name.
class SendEvent : public TreeTask {
public:
    TreeValue<std::string> eventName;
    std::vector<TreeValue<Value>> arguments;
    TreeValue<Ref<SceneObject>> object;
    std::string treeName;

protected:
    TaskStatus OnUpdate() override {
        TreeArguments values;
        for (const TreeValue<Value>& argument : arguments) values.push_back(argument.Get());
        SceneObject* const target = ObjectOf(object);
        if (!target) return TaskStatus::Failure;
        if (!object.IsBound() && !object.Get() && treeName.empty()) {
            Tree().Send(eventName.Get(), values);
            return TaskStatus::Success;
        }
        for (BehaviorTree* tree : target->GetComponents<BehaviorTree>())
            if (treeName.empty() || tree->treeName == treeName) tree->Send(eventName.Get(), values);
        return TaskStatus::Success;
    }

    DESCRIBE(SendEvent, (TreeTask), (eventName, arguments, object, treeName))
};

REGISTER(Wait);
REGISTER(Compare);
REGISTER(SetVar);
REGISTER(AddInt);
REGISTER(Call);
REGISTER(SetActive);
REGISTER(SendEvent);

}  // namespace
