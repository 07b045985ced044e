#pragma once

#include <limits>
#include <string>

#include "engine/motion/tween.h"

// The inside of a tween: anything that takes its time on a timeline.
class TweenStep {
public:
    virtual ~TweenStep() = default;

    float delay = 0;
    double length = 0;  // of one round
    int rounds = 1;     // -1: endless
    Repeat repeat = Repeat::Restart;
    Ease ease = Ease::QuadOut;
    std::string id;
    bool inGameTime = false;
    Action<> onStart, onComplete;

    enum class State { Built, InSequence, Running, Over } state = State::Built;
    double startedAt = 0;  // by its own clock

    // With the delay and all rounds.
    double End() const {
        if (length <= 0) return delay;
        return rounds < 0 ? std::numeric_limits<double>::infinity() : delay + length * rounds;
    }

    // What is played, with all its parts.
    struct Whole {
        const TweenStep& outermost;
        bool calls;  // or without any
        bool IsOver() const { return outermost.state == State::Over; }  // ended by one of its own calls
    };
    // Goes on to a later moment after its start. False if an object that it moves is gone.
    bool GoTo(double seconds, const Whole& whole);
    // Looks as it does at that moment, earlier or later, without any calls. Only after it has begun.
    void Show(double seconds);
    // As if it had not run yet, except that it keeps what it knows of the start.
    virtual void StartAnew() { ended = false; }

protected:
    virtual bool TargetLives() const { return true; }
    virtual void Begin() {}
    // Seconds after the delay, up to the end of the last round.
    virtual bool Run(double seconds, const Whole&) {
        ShowRun(seconds);
        return true;
    }
    virtual void ShowRun(double seconds) = 0;

    // The round that a moment lies in, and how far in it lies. The end of the last round belongs to it.
    struct Place {
        int round;
        double seconds;
    };
    Place InRounds(double seconds) const;

    bool begun = false, ended = false;
};

// Only takes its time.
class PauseStep : public TweenStep {
public:
    explicit PauseStep(float seconds) { length = seconds; }

protected:
    void ShowRun(double) override {}
};

// A share of a movement, from 0 at its start to 1 at its end.
class MovingStep : public TweenStep {
protected:
    virtual void Set(float share) = 0;
    void ShowRun(double seconds) override;
};
