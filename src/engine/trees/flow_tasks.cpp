// The tasks that decide which others run, and when.

#include "engine/trees/register.h"
#include "engine/trees/tree_body.h"

namespace {

TaskStatus Opposite(TaskStatus end) { return end == TaskStatus::Success ? TaskStatus::Failure : TaskStatus::Success; }

// One after another, until one ends with the status that decides.
class InTurn : public TreeBranch {
protected:
    explicit InTurn(TaskStatus deciding) : TreeBranch(0), deciding(deciding) {}

    void OnStart() override { Next(0); }
    void OnChildEnded(TreeTask&, TaskStatus status) override {
        if (status == deciding) End(status);
        else Next(current + 1);
    }

private:
    void Next(std::size_t i) {
        current = i;
        if (i < children.size()) StartChild(i);
        else End(Opposite(deciding));
    }
    const TaskStatus deciding;
    std::size_t current = 0;

    DESCRIBE(InTurn, (TreeBranch), ())
};

// Until one fails.
class Sequence : public InTurn {
public:
    Sequence() : InTurn(TaskStatus::Failure) {}

    DESCRIBE(Sequence, (InTurn), ())
};

// Until one succeeds.
class Selector : public InTurn {
public:
    Selector() : InTurn(TaskStatus::Success) {}

    DESCRIBE(Selector, (InTurn), ())
};

// All at once. Those that stand first have their turn first, and the end of this task cuts off the others.
class Together : public TreeBranch {
public:
    Together() : TreeBranch(0) {}

protected:
    void OnStart() override {
        left = children.size();
        if (children.empty()) End(TaskStatus::Success);
        for (std::size_t i = 0; i < children.size() && IsRunning(); i++) StartChild(i);
    }
    std::size_t left = 0;

    DESCRIBE(Together, (TreeBranch), ())
};

// The first child to end decides.
class Race : public Together {
protected:
    void OnChildEnded(TreeTask&, TaskStatus status) override { End(status); }

    DESCRIBE(Race, (Together), ())
};

// Succeeds with the last child, and fails with the first that does.
class Parallel : public Together {
protected:
    void OnChildEnded(TreeTask&, TaskStatus status) override {
        if (--left == 0 || status == TaskStatus::Failure) End(status);
    }

    DESCRIBE(Parallel, (Together), ())
};

// Whatever the child's end. Without a number of times, for ever.
class Repeat : public TreeBranch {
public:
    Repeat() : TreeBranch(1) {}
    TreeValue<int> times;

protected:
    void OnStart() override {
        done = 0;
        if (IsOver()) End(TaskStatus::Success);
        else StartChild(0);
    }
    void OnChildEnded(TreeTask& child, TaskStatus) override {
        done++;
        if (IsOver()) End(TaskStatus::Success);
        else StartAgain(child);
    }

private:
    bool IsOver() const { return (times.IsBound() || times.Get() > 0) && done >= times.Get(); }
    int done = 0;

    DESCRIBE(Repeat, (TreeBranch), (times))
};

// As long as the first child, the condition, succeeds, the second runs again, whatever its end.
class While : public TreeBranch {
public:
    While() : TreeBranch(2) {}

protected:
    void OnStart() override { StartChild(0); }
    void OnChildEnded(TreeTask& child, TaskStatus status) override {
        if (&child == children[1]) StartAgain(*children[0]);
        else if (status == TaskStatus::Success) StartChild(1);
        else End(TaskStatus::Success);
    }

    DESCRIBE(While, (TreeBranch), ())
};

// Those that have one child start with it, and end in their own way.
class Wrapper : public TreeBranch {
protected:
    Wrapper() : TreeBranch(1) {}
    void OnStart() override { StartChild(0); }

    DESCRIBE(Wrapper, (TreeBranch), ())
};

// Asks its child each frame, until it succeeds.
class WaitUntil : public Wrapper {
protected:
    void OnChildEnded(TreeTask& child, TaskStatus status) override {
        if (status == TaskStatus::Success) End(status);
        else StartAgain(child);
    }

    DESCRIBE(WaitUntil, (Wrapper), ())
};

class Invert : public Wrapper {
protected:
    void OnChildEnded(TreeTask&, TaskStatus status) override { End(Opposite(status)); }

    DESCRIBE(Invert, (Wrapper), ())
};

class Succeed : public Wrapper {
protected:
    void OnChildEnded(TreeTask&, TaskStatus) override { End(TaskStatus::Success); }

    DESCRIBE(Succeed, (Wrapper), ())
};

class Fail : public Wrapper {
protected:
    void OnChildEnded(TreeTask&, TaskStatus) override { End(TaskStatus::Failure); }

    DESCRIBE(Fail, (Wrapper), ())
};

REGISTER(InTurn);
REGISTER(Sequence);
REGISTER(Selector);
REGISTER(Together);
REGISTER(Race);
REGISTER(Parallel);
REGISTER(Repeat);
REGISTER(While);
REGISTER(Wrapper);
REGISTER(WaitUntil);
REGISTER(Invert);
REGISTER(Succeed);
REGISTER(Fail);

}  // namespace
