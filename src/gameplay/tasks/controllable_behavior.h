/*
 * A task that hands its turn to another tree: it stays running until that tree reports its end,
 * and then returns that tree's status.
 */
#pragma once

#include "engine/trees/behavior_tree.h"

// Runs another tree to its end, as one task.
class ControllableBehavior : public TreeTask {
public:
    Ref<BehaviorTree> behavior;

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

    bool IsComplete() const { return behaviorComplete; }

private:
    void OnChildEnded() { behaviorComplete = true; }

    bool behaviorStarted = false, behaviorComplete = false;

    DESCRIBE(ControllableBehavior, (TreeTask), (behavior))
};
