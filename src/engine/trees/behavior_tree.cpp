/*
 * Takes a tree of tasks through idle, starting, running and paused. Run builds the body if needed
 * and enters the tree in a shared list, which TickAll walks in the Trees phase; Tick begins a
 * waiting tree, ticks a running one and ends it when its body has a result. A tree that stops
 * leaves a null in that list, so trees can stop each other during the walk. Events sent before the
 * first task are kept and replayed to handlers added since.
 */
#include "engine/trees/behavior_tree.h"

#include <algorithm>
#include <map>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "engine/trees/tree_body.h"
#include "engine/trees/tree_builder.h"

REGISTER(BehaviorTree);

namespace {
// The trees that run, in the order in which they began; none where one stopped since.
std::vector<BehaviorTree*>& Running() {
    static std::vector<BehaviorTree*> running;
    return running;
}
}  // namespace

const bool BehaviorTree::registered = Frame::At(Phase::Trees, TickAll) && Frame::OnReset([] {
    Running().clear();
    TreeBody::DeleteDiscarded();
});

BehaviorTree::BehaviorTree() = default;
BehaviorTree::~BehaviorTree() { std::replace(Running().begin(), Running().end(), this, static_cast<BehaviorTree*>(nullptr)); }

BehaviorTree* BehaviorTree::Find(const SceneObject& object, std::string_view treeName) {
    for (BehaviorTree* tree : object.GetComponents<BehaviorTree>())
        if (tree->treeName == treeName) return tree;
    return nullptr;
}

void BehaviorTree::TickAll() {
    // Bodies put aside by SetExternal are deleted here, before any tree ticks, since a task may
    // replace the very tree it runs in.
    TreeBody::DeleteDiscarded();
    // Trees that run during the walk are appended and wait for the next one, as the count is taken
    // before. An index stays valid when the list grows; an iterator might not.
    for (std::size_t i = 0, count = Running().size(); i < count; i++) {
        BehaviorTree* const tree = Running()[i];
        try {
            if (tree) tree->Tick();
        } catch (const std::exception& error) {  // of those who listen to it; the tasks' own are caught where they run
            LogError(tree->Object().Path() + ": " + tree->treeName + ": " + error.what());
        }
    }
    std::erase(Running(), nullptr);
}

void BehaviorTree::Tick() {
    if (state == State::Starting) {
        // A tree told to run in frame 7 begins in frame 8 at the earliest, even if this walk comes
        // later in frame 7.
        if (Clock::Frame() > frameOfRun) Begin();
    } else if (state == State::Running) {
        body->Tick();
    }
    // Listeners or tasks may have stopped or paused the tree just now. A paused one leaves its
    // result in the body until it goes on.
    if (state != State::Running) return;
    if (const std::optional<TaskStatus> result = body->TakeResult()) End(*result);
}

void BehaviorTree::Run() {
    // A paused tree never left the list, so the new state is enough; the next line then returns.
    if (state == State::Paused) state = State::Running;
    if (state != State::Idle || !IsActiveAndEnabled()) return;
    Build();
    if (!body || !body->root) return;
    RestoreVariables();
    state = State::Starting;
    frameOfRun = Clock::Frame();
    Running().push_back(this);
}

void BehaviorTree::Begin() {
    // Taken at the first start only, until SetExternal clears them. Values written between Run and
    // this moment count as first values; those that listeners of started write do not.
    if (firstValues.empty())
        for (const auto& variable : variables.all) firstValues.push_back({variable.get(), variable->GetValue(), 0});
    state = State::Running;
    started(this);
    if (state != State::Running) return;
    const TreeBody* const now = body.get();
    body->Start();
    // The list is emptied before the handlers run, so events kept for a new start do not mix with
    // these. If a handler or first task has replaced the body, the remaining events are dropped.
    for (const EarlyEvent& event : std::exchange(early, {}))
        if (body.get() == now) CallHandlers(event.name, event.arguments, event.heardBelow);
}

void BehaviorTree::Stop() {
    if (state == State::Starting) {
        // It never began, so there is nothing to abort, ended is not called and the last status
        // stays.
        state = State::Idle;
        early.clear();
        std::replace(Running().begin(), Running().end(), this, static_cast<BehaviorTree*>(nullptr));
    } else if (state != State::Idle) {
        End(TaskStatus::Failure);
    }
}

