/*
 * Runs the states of a controller. Advance enters the first state if there is none, moves its clip
 * on, updates its behaviours and then looks for a transition. Behaviours may call Play from within
 * these steps, so `entered` is compared afterwards to notice that the state was entered anew.
 * Parameters are read from the controller until the first Set copies them all.
 */
#include "engine/motion/animator.h"

#include <algorithm>
#include <limits>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/animator_controller.h"

REGISTER(Animator);

namespace {
bool Holds(const AnimatorController::Condition& condition, float value) {
    switch (condition.test) {
        case '<': return value < condition.value;
        case '>': return value > condition.value;
        case '!': return value != condition.value;
        default:  return value == condition.value;
    }
}
}  // namespace

float Animator::Get(std::string_view name) const {
    const int index = controller ? controller->FindParameter(name) : -1;
    if (index < 0) return 0;
    return parameters.empty() ? controller->parameters[index].value : parameters[index];
}

void Animator::Set(std::string_view name, float value) {
    const int index = controller ? controller->FindParameter(name) : -1;
    if (index < 0) return;
    if (parameters.empty())
        for (const AnimatorController::Parameter& parameter : controller->parameters) parameters.push_back(parameter.value);
    // Only a real change can make a waiting transition hold, so only then are they all tested
    // again.
    if (std::exchange(parameters[index], value) != value) quietUntil = 0;
}

void Animator::Play(const std::string& name) {
    const int wanted = controller && IsActiveAndEnabled() ? controller->FindState(name) : -1;
    if (wanted >= 0) Enter(wanted);
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return state < 0 ? none : controller->states[state].name;
}

void Animator::SkipToEnd() { run.JumpTo(run.Length()); }

float Animator::ClipLength(std::string_view name) const {
    const Clip* clip = controller ? controller->FindClip(name) : nullptr;
    return clip ? clip->length : 0;
}

void Animator::Disabled() {
    Animated::Disabled();
    // Before the parameters go, so that the behaviours' Exit can still read them.
    Leave();
    parameters.clear();
}

void Animator::Enter(int newState) {
    // Counted before Leave, so that an Enter called from an Exit there is noticed.
    const std::uint32_t mine = ++entered;
    Leave();
    if (mine != entered) return;  // what it left has led elsewhere
    state = newState;
    quietUntil = 0;
    const AnimatorController::State& now = controller->states[state];
    run.Start(now.clip, Object());
    behaviours.resize(controller->states.size());
    if (behaviours[state].empty())
        for (const AnimatorController::Behaviour& behaviour : now.behaviours) {
            // Each animator has copies of its own, made once and kept, so what a behaviour stores
            // lasts until the state is entered again.
            Tracked& copy = *behaviours[state].emplace_back(behaviour.type->create());
            for (const Field& field : behaviour.type->fields)
                field.type().Assign(field.Address(behaviour.type->self(&copy)), field.Address(behaviour.type->self(behaviour.original.get())));
        }
    for (const auto& behaviour : behaviours[state]) {
        static_cast<StateBehaviour&>(*behaviour).Enter(*this);
        if (mine != entered) return;
    }
}

void Animator::Leave() {
    if (state < 0) return;
    // The state is cleared first, so that a Play from within Exit doesn't leave the same state
    // twice.
    const int left = std::exchange(state, -1);
    for (const auto& behaviour : behaviours[left]) static_cast<StateBehaviour&>(*behaviour).Exit(*this);
}

void Animator::Advance(float seconds) {
    if (!controller || controller->states.empty()) return;
    if (state < 0) Enter(0);
    const std::uint32_t mine = entered;
    // The state's speed changes only its clip; behaviours get the plain seconds.
    run.Advance(seconds * controller->states[state].speed);
    // An Update may enter a state, even the same one, which the count shows, or disable the
    // animator, which puts the state below 0.
    for (std::size_t i = 0; mine == entered && state >= 0 && i < behaviours[state].size(); i++)
        static_cast<StateBehaviour&>(*behaviours[state][i]).Update(*this, seconds);
    if (mine == entered && state >= 0) TakeTransition();
}

void Animator::TakeTransition() {
    if (run.Time() < quietUntil) return;
    const AnimatorController::State& now = controller->states[state];
    const auto fits = [&](const AnimatorController::Transition& transition) {
        // `after` is in lengths of the clip: 0.5 of 2 seconds begins at 1. Tested at 0.4, it sets
        // quietUntil to 1, and until then TakeTransition returns at once.
        const double begin = transition.after * run.Length();
        if (run.Time() < begin) quietUntil = std::min(quietUntil, begin);
        return run.Time() >= begin &&
               std::all_of(transition.when.begin(), transition.when.end(), [&](const AnimatorController::Condition& condition) {
                   return Holds(condition, parameters.empty() ? controller->parameters[condition.parameter].value : parameters[condition.parameter]);
               });
    };
    // Transitions whose time has come but whose conditions fail add no moment, as only a changed
    // parameter can help them, and Set then resets this to 0.
    quietUntil = std::numeric_limits<double>::infinity();
    const AnimatorController::Transition* taken = nullptr;
    // These go before the state's own, and the first that fits wins. One into the current state
    // needs `again`.
    for (const AnimatorController::Transition& transition : controller->any)
        if (!taken && (transition.to != state || transition.again) && fits(transition)) taken = &transition;
    for (const AnimatorController::Transition& transition : now.next)
        if (!taken && fits(transition)) taken = &transition;
    if (!taken) return;
    // Triggers are used up before Enter, so that they don't lead on from the new state as well.
    // Without own parameters none has been set.
    for (const AnimatorController::Condition& condition : taken->when)
        if (controller->parameters[condition.parameter].trigger && !parameters.empty()) parameters[condition.parameter] = 0;
    Enter(taken->to);
}
