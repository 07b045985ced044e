/*
 * Wraps a tree in a task. OnStart listens for the tree's end, the first update runs it, and later
 * ones wait until the end was reported, then pass its status on. Pattern borrows the tree from the
 * character and gives it an asset before it takes the same path.
 */
#include "gameplay/tasks/controllable_behavior.h"

#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "framework/core/log.h"
#include "gameplay/characters/behaviorable_entity.h"

REGISTER(ControllableBehavior);

void ControllableBehavior::OnStart() {
    behaviorStarted = behaviorComplete = false;
    if (behavior) behavior->ended.Add(Bind<&ControllableBehavior::OnChildEnded>(this));
}

TaskStatus ControllableBehavior::OnUpdate() {
    if (!behavior) return TaskStatus::Failure;
    // Runs the tree once per run of the task. The handler is already attached, so a tree that ends
    // within Run is noticed in this same update.
    if (!std::exchange(behaviorStarted, true)) behavior->Run();
    return behaviorComplete ? behavior->Status() : TaskStatus::Running;
}

void ControllableBehavior::OnEnd() {
    if (behavior) behavior->ended.Remove(Bind<&ControllableBehavior::OnChildEnded>(this));
}

namespace {

// Runs a tree of its own on one that the character lends.
class Pattern : public ControllableBehavior {
public:
    Ref<TreeAsset> behaviorAsset;

protected:
    void OnStart() override {
        BehaviorableEntity* character = GetComponent<BehaviorableEntity>();
        behavior = character ? character->ActiveRequestBehaviour() : nullptr;
        // The base OnStart is skipped, but OnUpdate fails on a missing tree before it reads the
        // flags.
        if (!behavior) return;
        if (behavior->IsRunning()) Log::Warning(this, Object().Name() + " : Routine action called on already running routine behavior tree. Don't do this!");
        behavior->SetExternal(behaviorAsset);
        if (behavior->Variables().Has("Self")) behavior->Variables().Set("Self", &Object());
        ControllableBehavior::OnStart();
    }

    DESCRIBE(Pattern, (ControllableBehavior), (behaviorAsset))
};

REGISTER(Pattern);

}  // namespace
