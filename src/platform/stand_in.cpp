#include "platform/stand_in.h"

#include <algorithm>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/frame.h"

namespace {

std::vector<StandIn*>& All() {
    static std::vector<StandIn*> all;
    return all;
}

struct Waiting {
    double due;
    std::uint64_t frame;  // in which it was asked
    std::function<void()> answer;
};
std::vector<Waiting> waiting;

[[maybe_unused]] const bool registered = Frame::At(Phase::Answers, [] {
    // Even without a delay, a request waits for a later frame than the one in which it was asked.
    const auto isDue = [](const Waiting& one) { return one.due <= Clock::Real() && one.frame != Clock::Frame(); };
    const auto rest = std::stable_partition(waiting.begin(), waiting.end(), isDue);
    // Taken out of the queue before the calls, since an answer may ask again and so change the
    // queue. The stable partition keeps those due in the order in which they were asked.
    const std::vector<Waiting> due(std::make_move_iterator(waiting.begin()), std::make_move_iterator(rest));
    waiting.erase(waiting.begin(), rest);
    for (const Waiting& one : due) one.answer();
});
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    waiting.clear();
    for (StandIn* one : All()) StandIn::Set(one->Name(), StandIn::Mood::Ok);
});

}  // namespace

StandIn::StandIn(std::string name) : name(std::move(name)) { All().push_back(this); }
StandIn::~StandIn() { std::erase(All(), this); }

void StandIn::Answer(double timeout, std::function<void(Outcome)> answer) const {
    Outcome outcome = mood == Mood::Fail ? Outcome::Failed : Outcome::Ok;
    double wait = delay;
    // With a timeout of 10, a delay of 3 answers after 3 seconds; a delay of 12 ends as TimedOut
    // after 10, even if the mood is Fail.
    if (mood == Mood::Silent || delay >= timeout) {
        outcome = Outcome::TimedOut;
        wait = timeout;
    }
    waiting.push_back({Clock::Real() + wait, Clock::Frame(), [answer = std::move(answer), outcome] { answer(outcome); }});
}

bool StandIn::Set(std::string_view name, Mood mood, double delay) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const StandIn* one) { return one->name == name; });
    if (found == All().end()) return false;
    (*found)->mood = mood;
    (*found)->delay = delay;
    return true;
}
