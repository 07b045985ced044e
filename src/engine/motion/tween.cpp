/*
 * Once a frame, AdvanceAll moves the running steps to the time that has passed since they were
 * played, then drops the ones that are over. Control goes from there through GoTo, which sees to
 * delay, start and end, to Run and ShowRun, which set the value; a sequence hands its time on to
 * its parts in the same way. GoTo goes forward and makes calls, while Show only sets how things
 * look. The list shares ownership of its steps, so a played tween goes on without a handle. What
 * stops one is the state Over, and a call may set it midway.
 */
#include "engine/motion/tween.h"

#include <algorithm>
#include <numbers>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/motion/tween_step.h"

namespace {

constexpr double Tolerance = 1e-6;  // seconds; frames don't add up exactly

class SequenceStep : public TweenStep {
public:
    struct Part {
        double start;
        std::shared_ptr<TweenStep> step;
    };

    // What has been played or belongs to a sequence is refused without a word. End() is read once,
    // here, so a delay or rounds set later would not lengthen the sequence.
    void Insert(double start, std::shared_ptr<TweenStep> step) {
        if (!step || step.get() == this || step->state != State::Built) return;
        step->state = State::InSequence;
        lastStart = start;
        length = std::max(length, start + step->End());
        // A part goes behind those with the same start, so that what is joined runs in the order
        // in which it was added.
        const auto behind = std::upper_bound(parts.begin(), parts.end(), start, [](double time, const Part& part) { return time < part.start; });
        parts.insert(behind, {start, std::move(step)});
    }

    double LastStart() const { return lastStart; }

    // Matters for a sequence inside a repeated one: its parts would still count as ended, and GoTo
    // would pass over them.
    void StartAnew() override {
        TweenStep::StartAnew();
        round = 0;
        for (const Part& part : parts) part.step->StartAnew();
    }

protected:
    bool Run(double seconds, const Whole& whole) override {
        const Place place = InRounds(seconds);
        // Rounds that a long frame leaps over are still run to their end, so that their calls are
        // made. With a length of 2, going from 0 to 4.5 finishes rounds 0 and 1, then takes round
        // 2 to 0.5.
        while (round < place.round) {
            if (!RunRound(length, whole)) return false;
            if (whole.IsOver()) return true;
            // Without this, a part that starts late in the round would show its old end until its
            // turn came.
            if (repeat == Repeat::Restart) ShowRound(0);
            for (const Part& part : parts) part.step->StartAnew();
            round++;
        }
        return RunRound(place.seconds, whole);
    }

    void ShowRun(double seconds) override {
        const Place place = InRounds(seconds);
        ShowRound(GoesBack(place.round) ? length - place.seconds : place.seconds);
    }

private:
    bool GoesBack(int ofRound) const { return repeat == Repeat::BackAndForth && ofRound % 2 == 1; }

    // On the way back nothing is called.
    bool RunRound(double seconds, const Whole& whole) {
        if (GoesBack(round)) {
            ShowRound(length - seconds);
            return true;
        }
        for (std::size_t i = 0; i < parts.size() && parts[i].start <= seconds + Tolerance; i++) {
            if (!parts[i].step->GoTo(seconds - parts[i].start, whole)) return false;
            if (whole.IsOver()) return true;
        }
        return true;
    }

    // What comes later lies at its start, or it would cover what comes before.
    void ShowRound(double seconds) {
        // With parts at 0, 1 and 2, second 1.5 sets the third to its start, then the first to 1.5
        // and the second to 0.5. Where two reached parts change the same value, the later one
        // wins.
        std::size_t reached = 0;
        while (reached < parts.size() && parts[reached].start <= seconds) reached++;
        for (std::size_t i = parts.size(); i > reached; i--) parts[i - 1].step->Show(0);
        for (std::size_t i = 0; i < reached; i++) parts[i].step->Show(seconds - parts[i].start);
    }

