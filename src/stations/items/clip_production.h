#pragma once

#include "engine/core/routine.h"
#include "gameplay/operation/countdown.h"

class ClipPlayer;
class PerformTimer;

// Something is being made: a ring fills, and a clip plays along that lasts as long. Either may be absent.
class ClipProduction {
public:
    // To its end. With a clip that plays once, and less than no time, it takes as long as the clip.
    Routine Run(Ref<ClipPlayer> newClip, Ref<PerformTimer> ring, float seconds);
    void Stop();  // everything looks as before

private:
    Countdown countdown;
    Ref<ClipPlayer> clip;
    bool wasHidden = false;
};
