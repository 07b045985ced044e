// What the states of any animator can do besides playing their clips.

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/animator.h"
#include "engine/motion/animator_controller.h"

namespace {

// A trigger that was set too early doesn't lead here a second time.
class TriggerReset : public StateBehaviour {
public:
    std::string trigger;

    void Enter(Animator& animator) override { animator.ResetTrigger(trigger); }

    DESCRIBE(TriggerReset, (StateBehaviour), (trigger))
};

// Switches the animated object off. One from a pool goes back to it that way.
class ObjectSelfDisable : public StateBehaviour {
public:
    bool disableOnStateExit = false;  // instead of at once

    void Enter(Animator& animator) override {
        if (!disableOnStateExit) animator.Object().SetActive(false);
    }
    void Exit(Animator& animator) override {
        if (disableOnStateExit) animator.Object().SetActive(false);
    }

    DESCRIBE(ObjectSelfDisable, (StateBehaviour), (disableOnStateExit))
};

REGISTER(TriggerReset);
REGISTER(ObjectSelfDisable);

}  // namespace
