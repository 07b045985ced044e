#pragma once

#include <cstdint>

// The one clock of the frame loop. Game time stands still while the scale is 0; real time never does.
class Clock {
public:
    static double Now() { return now; }              // game seconds since the start
    static double Real() { return real; }            // real seconds since the start
    static float Delta() { return delta; }           // game seconds since the last frame
    static float RealDelta() { return realDelta; }
    static std::uint64_t Frame() { return frame; }

    static float Scale() { return scale; }
    static void SetScale(float newScale) { scale = newScale; }

    // A new frame begins, so many real seconds after the last one. Called by the frame loop alone.
    static void Advance(double seconds);
    static void Reset();

private:
    static double now, real;
    static float delta, realDelta, scale;
    static std::uint64_t frame;
};
