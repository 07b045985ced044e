/*
 * Runs coroutines as routines that go on with the frames. Start gives a routine a place in `runs`
 * and steps it at once; when it suspends, RoutineWait files a Waiting in the list for its kind,
 * and StepAll or StepEndOfFrame later steps it again. Stopping a run frees its place but leaves
 * its Waiting behind, which Lives recognises by the number. The `running` stack in the shared
 * State tells which run a wait or a nested routine belongs to.
 */
#include "engine/core/routine.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <queue>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "engine/core/type.h"

namespace {

// One started routine, with those it waits for inside it.
struct Run {
    std::optional<Routine> outermost;
    Routine::Handle innermost;  // goes on next
    Ref<Component> owner;
    std::uint64_t number = 0;   // 0: this place is free
    bool stopped = false;       // while it was running: it ends at its next wait
};

// Where a suspended run waits. Its number tells whether it is still the same one.
struct Waiting {
    std::uint32_t index;
    std::uint64_t number;
    // Rises with every wait, so that runs due together go on in the order in which they began to
    // wait.
    std::uint64_t order;
    std::uint64_t frame;  // in which it began to wait: it never goes on in the same one
    double time = 0;
    RoutineWait* wait = nullptr;

    // With std::greater, the earliest time comes to the top of the queue. At equal times the lower
    // order wins: 2.0 with order 5 goes before 2.0 with order 7.
    bool operator>(const Waiting& other) const { return std::pair(time, order) > std::pair(other.time, other.order); }
};
using ByTime = std::priority_queue<Waiting, std::vector<Waiting>, std::greater<>>;

struct State {
    std::vector<Run> runs;
    std::vector<std::uint32_t> free;
    std::uint64_t lastNumber = 0, lastOrder = 0;
    std::vector<std::uint32_t> running;  // from the outside in: one routine may start another

    std::vector<Waiting> nextFrame, asked, endOfFrame, due;
    ByTime byGameTime, byRealTime;
};

State& Get() {
    // Never deleted, so it can still be used while static objects are being destroyed.
    static State* state = new State;
    return *state;
}

// Numbers aren't used twice: a Waiting with 7 matches neither a free place, which has 0, nor a
// later run there with 9.
bool Lives(const Waiting& waiting) { return Get().runs[waiting.index].number == waiting.number; }

void Free(std::uint32_t index) {
    // The place is emptied and given back before the routine is destroyed, because destructors in
    // it may reach this code again and even make `runs` move.
    Run ended = std::move(Get().runs[index]);
    Get().runs[index] = {};
    Get().free.push_back(index);
    ended.outermost.reset();  // destroys what it holds, which may stop others
}

void Report(const Run& run, const std::exception_ptr& error) {
    const std::string who = run.owner ? run.owner->Object().Path() + ": " + run.owner->GetType().name : "a routine";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& what) {
        LogError(who + ": " + what.what());
    }
}

// Lets a run go on until it waits or ends.
void Step(std::uint32_t index) {
    State& state = Get();
    state.running.push_back(index);
    state.runs[index].innermost.resume();
    state.running.pop_back();

    // Looked up only after resume(), since the routine may have started others and made `runs`
    // move.
    Run& run = state.runs[index];
    if (run.outermost && RoutineEnded(*run.outermost)) {
        if (const std::exception_ptr error = RoutineError(*run.outermost)) Report(run, error);
        Free(index);
    } else if (run.stopped) {
        Free(index);
    }
}

// A question that fails ends its routine, as any other mistake in it does.
bool IsOver(const Waiting& waiting) {
    try {
        return waiting.wait->isOver(*waiting.wait);
    } catch (const std::exception&) {
        Report(Get().runs[waiting.index], std::current_exception());
        Free(waiting.index);
        // The entry stays in `asked` for now; at the next StepAll the run no longer lives, and it
        // is removed without being asked again.
        return false;
    }
}

void TakeDue(ByTime& queue, double now) {
    // The margin keeps rounding from costing a frame: at 0.2999999999, a wait until 0.3 is already
    // due.
    while (!queue.empty() && queue.top().time <= now + 1e-9) {
        Get().due.push_back(queue.top());
        queue.pop();
    }
}

void StepAll() {
    State& state = Get();
    state.due.clear();
    state.due.swap(state.nextFrame);
    TakeDue(state.byGameTime, Clock::Now());
    TakeDue(state.byRealTime, Clock::Real());
    for (std::size_t i = 0; i < state.asked.size(); i++) {  // a question may start another routine
        // A copy, because a question that starts a routine may make `asked` grow and move.
        const Waiting waiting = state.asked[i];
        const bool lives = Lives(waiting);
        if (lives && (waiting.frame == Clock::Frame() || !IsOver(waiting))) continue;
        if (lives) state.due.push_back(waiting);
        state.asked[i].wait = nullptr;
    }
    std::erase_if(state.asked, [](const Waiting& waiting) { return !waiting.wait; });
    if (state.due.empty()) return;

    std::vector<Waiting> due;
    due.swap(state.due);
    std::sort(due.begin(), due.end(), [](const Waiting& a, const Waiting& b) { return a.order < b.order; });
    for (const Waiting& waiting : due) {
        // Asked again for each, as a step earlier in this loop may have stopped it.
        if (!Lives(waiting)) continue;
        // A wait of 0 seconds begun earlier in frame 10 is due already, but goes on in frame 11.
        if (waiting.frame == Clock::Frame()) state.nextFrame.push_back(waiting);
        else Step(waiting.index);
    }
    due.clear();
    if (state.due.empty()) state.due.swap(due);  // keeps its room
}

