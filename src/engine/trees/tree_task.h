#pragma once

#include <span>
#include <string>

#include "engine/core/describe.h"
#include "engine/core/scene_object.h"
#include "engine/core/value.h"
#include "engine/trees/tree_variable.h"

class BehaviorTree;
class TreeBranch;

enum class TaskStatus { Failure = 1, Success = 2, Running = 3 };
DESCRIBE_ENUM(TaskStatus, Failure, Success, Running)

// One step of a behaviour tree, such as walking somewhere. A class of its own fills its described fields from the
// tree's data, and is registered in its .cpp with engine/trees/register.h:
//
//     class GetPathPoint : public TreeTask {
//     public:
//         std::string waypointKey;
//         TreeValue<Ref<SceneObject>> result;
//
//     protected:
//         TaskStatus OnUpdate() override;
//
//         DESCRIBE(GetPathPoint, (TreeTask), (waypointKey, result))
//     };
class TreeTask : public Tracked {
public:
    bool enabled = true;  // false in data: the tree never runs it, but it can be found

    // The tree it belongs to and the object that the tree is on, unless it was directed elsewhere.
    BehaviorTree& Tree() const;
    SceneObject& Object() const { return *object; }
    template <class T>
    T* GetComponent() const { return Object().GetComponent<T>(); }
    // From now on the task works for another tree and its object.
    void DirectTo(BehaviorTree& otherTree);

    bool IsRunning() const { return running; }
    const Type& GetType() const { return *type; }

protected:
    virtual void OnLoad() {}   // once its fields are filled, before the tree ever runs
    virtual void OnStart() {}
    virtual TaskStatus OnUpdate() { return TaskStatus::Success; }  // at once after OnStart, then once a frame while it is Running
    virtual void OnEnd() {}    // after its last update, or when it is cut off: the object and its children still exist
    virtual void OnTriggerEnter(SceneObject&) {}  // something came into the object's reach while the task runs

    // While the task is Running, it isn't updated again before this moment of game time.
    void SleepUntil(double time) { wakesAt = time; }

    // The object that a field names, or the task's own where the field is empty.
    SceneObject* ObjectOf(const TreeValue<Ref<SceneObject>>& field) const;

private:
    friend class TreeBranch;
    friend class TreeBody;
    friend class TreeBuilder;
    friend class BehaviorTree;

    Ref<BehaviorTree> tree;
    Ref<SceneObject> object;
    const Type* type = nullptr;
    TreeBranch* parent = nullptr;
    TreeBranch* branch = nullptr;  // itself, if it is made of others
    int index = 0;                 // in tree order
    bool running = false, waiting = false;  // waiting: updated each frame
    double wakesAt = 0;
    unsigned starts = 0;                    // how often it was started
    unsigned startedAt = 0, updatedAt = 0;  // the tree's ticks

    DESCRIBE(TreeTask, (), (enabled))
};
