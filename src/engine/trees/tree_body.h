#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/trees/tree_task.h"

// The tasks of one tree, and which of them run. A frame costs what the waiting tasks cost: a task made of others isn't
// updated itself, it hears from its children when they end.
class TreeBody {
public:
    std::vector<std::unique_ptr<TreeTask>> tasks;  // in tree order
    TreeTask* root = nullptr;

    void Start();
    // Updates the running tasks in tree order. What one of them does may end others, or start some that then have had their turn.
    void Tick();
    // Ends all running tasks, inner ones first.
    void Abort();
    // How the root ended.
    std::optional<TaskStatus> TakeResult() { return std::exchange(result, std::nullopt); }

    std::string Describe() const;

    // No reference leads to the tasks any more. They stay in memory as long as one of them may still be in the middle of something.
    static void Discard(std::unique_ptr<TreeBody> body);
    static void DeleteDiscarded();

private:
    friend class TreeBranch;

    void Start(TreeTask& task);
    void Update(TreeTask& task);
    void End(TreeTask& task, TaskStatus status);
    void Abort(TreeTask& task);
    void Add(TreeTask& task);
    void Remove(TreeTask& task);
    template <class Call>
    static bool Guard(const TreeTask& task, Call call);
    static bool ComesBefore(int index, const TreeTask* task);

    std::vector<TreeTask*> waiting;  // those that are updated each frame, in tree order
    std::optional<TaskStatus> result;
    double wakesAt = 0;              // the first of them
    unsigned tick = 0, changes = 0;
};

// A task made of others.
class TreeBranch : public TreeTask {
public:
    // How many children data must give it; 0: a list of any length.
    explicit TreeBranch(std::size_t childCount) : childCount(childCount) { branch = this; }

    const std::size_t childCount;

protected:
    virtual void OnChildEnded(TreeTask& child, TaskStatus status) = 0;

    // The child may have ended by the time this returns, and this task with it.
    void StartChild(std::size_t i) { body->Start(*children[i]); }
    // Starts it once more: at once, or on the next frame if it took no time, so that a loop never stops the game.
    void StartAgain(TreeTask& child);
    // Cuts off the children that still run.
    void End(TaskStatus status) { body->End(*this, status); }

    TaskStatus OnUpdate() override;

    std::vector<TreeTask*> children;

private:
    friend class TreeBody;
    friend class TreeBuilder;

    TreeBody* body = nullptr;
    TreeTask* again = nullptr;  // to be started on the next frame

    DESCRIBE(TreeBranch, (TreeTask), ())
};
