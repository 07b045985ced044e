/*
 * Reads the calls that data binds, and runs them by method name. MakeCallsType tells the value
 * system how a list of them is read, written, copied and searched for references. A DataCall that
 * runs goes through CallByName, which asks Callee who answers and then invokes the method or
 * throws DataError.
 */
#include "engine/core/data_call.h"

#include <nlohmann/json.hpp>

#include "engine/core/callee.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"

namespace {

void ReadCall(DataCall& call, const Json& json, Reading& reading) {
    value_types::RequireObject(json, reading);
    for (const auto& [name, member] : json.items()) {
        const Reading::Step step(reading, name);
        if (name == "object") {
            // The check compares against call.method and call.arguments as they stand when the
            // target is handed over, so both must have been read by then.
            value_types::ReadReference(member, reading, ValueTypeOf<Ref<Tracked>>(), [&call](Tracked* target) {
                call.target = target;
                return Callee::Find(*target, call.method).Takes(call.arguments.size());
            });
        } else if (name == "method") {
            value_types::ReadText(call.method, member, reading);
        } else if (name == "arguments") {
            for (const Json& argument : value_types::RequireList(member, reading)) call.arguments.push_back(value_types::ReadPlainValue(argument, reading));
        } else {
            reading.Fail("a call has \"object\", \"method\" and \"arguments\"");
        }
    }
}

void MakeCallsType(ValueType& type) {
    value_types::MakeWhole<DataCalls>(type);
    type.name = "calls";
    type.read = [](const ValueType&, void* value, const Json& json, Reading& reading) {
        value_types::RequireList(json, reading);
        for (std::size_t i = 0; i < json.size(); i++) {
            const Reading::Step step(reading, "[" + std::to_string(i) + "]");
            // The list may have moved by the time its object is found, but never its entry.
            ReadCall(*static_cast<DataCalls*>(value)->lasting.emplace_back(std::make_shared<DataCall>()), json[i], reading);
        }
    };
    // Bound calls are not written out: the list is empty whatever the value holds.
    type.write = [](const ValueType&, const void*, Json& json) { json = Json::array(); };
    // Each entry is copied into a DataCall of its own. Sharing the pointers would let
    // visitReferences on a copy redirect the original's targets too.
    type.assign = [](void* value, const void* from) {
        auto& lasting = static_cast<DataCalls*>(value)->lasting;
        lasting.clear();
        for (const auto& call : static_cast<const DataCalls*>(from)->lasting) lasting.push_back(std::make_shared<DataCall>(*call));
    };
    type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
        for (const auto& call : static_cast<DataCalls*>(value)->lasting) {
            // The visitor may replace the id, so it works on a local one that is then put back as
            // the target. Arguments can hold references as well and are visited after it.
            ObjectId id = call->target.Id();
            visit(id);
            call->target = Ref<Tracked>::FromId(id);
            for (Value& argument : call->arguments) argument.Type()->VisitReferences(argument.Data(), visit);
        }
    };
}

}  // namespace

template <>
const ValueType& ValueTypeOf<DataCalls>() {
    // Built at the first call and shared from then on.
    static const ValueType& type = value_types::Build(MakeCallsType);
    return type;
}

Value DataCall::operator()() const {
    // A target that is unset or gone makes the call do nothing and give an empty Value, without an
    // error.
    return target ? CallByName(*target, method, arguments) : Value();
}

Value CallByName(Tracked& target, std::string_view method, std::span<const Value> arguments) {
    const Callee callee = Callee::Find(target, method);
    // The callee may be one of the target's components, so the method is invoked on callee.object,
    // not on target.
    if (callee.method) return callee.method->Invoke(callee.type->self(callee.object), arguments);
    const auto* object = dynamic_cast<SceneObject*>(&target);
    // A scene object is named by its path. A component has its type set even when the method is
    // missing, so the type's name is used; anything else has neither.
    throw DataError((object ? object->Path() + " has no component with a method " : callee.type ? callee.type->name + " has no method " : "nothing answers to ") +
                    std::string(method) + " that data may call");
}
