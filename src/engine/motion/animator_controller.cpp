/*
 * Turns the JSON of a file into an AnimatorController and looks up its clips, states and
 * parameters by name. A loader registered at program start makes a ControllerReader for the file
 * and calls Read once. Read works in a fixed order, parameters, clips, state names, state bodies,
 * then the transitions under "any", because the later parts refer to the earlier ones by index or
 * pointer. The reader's shared state is the controller under construction and a Reading that is
 * told, through scoped steps, where in the data it stands. Checks end in Fail, and the lines
 * behind them count on it not returning.
 */
#include "engine/motion/animator_controller.h"

#include <algorithm>
#include <cstring>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/core/register.h"

REGISTER(StateBehaviour);
REGISTER(AnimatorController);

namespace {

// The first entry of that name wins. The -1 goes through FindState and FindParameter to their
// callers as it is, while FindClip turns it into a null pointer.
template <class List>
int IndexOf(const List& list, std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.name == name; });
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

class ControllerReader {
public:
    explicit ControllerReader(const std::string& file) : reading(file) {}

    std::unique_ptr<Asset> Read(const Json& json) {
        for (const auto& [member, value] : json.items())
            if (member != "parameters" && member != "clips" && member != "states" && member != "any")
                reading.Fail("\"" + member + "\": a controller has \"parameters\", \"clips\", \"states\" and \"any\"");
        Each(json, "parameters", [&](const std::string& name, const Json& value) { ReadParameter(name, value); });
        // All clips must be in before the first state is read: states keep pointers into this
        // vector, and a later emplace_back could move its elements.
        Each(json, "clips", [&](const std::string& name, const Json& value) {
            Clip& clip = controller->clips.emplace_back();
            clip.name = name;
            clip.Read(value, reading);
        });
        // Names go in first, so that a transition can lead to a state that stands further down.
        // The vector also has its final size before ReadState receives references into it.
        Each(json, "states", [&](const std::string& name, const Json&) { controller->states.emplace_back().name = name; });
        std::size_t next = 0;
        // Both passes walk the same JSON object in the same order, so the value met at position
        // `next` belongs to the state added at that position.
        Each(json, "states", [&](const std::string&, const Json& value) { ReadState(controller->states[next++], value); });
        if (json.contains("any")) controller->any = ReadTransitions(json["any"]);
        // The controller leaves the reader here, so a reader is good for one Read.
        return std::move(controller);
    }

private:
    template <class Call>
    void Each(const Json& json, const char* member, Call call) {
        // A missing member is no error; its list just stays empty.
        if (!json.contains(member)) return;
        const Reading::Step step(reading, member);
        for (const auto& [name, value] : value_types::RequireObject(json[member], reading).items()) {
            const Reading::Step inner(reading, name);
            call(name, value);
        }
    }

    void ReadParameter(const std::string& name, const Json& value) {
        const bool trigger = value == "trigger";
        if (!trigger && !value.is_boolean() && !value.is_number()) reading.Fail("expected true, false, a number or \"trigger\"");
        // Values are floats throughout: false becomes 0, true becomes 1, and a trigger begins at
        // 0, that is, not set.
        controller->parameters.push_back({name, trigger ? 0 : Number(value), trigger});
    }

    static float Number(const Json& value) { return value.is_boolean() ? static_cast<float>(value.get<bool>()) : value.get<float>(); }

    void ReadState(AnimatorController::State& state, const Json& json) {
        for (const auto& [member, value] : value_types::RequireObject(json, reading).items()) {
            const Reading::Step step(reading, member);
            if (member == "clip") {
                state.clip = controller->FindClip(value.get<std::string>());
                if (!state.clip) reading.Fail("there is no clip " + value.dump());
            } else if (member == "speed") {
                state.speed = static_cast<float>(value_types::ReadReal(value, reading));
            } else if (member == "behaviours") {
                for (const auto& [name, fields] : value_types::RequireObject(value, reading).items()) ReadBehaviour(state, name, fields);
            } else if (member == "next") {
                state.next = ReadTransitions(value);
            } else {
                reading.Fail("a state has \"clip\", \"speed\", \"behaviours\" and \"next\"");
            }
        }
    }

    void ReadBehaviour(AnimatorController::State& state, const std::string& name, const Json& fields) {
        const Reading::Step step(reading, name);
        const Type* type = Type::Find(name.substr(0, name.find(' ')));  // "TriggerReset 2" is a second one of its kind
        if (!type || !type->Is(TypeOf<StateBehaviour>())) reading.Fail("there is no such behaviour");
        // The instance is filled in place through the reference, which holds because nothing is
        // added to the list in between.
        AnimatorController::Behaviour& behaviour = state.behaviours.emplace_back(AnimatorController::Behaviour{type, type->create()});
        ReadFields(*type, type->self(behaviour.original.get()), fields, reading);
    }

    std::vector<AnimatorController::Transition> ReadTransitions(const Json& json) {
        std::vector<AnimatorController::Transition> transitions;
        for (const Json& entry : value_types::RequireList(json, reading)) {
            // The size is taken before the entry is added, so it is the entry's own index: "[0]"
            // for the first.
            const Reading::Step step(reading, "[" + std::to_string(transitions.size()) + "]");
            AnimatorController::Transition& transition = transitions.emplace_back();
            const std::string to = entry.value("to", "");
            transition.to = controller->FindState(to);
            if (transition.to < 0) reading.Fail("there is no state \"" + to + "\"");
            if (entry.contains("when"))
                for (const auto& [name, value] : entry["when"].items()) transition.when.push_back(ReadCondition(name, value));
            // Must come after the conditions are read, as the default depends on them: without
            // conditions it is 1, the whole clip, and with {"Items": ">1"} it is 0, at once. A
            // given "after" overrides both.
            transition.after = entry.value("after", transition.when.empty() ? 1.0f : 0.0f);
            transition.again = entry.value("again", false);
        }
        return transitions;
    }

    // true, false, 2, "!2", ">2" or "<2".
    AnimatorController::Condition ReadCondition(const std::string& name, const Json& value) {
        const int parameter = controller->FindParameter(name);
        if (parameter < 0) reading.Fail("there is no parameter " + name);
        // Plain values ask for equality: true becomes '=' with 1.
        if (!value.is_string()) return {parameter, '=', Number(value)};
        const std::string text = value.get<std::string>();
        // An empty text has to be sorted out first, since substr(1) would throw on it and strchr
        // would match its terminating zero. ">2" gives the test '>' and the number 2; "=2" fails,
        // because equality is written as a plain value.
        const std::optional<float> number = text.empty() ? std::nullopt : NumberFrom<float>(text.substr(1));
        if (!number || !std::strchr("!<>", text[0])) reading.Fail("expected a condition such as \">2\", not " + value.dump());
        return {parameter, text[0], *number};
    }

    Reading reading;
    std::unique_ptr<AnimatorController> controller = std::make_unique<AnimatorController>();
};

// Nothing reads this constant; initialising it is what registers the loader.
[[maybe_unused]] const bool registered = Assets::AddLoader(TypeOf<AnimatorController>, [](const std::string& file) {
    return ControllerReader(file).Read(ParseJson(*Files::Read(file), file));
});

}  // namespace

// The pointer leads into `clips` and holds as long as that vector isn't changed.
const Clip* AnimatorController::FindClip(std::string_view name) const {
    const int index = IndexOf(clips, name);
    return index < 0 ? nullptr : &clips[index];
}
int AnimatorController::FindState(std::string_view name) const { return IndexOf(states, name); }
int AnimatorController::FindParameter(std::string_view name) const { return IndexOf(parameters, name); }
