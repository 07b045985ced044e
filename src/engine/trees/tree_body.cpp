/*
 * Runs the tasks of one tree. Starting a leaf updates it at once, and it joins `waiting` if it
 * goes on; Tick then updates that list in tree order. A task that ends is aborted together with
 * its children, then reports to its parent or, as the root, sets the result. Task code may end or
 * restart tasks, itself included, so Start, Update and End compare `running` and `starts` before
 * they go on.
 */
#include "engine/trees/tree_body.h"

#include <algorithm>
#include <limits>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"

REGISTER(TreeTask);
REGISTER(TreeBranch);

namespace {

std::vector<std::unique_ptr<TreeBody>>& Discarded() {
    static std::vector<std::unique_ptr<TreeBody>> discarded;
    return discarded;
}

}  // namespace

// A task that stumbles has failed; the game goes on.
template <class Call>
bool TreeBody::Guard(const TreeTask& task, Call call) {
    try {
        call();
        // Start ends the task as failed on false; Update ignores the answer, as its status is
        // preset to Failure.
        return true;
    } catch (const std::exception& error) {
        LogError((task.object ? task.object->Path() + ": " : "") + (task.tree ? task.tree->treeName + ": " : "") + task.type->name + ": " + error.what());
        return false;
    }
}

BehaviorTree& TreeTask::Tree() const { return *tree; }

void TreeTask::DirectTo(BehaviorTree& otherTree) {
    tree = &otherTree;
    object = &otherTree.Object();
}

SceneObject* TreeTask::ObjectOf(const TreeValue<Ref<SceneObject>>& field) const {
    SceneObject* named = field.Get();
    // A field bound to a variable that holds nothing gives null; the task's own object stands in
    // only for an unbound, empty field.
    return named || field.IsBound() ? named : object.Get();
}

bool TreeBody::ComesBefore(int index, const TreeTask* task) { return index < task->index; }

void TreeBody::Start() {
    tick++;
    Start(*root);
}

void TreeBody::Tick() {
    const double now = Clock::Now();
    if (now < wakesAt) return;
    tick++;
    // Set before the loop: an Add during it puts this back to 0, which the minimum below keeps, so
    // the next Tick looks at the new task.
    wakesAt = std::numeric_limits<double>::infinity();
    for (std::size_t i = 0; i < waiting.size();) {
        TreeTask& task = *waiting[i];
        const unsigned before = changes;
        // A task that was started during this tick had its first update in Start.
        if (task.updatedAt != tick && now >= task.wakesAt) Update(task);
        wakesAt = std::min(wakesAt, task.wakesAt);
        // After a change `i` may point elsewhere, so the place is searched again by index. If 2, 5
        // and 7 wait, and 5 ends and starts 6, the search behind 5 goes on at 6.
        if (changes == before) i++;
        else i = std::upper_bound(waiting.begin(), waiting.end(), task.index, ComesBefore) - waiting.begin();
    }
}

void TreeBody::Abort() {
    if (root) Abort(*root);
    result.reset();
}

void TreeBody::Start(TreeTask& task) {
    task.startedAt = tick;
    // Not running yet, so End calls no OnEnd and just reports success.
    if (!task.enabled) return End(task, TaskStatus::Success);
    task.running = true;
    task.wakesAt = 0;
    const unsigned start = ++task.starts;
    const bool fine = Guard(task, [&] { task.OnStart(); });
    // OnStart may have ended this run, or ended it and begun another; the newer run must not be
    // touched from here.
    if (!task.running || task.starts != start) return;
    if (!fine) End(task, TaskStatus::Failure);
    else if (!task.branch) Update(task);
}

void TreeBody::Update(TreeTask& task) {
    task.updatedAt = tick;
    const unsigned start = task.starts;
    TaskStatus status = TaskStatus::Failure;
    Guard(task, [&] { status = task.OnUpdate(); });
    if (!task.running || task.starts != start) return;  // cut off by what it did
    // A branch that goes on isn't added: it gets on the list through StartAgain alone.
    if (status != TaskStatus::Running) End(task, status);
    else if (!task.branch) Add(task);
}

void TreeBody::End(TreeTask& task, TaskStatus status) {
    TreeBranch* const parent = task.parent;
    // Taken before Abort, because OnEnd may restart the parent, and the new run must not hear of a
    // child of the old one.
    const unsigned parentStart = parent ? parent->starts : 0;
    Abort(task);
    if (!parent) result = status;
    else if (parent->running && parent->starts == parentStart) parent->OnChildEnded(task, status);
}

void TreeBody::Abort(TreeTask& task) {
    // Clearing the flag first makes a nested Abort return at once, so OnEnd is called once per
    // run.
    if (!std::exchange(task.running, false)) return;
    Remove(task);
    if (task.branch)
        for (TreeTask* child : task.branch->children) Abort(*child);
    Guard(task, [&] { task.OnEnd(); });
}

void TreeBody::Add(TreeTask& task) {
    if (std::exchange(task.waiting, true)) return;
    wakesAt = 0;
    waiting.insert(std::upper_bound(waiting.begin(), waiting.end(), task.index, ComesBefore), &task);
    changes++;
}

void TreeBody::Remove(TreeTask& task) {
    if (!std::exchange(task.waiting, false)) return;
    std::erase(waiting, &task);
    changes++;
}

void TreeBody::Discard(std::unique_ptr<TreeBody> body) {
    if (!body) return;
    for (const auto& task : body->tasks) task->Retire();
    Discarded().push_back(std::move(body));
}

void TreeBody::DeleteDiscarded() { Discarded().clear(); }

void TreeBranch::StartAgain(TreeTask& child) {
    // A child that began in this tick is left to OnUpdate, or a loop of instant tasks would
    // recurse without end.
    if (child.startedAt != body->tick) return body->Start(child);
    again = &child;
    body->Add(*this);
}

TaskStatus TreeBranch::OnUpdate() {
    // Must come before the start: the child may end at once and put this branch back on the list,
    // which a later Remove would undo.
    body->Remove(*this);
    body->Start(*again);
    return TaskStatus::Running;
}

std::string TreeBody::Describe() const {
    std::string text;
    for (const auto& task : tasks) {
        if (!task->running) continue;
        int depth = 1;
        for (const TreeTask* above = task->parent; above; above = above->parent) depth++;
        text += std::string(2 * depth, ' ') + task->type->name;
        for (const Field& field : task->type->fields) {
            if (field.name == "enabled") continue;
            Json value;
            field.type().Write(field.Address(task->type->self(task.get())), value);
            // Compared as written out, so a field set to 0 or false on purpose isn't shown either.
            static const std::set<std::string, std::less<>> nothing{"null", "\"\"", "0", "false", "[]", "{}"};
            const std::string shown = value.is_number_float() ? NumberText(value.get<float>()) : value.dump();
            if (!nothing.contains(shown)) text += " " + field.name + "=" + shown;
        }
        text += "\n";
    }
    return text;
}
