#pragma once

#include "engine/core/routine.h"

class PerformTimer;

// Seconds of game time that go by while something is done, made or kept, and the ring that shows them, if there is one.
class Countdown {
public:
    Routine Run(Ref<PerformTimer> newRing, float seconds);  // all of it, for a routine to wait for

    void Start(PerformTimer* newRing, float seconds);
    void Resume();   // the ring is back, as full as it was
    bool Advance();  // by this frame; true once the time is over
    void Stop();     // nothing has gone by, and the ring is gone

    bool IsOver() const { return passed >= duration; }
    float Part() const { return duration > 0 ? passed / duration : 1; }  // that is over

private:
    Ref<PerformTimer> ring;
    float duration = 0, passed = 0;
};
