#pragma once

#include <string_view>
#include <vector>

#include "engine/core/scene_object.h"

class Animator;
class BehaviorTree;
class MovementController;

// A moving thing that trees drive: "Logic" is its main one; those called "Routine..." are lent to its requests.
class BehaviorableEntity : public Component {
public:
    Ref<MovementController> movementController;
    Ref<Animator> animator;
    Ref<SceneObject> transformAttacher;  // bubbles and hints hang here

    BehaviorTree* LogicBehavior() const;

    // The tree that was lent last; lends one if none is.
    BehaviorTree* ActiveRequestBehaviour();
    BehaviorTree* GetFreeTreeForRequest();
    void FreeBehaviourTree();                         // gives back the one lent last
    void FreeBehaviourTree(BehaviorTree* tree);       // gives back this one, wherever it stands
    void ResetBehaviours();                           // stops all lent ones and takes them back
    bool HasLentTree() const { return !lent.empty(); }

    void SendRequestEvent(std::string_view id);   // to the tree that was lent last
    void SendBehaviorEvent(std::string_view id);  // to the "Logic" tree as well
    void SetBehaviorsTreeState(bool isEnabled);
    SceneObject* GetView() const;

protected:
    void Wake() override;

private:
    Ref<BehaviorTree> logic;
    std::vector<Ref<BehaviorTree>> pool;
    std::vector<Ref<BehaviorTree>> lent;  // the last one on top

    DESCRIBE(BehaviorableEntity, (Component), (transformAttacher, SetBehaviorsTreeState))
};
