/*
 * Collects the behavior trees of an object and hands out those meant for requests. The lent trees
 * form a stack whose last entry receives the request events. A tree counts as free while it has no
 * External, so it stays available to the next caller until one is set.
 */
#include "gameplay/characters/behaviorable_entity.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "framework/core/log.h"
#include "gameplay/movement/movement_controller.h"

REGISTER(BehaviorableEntity);

void BehaviorableEntity::Wake() {
    logic = BehaviorTree::Find(Object(), "Logic");
    for (BehaviorTree* tree : Object().GetComponents<BehaviorTree>())
        if (tree->treeName.starts_with("Routine")) pool.push_back(tree);
    movementController = GetComponent<MovementController>();
    animator = Object().GetComponentInChildren<Animator>(true);
    if (logic) logic->Variables().Set("Self", &Object());
}

BehaviorTree* BehaviorableEntity::LogicBehavior() const {
    return logic;
}

BehaviorTree* BehaviorableEntity::ActiveRequestBehaviour() {
    return lent.empty() ? GetFreeTreeForRequest() : lent.back().Get();
}

BehaviorTree* BehaviorableEntity::GetFreeTreeForRequest() {
    // A null entry is a tree that no longer exists.
    const auto free = std::find_if(pool.begin(), pool.end(), [](const Ref<BehaviorTree>& tree) { return tree && !tree->External(); });
    if (free == pool.end()) {
        Log::Error(this, "No avaliable free tree");
        return nullptr;
    }
    // One that was lent to be looked at, and got nothing to run, is still on the stack.
    if (std::find(lent.begin(), lent.end(), *free) == lent.end()) lent.push_back(*free);
    return *free;
}

void BehaviorableEntity::FreeBehaviourTree() {
    if (!lent.empty()) FreeBehaviourTree(lent.back());
}

void BehaviorableEntity::FreeBehaviourTree(BehaviorTree* tree) {
    if (tree) tree->SetExternal(nullptr);
    // Requests may end in any order: with A, B and C lent, giving back B leaves C on top.
    std::erase(lent, Ref<BehaviorTree>(tree));
}

void BehaviorableEntity::ResetBehaviours() {
    lent.clear();
    // Goes through the whole pool, not just the lent trees, so afterwards each of them is free.
    // The "Logic" tree keeps running.
    for (const Ref<BehaviorTree>& tree : pool) {
        tree->Stop();
        tree->SetExternal(nullptr);
    }
}

void BehaviorableEntity::SendRequestEvent(std::string_view id) {
    // With nothing lent, this lends a tree first; if none is free the event is dropped.
    if (BehaviorTree* active = ActiveRequestBehaviour()) active->SendEvent(id);
}

void BehaviorableEntity::SendBehaviorEvent(std::string_view id) {
    Log::Info(this, id);
    SendRequestEvent(id);
    if (logic) logic->SendEvent(id);
}

void BehaviorableEntity::SetBehaviorsTreeState(bool isEnabled) {
    if (logic) logic->SetEnabled(isEnabled);
    for (const Ref<BehaviorTree>& tree : pool) tree->SetEnabled(isEnabled);
}

SceneObject* BehaviorableEntity::GetView() const {
    return animator ? &animator->Object() : nullptr;
}
