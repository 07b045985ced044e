#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "engine/trees/tree_task.h"
#include "engine/trees/tree_variable.h"

class TreeAsset;
class TreeBody;

// What came with an event, in order.
using TreeArguments = std::vector<Value>;

// Runs a tree of tasks, which is data, on its object. An object may carry several, told apart by their names.
class BehaviorTree : public Component {
public:
    std::string treeName;           // "Logic", "Movement", "Routine 1"
    bool startWhenEnabled = true;   // false: it runs only when told to
    bool restoreVariables = true;   // a restart gives them the values of the first start, except what was written since the tree stopped
    std::shared_ptr<Json> values;   // variables of this tree alone, written as in a tree's file: {"HomePoint": {"SceneObject": "../home"}}

    Callbacks<BehaviorTree*> started;  // right before its first task starts
    Callbacks<BehaviorTree*> ended;    // completed, stopped or destroyed; not if it never got to its first task

    BehaviorTree();
    ~BehaviorTree() override;

    // The first of that name on the object, or none.
    static BehaviorTree* Find(const SceneObject& object, std::string_view treeName);

    // The first task starts on the next frame. Nothing happens while the tree runs, has no tasks, or is on an inactive object.
    // A paused tree goes on.
    void Run();
    // Ends all running tasks, inside the call.
    void Stop();
    // The tasks stay as they are until Run or Stop.
    void Pause();
    void Restart();
    bool IsRunning() const { return state != State::Idle; }  // or about to, or paused
    TaskStatus Status() const { return IsRunning() ? TaskStatus::Running : status; }  // or how it ended last

    // What it runs. Tasks and variables are made at once; a variable that is there already stays the same one.
    // Without an asset, the tree has neither. A tree that runs begins anew with the new asset.
    void SetExternal(TreeAsset* asset);
    TreeAsset* External() const;

    TreeVariables& Variables();

    // Handlers run inside the call. What is sent between Run and the first task also reaches those that the first tasks add.
    template <class... Args>
    void SendEvent(std::string_view name, Args&&... arguments) { Send(name, TreeArguments{Value(std::forward<Args>(arguments))...}); }
    void Send(std::string_view event, const TreeArguments& arguments);
    // The handler takes the arguments or nothing: tree.AddHandler("expired", Bind<&MarriedCoupleGuest::OnExpired>(this)).
    // Those of a task go with the task.
    void AddHandler(std::string_view event, Action<const TreeArguments&> handler);
    void RemoveHandler(std::string_view event, const Action<const TreeArguments&>& handler);

    // All tasks of a class in tree order, also while the tree is idle; or only the running ones.
    template <class T>
    std::vector<T*> FindTasks() { return Collect<T>(false); }
    template <class T>
    std::vector<T*> FindRunningTasks() { return Collect<T>(true); }

    // Tells the running tasks that something came into the object's reach.
    void TriggerEntered(SceneObject& visitor);

    // What it is doing, one line for each running task, deeper ones further in.
    std::string Describe() const;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    friend class TreeBuilder;

    enum class State { Idle, Starting, Running, Paused };

    struct Handler {
        std::string event;
        Action<const TreeArguments&> action;
        unsigned number;
    };
    struct EarlyEvent {
        std::string name;
        TreeArguments arguments;
        unsigned heardBelow;  // handlers with a lower number were there when it was sent
    };
    struct FirstValue {
        Ref<TreeVariable> variable;
        Value value;
        unsigned writesAtEnd;  // how often it had been written when the tree ended
    };

    template <class T>
    std::vector<T*> Collect(bool onlyRunning) {
        std::vector<T*> found;
        for (TreeTask* task : Tasks())
            if (T* one = dynamic_cast<T*>(task); one && (!onlyRunning || one->IsRunning())) found.push_back(one);
        return found;
    }
    std::vector<TreeTask*> Tasks();

    static void TickAll();
    void Tick();
    void Begin();
    void End(TaskStatus result);
    void Build();
    void RestoreVariables();
    void CallHandlers(std::string_view event, const TreeArguments& arguments, unsigned from);

    Ref<TreeAsset> external;
    std::unique_ptr<TreeBody> body;
    TreeVariables variables;
    std::vector<FirstValue> firstValues;
    std::vector<Handler> handlers;
    std::vector<EarlyEvent> early;
    State state = State::Idle;
    TaskStatus status = TaskStatus::Success;
    std::uint64_t frameOfRun = 0;
    unsigned handlerCount = 0;

    static const bool registered;

    DESCRIBE(BehaviorTree, (Component), (treeName, startWhenEnabled, restoreVariables, values, started, ended, external, Run, Stop, Pause, Restart))
};
