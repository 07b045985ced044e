/*
 * Keeps real and game time. Advance(0.5) at scale 2 adds 0.5 to real and 1 to now.
 */
#include "engine/core/clock.h"

double Clock::now = 0, Clock::real = 0;
float Clock::delta = 0, Clock::realDelta = 0, Clock::scale = 1;
std::uint64_t Clock::frame = 0;

void Clock::Advance(double seconds) {
    realDelta = static_cast<float>(seconds);
    delta = realDelta * scale;
    real += seconds;
    now += seconds * scale;
    frame++;
}

void Clock::Reset() {
    now = real = 0;
    delta = realDelta = 0;
    scale = 1;
    frame = 0;
}