    std::vector<Part> parts;  // by start
    double lastStart = 0;
    int round = 0;
};

std::vector<std::shared_ptr<TweenStep>>& Running() {
    static std::vector<std::shared_ptr<TweenStep>> running;
    return running;
}

double Now(const TweenStep& step) { return step.inGameTime ? Clock::Now() : Clock::Real(); }

void Advance(TweenStep& step, double seconds, bool calls = true) {
    if (!step.GoTo(seconds, {step, calls})) step.state = TweenStep::State::Over;
}

void AdvanceAll() {
    auto& running = Running();
    // By index, and only up to the count at the outset: a call that plays another tween may make
    // the vector move its contents. The new one waits for the next frame.
    for (std::size_t i = 0, count = running.size(); i < count; i++) {
        const std::shared_ptr<TweenStep> step = running[i];  // its calls may play others
        if (step->state != TweenStep::State::Running) continue;
        try {
            Advance(*step, Now(*step) - step->startedAt);
        } catch (const std::exception& error) {
            LogError("tween " + step->id + ": " + error.what());
            step->state = TweenStep::State::Over;
        }
    }
    // Killing only sets the state. The removal waits until here, so that a tween ended by a call
    // does not shift the list under the loop.
    std::erase_if(running, [](const auto& step) { return step->state == TweenStep::State::Over; });
}

[[maybe_unused]] const bool registered = Frame::At(Phase::Tweens, AdvanceAll) && Frame::OnReset([] { Running().clear(); });

}  // namespace

float Eased(Ease ease, float share) {
    constexpr float pi = std::numbers::pi_v<float>;
    const float left = 1 - share;
    switch (ease) {
        case Ease::Linear:    return share;
        case Ease::QuadOut:   return 1 - left * left;
        case Ease::CubicOut:  return 1 - left * left * left;
        case Ease::SineOut:   return std::sin(share * pi / 2);
        case Ease::SineInOut: return (1 - std::cos(share * pi)) / 2;
    }
    return share;
}

bool TweenStep::GoTo(double seconds, const Whole& whole) {
    if (ended || state == State::Over || seconds + Tolerance < delay) return true;
    if (!TargetLives()) return false;
    // StartAnew leaves begun as it is, so the start value is read once and onStart is called at
    // most once, however often a sequence repeats.
    if (!begun) {
        begun = true;
        Begin();
        if (whole.calls) onStart();
        if (whole.IsOver()) return true;
    }
    const bool atEnd = seconds + Tolerance >= End();
    // A late frame still lands exactly on the end: with a delay of 1 and one round of 2, second
    // 3.4 becomes 2 here.
    if (!Run(std::max((atEnd ? End() : seconds) - delay, 0.0), whole)) return false;
    if (!atEnd || whole.IsOver()) return true;
    ended = true;
    if (state == State::Running) state = State::Over;  // whom it calls may ask
    if (whole.calls) onComplete();
    return true;
}

void TweenStep::Show(double seconds) {
    if (begun && TargetLives()) ShowRun(std::clamp(seconds, static_cast<double>(delay), End()) - delay);
}

TweenStep::Place TweenStep::InRounds(double seconds) const {
    if (length <= 0) return {0, 0};
    if (std::isinf(seconds)) return {std::max(rounds, 1) - 1, length};  // an endless one is brought to its end
    int round = static_cast<int>(seconds / length);
    // The very end stays in the last round: three rounds of 2 give round 2 with 2 seconds at
    // second 6, not round 3 with 0.
    if (rounds > 0) round = std::min(round, rounds - 1);
    return {round, seconds - length * round};
}

void MovingStep::ShowRun(double seconds) {
    const Place place = InRounds(seconds);
    // Without a length it is at its target at once. The way back mirrors the share before easing,
    // so it follows the same curve in reverse: a quarter into it, the share is 0.75.
    const float share = length > 0 ? std::min(1.0f, static_cast<float>(place.seconds / length)) : 1;
    Set(Eased(ease, repeat == Repeat::BackAndForth && place.round % 2 == 1 ? 1 - share : share));
}

