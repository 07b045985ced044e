#pragma once

#include <functional>

// What happens in a frame, in this order. Game code relies on it.
enum class Phase {
    Answers,     // finished work of other threads, platform answers
    Input,
    Start,       // of new components
    Update,
    Trees,
    Routines,
    Tweens,
    Animators,   // and the calls that their clips make
    LateUpdate,
    Layout,      // and what is pinned to something that moved
    Draw,
    Destroy,
    Scenes,      // a requested scene change
    Count,
};

// The frame loop. Each part of the engine puts its step into its phase when the program starts:
//     static const bool registered = Frame::At(Phase::Tweens, [] { ... });
class Frame {
public:
    // Runs one whole frame, so many real seconds after the last one.
    static void Run(double seconds);

    static bool At(Phase phase, void (*step)());

    // For who measures: called with each phase as it begins, and with Count at the end of the frame.
    static void Watch(void (*watch)(Phase next));

    // Called when the engine is put back to its first state, between two tests.
    static bool OnReset(void (*reset)());
    static void Reset();
};