void StepEndOfFrame() {
    std::vector<Waiting> due;
    // Whoever waits for the end of the frame again lands in the emptied list, and not in this
    // round.
    due.swap(Get().endOfFrame);
    for (const Waiting& waiting : due)
        if (Lives(waiting)) Step(waiting.index);
}

[[maybe_unused]] const bool registered = Frame::At(Phase::Routines, StepAll) && Frame::At(Phase::Draw, StepEndOfFrame) && Frame::OnReset([] {
    // lastNumber isn't set back, so handles from before the reset can't match a new run.
    State& state = Get();
    for (std::uint32_t i = 0; i < state.runs.size(); i++)
        if (state.runs[i].number) Free(i);
    state.nextFrame.clear();
    state.asked.clear();
    state.endOfFrame.clear();
    state.byGameTime = {};
    state.byRealTime = {};
});

}  // namespace

bool RoutineEnded(const Routine& routine) { return routine.handle.done(); }
std::exception_ptr RoutineError(const Routine& routine) { return routine.handle.promise().error; }

std::coroutine_handle<> Routine::Ended(Handle ended) noexcept {
    const Handle caller = ended.promise().caller;
    // Without a caller the outermost routine has ended, and Step then sees that it is done.
    // Otherwise the caller goes on at once, within the same step.
    if (!caller) return std::noop_coroutine();
    Get().runs[Get().running.back()].innermost = caller;
    return caller;
}

Routine::Handle Routine::Nest(Handle caller, Handle nested) {
    nested.promise().caller = caller;
    // Step resumes `innermost` after a wait, so it must be the deepest routine.
    Get().runs[Get().running.back()].innermost = nested;
    return nested;
}

void RoutineWait::Suspend(Routine::Handle) {
    State& state = Get();
    // Works only inside Step, which has put the run on the stack.
    const std::uint32_t index = state.running.back();
    Waiting waiting{index, state.runs[index].number, ++state.lastOrder, Clock::Frame()};
    switch (until) {
        case Until::NextFrame:
            state.nextFrame.push_back(waiting);
            break;
        case Until::EndOfFrame:
            state.endOfFrame.push_back(waiting);
            break;
        case Until::Asked:
            waiting.wait = this;  // lives in the suspended routine
            state.asked.push_back(waiting);
            break;
        case Until::GameTime:
            waiting.time = Clock::Now() + time;
            state.byGameTime.push(waiting);
            break;
        case Until::RealTime:
            waiting.time = Clock::Real() + time;
            state.byRealTime.push(waiting);
            break;
    }
}

RoutineHandle Routines::Start(const Component* owner, Routine routine) {
    if (owner && !owner->Object().IsActive()) {
        LogWarning(owner->Object().Path() + ": " + owner->GetType().name + " can't start a routine while it is inactive");
        return {};
    }
    State& state = Get();
    std::uint32_t index = static_cast<std::uint32_t>(state.runs.size());
    if (state.free.empty()) {
        state.runs.emplace_back();
    } else {
        index = state.free.back();
        state.free.pop_back();
    }
    Run& run = state.runs[index];
    // Taken before the move below, after which `routine` may no longer have its handle.
    run.innermost = routine.handle;
    run.outermost.emplace(std::move(routine));
    run.owner = const_cast<Component*>(owner);
    run.number = ++state.lastNumber;
    RoutineHandle handle;
    handle.index = index;
    handle.number = run.number;
    if (owner) owner->routines++;
    // Comes last, since this step may make `runs` move and leave `run` dangling. The routine may
    // already have ended when the handle is returned.
    Step(index);
    return handle;
}

void Routines::StopAll(const Component& owner) {
    if (!owner.routines) return;
    // Cleared first, so that a StopAll from a destructor returns at once.
    owner.routines = 0;
    State& state = Get();
    for (std::uint32_t i = 0; i < state.runs.size(); i++) {
        // Compares ids, because the Ref itself may already read as none.
        if (!state.runs[i].number || state.runs[i].owner.Id() != owner.Id()) continue;
        RoutineHandle handle;
        handle.index = i;
        handle.number = state.runs[i].number;
        handle.Stop();
    }
}

bool RoutineHandle::IsRunning() const {
    return number && Get().runs[index].number == number && !Get().runs[index].stopped;
}

void RoutineHandle::Stop() {
    if (!IsRunning()) return;
    const std::vector<std::uint32_t>& running = Get().running;
    // A run on the stack is in the middle of a call, and its coroutine can't be destroyed under
    // it. Step frees it once it suspends.
    if (std::find(running.begin(), running.end(), index) != running.end()) Get().runs[index].stopped = true;
    else Free(index);
}