Tween& Tween::With(Ease ease) { return step->ease = ease, *this; }
Tween& Tween::Delay(float seconds) { return step->delay = seconds, *this; }
Tween& Tween::Id(std::string id) { return step->id = std::move(id), *this; }
Tween& Tween::InGameTime(bool on) { return step->inGameTime = on, *this; }
Tween& Tween::Times(int rounds, Repeat repeat) { return step->rounds = rounds, step->repeat = repeat, *this; }
Tween& Tween::Endless(Repeat repeat) { return Times(-1, repeat); }
Tween& Tween::OnStart(Action<> action) { return step->onStart = std::move(action), *this; }
Tween& Tween::OnComplete(Action<> action) { return step->onComplete = std::move(action), *this; }

Tween& Tween::Play() {
    if (!step || step->state != TweenStep::State::Built) return *this;
    step->state = TweenStep::State::Running;
    step->startedAt = Now(*step);
    Running().push_back(step);
    if (step->End() <= 0) Advance(*std::shared_ptr(step), 0);  // held: its calls may let go of this handle
    return *this;
}

bool Tween::IsRunning() const { return step && step->state == TweenStep::State::Running; }

namespace {
// An endless one goes to the end of its round.
void Finish(const std::shared_ptr<TweenStep>& step, bool calls) {
    if (!step || step->state == TweenStep::State::Over || step->state == TweenStep::State::InSequence) return;
    if (step->rounds < 0) {
        // Just enough rounds to cover the time played: 5 seconds at a length of 2 make 3 rounds,
        // so it ends where the third one does.
        const double played = std::max(0.0, Now(*step) - step->startedAt - step->delay);
        step->rounds = step->state == TweenStep::State::Running && step->length > 0 ? static_cast<int>(played / step->length) + 1 : 1;
    }
    // One that was never played needs this too, since GoTo turns only Running into Over.
    step->state = TweenStep::State::Running;
    Advance(*step, step->End(), calls);
}
}  // namespace

void Tween::Complete() { Finish(std::shared_ptr(step), true); }
void Tween::CompleteSilently() { Finish(std::shared_ptr(step), false); }

void Tween::Kill() {
    if (step) step->state = TweenStep::State::Over;
}

void Tween::KillAll(std::string_view id) {
    for (const auto& step : Running())
        if (step->id == id) step->state = TweenStep::State::Over;
}

Sequence::Sequence() : Tween(std::make_shared<SequenceStep>()) {}

namespace {
// The cast holds because the constructor of Sequence puts a SequenceStep into the handle.
SequenceStep& Inside(const std::shared_ptr<TweenStep>& step) { return static_cast<SequenceStep&>(*step); }

// A pause without length, whose completion is the call. GoTo makes it when the timeline gets
// there; Show does not.
std::shared_ptr<TweenStep> Call(Action<> action) {
    auto call = std::make_shared<PauseStep>(0);
    call->onComplete = std::move(action);
    return call;
}
}  // namespace

Sequence& Sequence::Append(Tween tween) { return Inside(step).Insert(step->length, std::move(tween.step)), *this; }
// Beside whatever was added last, an interval or a call included. Append 0.2, then Join 0.3: both
// start at 0, and the next Append starts at 0.3.
Sequence& Sequence::Join(Tween tween) { return Inside(step).Insert(Inside(step).LastStart(), std::move(tween.step)), *this; }
Sequence& Sequence::Insert(float seconds, Tween tween) { return Inside(step).Insert(seconds, std::move(tween.step)), *this; }

Sequence& Sequence::AppendInterval(float seconds) { return Inside(step).Insert(step->length, std::make_shared<PauseStep>(seconds)), *this; }

Sequence& Sequence::AppendCall(Action<> action) { return Inside(step).Insert(step->length, Call(std::move(action))), *this; }
Sequence& Sequence::InsertCall(float seconds, Action<> action) { return Inside(step).Insert(seconds, Call(std::move(action))), *this; }

float Sequence::Length() const { return static_cast<float>(step->length); }