void BehaviorTree::End(TaskStatus result) {
    // Idle comes first, so that a Stop from within Abort or a listener does nothing instead of
    // ending the tree twice.
    state = State::Idle;
    status = result;
    std::replace(Running().begin(), Running().end(), this, static_cast<BehaviorTree*>(nullptr));
    body->Abort();
    // Counted after Abort, so what tasks write while they are cut off still belongs to the run.
    // Counted before ended, so what its listeners write survives a restart.
    for (FirstValue& first : firstValues)
        if (first.variable) first.writesAtEnd = first.variable->state->writes;
    ended(this);
}

void BehaviorTree::Pause() {
    if (state == State::Running) state = State::Paused;
}

void BehaviorTree::Restart() {
    Stop();
    Run();
}

void BehaviorTree::Enabled() {
    if (startWhenEnabled) Run();
}

void BehaviorTree::Disabled() { Stop(); }

void BehaviorTree::RestoreVariables() {
    if (!restoreVariables) return;
    // If a variable had 5 writes at the end and still has 5, it gets its first value back; with 6,
    // somebody wrote to it since and it keeps that.
    for (const FirstValue& first : firstValues)
        if (first.variable && first.variable->state->writes == first.writesAtEnd) first.variable->state->value = first.value;
}

void BehaviorTree::Build() {
    if (!body && external) body = TreeBuilder(*external, *this).Build();
}

void BehaviorTree::SetExternal(TreeAsset* asset) {
    // Asked before Stop, which makes the tree idle. A paused tree counts as running too and begins
    // anew.
    const bool wasRunning = IsRunning();
    Stop();
    const TreeAsset* const before = external;
    external = asset;
    TreeBody::Discard(std::move(body));
    firstValues.clear();
    // Without an asset all variables go. Otherwise only those go that the old asset declared and
    // the new one does not; the rest stay the same objects, so references to them hold.
    std::erase_if(variables.all, [&](const auto& variable) { return !asset || (before && before->Declares(variable->Name()) && !asset->Declares(variable->Name())); });
    Build();
    if (wasRunning) Run();
}

TreeAsset* BehaviorTree::External() const { return external; }

TreeVariables& BehaviorTree::Variables() {
    Build();
    return variables;
}

std::vector<TreeTask*> BehaviorTree::Tasks() {
    Build();
    std::vector<TreeTask*> tasks;
    if (body)
        for (const auto& task : body->tasks) tasks.push_back(task.get());
    return tasks;
}

void BehaviorTree::AddHandler(std::string_view event, Action<const TreeArguments&> handler) {
    // Handlers whose owner is gone are cleared out here. Numbers are not given out again, so they
    // still tell who came later.
    std::erase_if(handlers, [](const Handler& one) { return !one.action.OwnerLives(); });
    handlers.push_back({std::string(event), std::move(handler), handlerCount++});
}

void BehaviorTree::RemoveHandler(std::string_view event, const Action<const TreeArguments&>& handler) {
    const auto found = std::find_if(handlers.begin(), handlers.end(), [&](const Handler& one) { return one.event == event && one.action == handler; });
    if (found != handlers.end()) handlers.erase(found);
}

void BehaviorTree::Send(std::string_view event, const TreeArguments& arguments) {
    // With handlers 0 and 1 present, 2 is noted: those two hear the event now, and the replay in
    // Begin reaches only number 2 and up.
    if (state == State::Starting) early.push_back({std::string(event), arguments, handlerCount});
    CallHandlers(event, arguments, 0);
}

// Those that are there now: a handler may add and remove others.
void BehaviorTree::CallHandlers(std::string_view event, const TreeArguments& arguments, unsigned from) {
    std::vector<Action<const TreeArguments&>> now;
    for (const Handler& handler : handlers)
        if (handler.number >= from && handler.event == event) now.push_back(handler.action);
    // A handler removed by an earlier one in this round is still called, as the copies were made
    // before.
    for (const auto& action : now) action(arguments);
}

void BehaviorTree::TriggerEntered(SceneObject& visitor) {
    // The running tasks are gathered first, so one that an earlier task's reaction has ended is
    // still told.
    for (TreeTask* task : FindRunningTasks<TreeTask>()) task->OnTriggerEnter(visitor);
}

std::string BehaviorTree::Describe() const {
    static const std::map<State, const char*> states{{State::Idle, ": idle"}, {State::Starting, ": about to start"}, {State::Running, ""}, {State::Paused, ": paused"}};
    return treeName + (external ? " (" + external->Name() + ")" : "") + states.at(state) + "\n" + (body ? body->Describe() : "");
}
