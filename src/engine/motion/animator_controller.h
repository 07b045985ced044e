#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/asset.h"
#include "engine/motion/clip.h"

class Animator;

// What a state does besides playing its clip. Each animator has its own, with the values that the data gives.
class StateBehaviour : public Tracked {
public:
    virtual void Enter(Animator&) {}
    virtual void Update(Animator&, float /*seconds*/) {}
    virtual void Exit(Animator&) {}

private:
    DESCRIBE(StateBehaviour, (), ())
};

// States and clips of an animator, such as data/animators/chest.json.
//
//   parameters  {"Locked": false, "Items": 0, "Speed": 1.0, "Complete": "trigger"}, with the values to begin with
//   clips       {"open": a clip, as clip.h explains}
//   states      {"Closed": {"clip": "idle", "speed": 1, "behaviours": {"TriggerReset": {"trigger": "Open"}},
//                           "next": [{"to": "Opened", "when": {"Open": true, "Items": ">1"}, "after": 1}]}}
//               The first one is where it begins. `after` is how much of the clip must have been played; without
//               "when", that is all of it. The triggers that a transition asked for are used up by it.
//   any         transitions that hold in every state. They don't lead from a state to itself unless they say "again"
class AnimatorController : public Asset {
public:
    struct Parameter {
        std::string name;
        float value;
        bool trigger;
    };
    struct Condition {
        int parameter;
        char test;  // = < > or !
        float value;
    };
    struct Transition {
        int to;
        std::vector<Condition> when;
        float after = 0;
        bool again = false;
    };
    struct Behaviour {
        const Type* type;
        std::shared_ptr<Tracked> original;
    };
    struct State {
        std::string name;
        const Clip* clip = nullptr;
        float speed = 1;
        std::vector<Behaviour> behaviours;
        std::vector<Transition> next;
    };

    std::vector<Parameter> parameters;
    std::vector<Clip> clips;
    std::vector<State> states;
    std::vector<Transition> any;

    const Clip* FindClip(std::string_view name) const;
    int FindState(std::string_view name) const;      // -1: none
    int FindParameter(std::string_view name) const;  // -1: none

private:
    DESCRIBE(AnimatorController, (Asset), ())
};
