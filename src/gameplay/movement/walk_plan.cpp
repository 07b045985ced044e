/*
 * Splits a walk into speeding up, walking evenly and braking. Start works out the length and
 * duration of each phase, and Advance then moves through them by the time gone by. Start has to
 * run before the first Advance.
 */
#include "gameplay/movement/walk_plan.h"

#include <cmath>

void WalkPlan::Start(float walked, float pathDistance, float speed, float currentVelocity) {
    const float v = currentVelocity;
    const float distance = pathDistance - walked;
    const float a = acceleration = 5 * speed;
    // The square of the highest speed from which it can still brake in time.
    const float peak = v * v / 2 + a * distance;

    s0 = walked;
    v0 = velocity = v;
    s2 = tVel = 0;
    if (peak < v * v) {
        v0 = v1 = velocity = std::sqrt(std::fmax(peak, 0.f));
    } else if (peak > speed * speed) {
        v1 = speed;
        // At speed 4 from a stand over 10 units, speeding up and braking take 0.4 units each,
        // which leaves 9.2 units or 2.3 seconds at full speed.
        s2 = distance - (2 * speed * speed - v * v) / (2 * a);
        tVel = s2 / speed;
    } else {
        // Too short for full speed: over 0.2 units at speed 4 it peaks at 2 and brakes right away,
        // as tVel stays 0.
        v1 = std::sqrt(peak);
    }
    tBrake = v1 / a;
    tAcc = (v1 - v0) / a;
    s3 = v1 * tBrake - a * tBrake * tBrake / 2;
    s1 = v0 * tAcc + a * tAcc * tAcc / 2;
    t = 0;
    state = State::Acceleration;
}

float WalkPlan::Advance(float seconds) {
    const float a = acceleration;
    if (state == State::Acceleration) {
        if (t + seconds < tAcc) {
            t += seconds;
            velocity += a * seconds;
            return s0 + v0 * t + a * t * t / 2;
        }
        // Time left over goes to the next phase, so one long frame can pass through several: with
        // 0.2 seconds of speeding up, a first frame of 0.25 gives 0.05 to the next.
        seconds -= tAcc - t;
        velocity += a * (tAcc - t);
        t = 0;
        state = tVel > 0 ? State::ConstantVelocity : State::Braking;
    }
    if (state == State::ConstantVelocity) {
        velocity = v1;
        if (t + seconds < tVel) {
            t += seconds;
            return s0 + s1 + v1 * t;
        }
        seconds -= tVel - t;
        t = 0;
        state = State::Braking;
    }
    if (state == State::Braking) {
        if (t + seconds < tBrake) {
            t += seconds;
            velocity -= a * seconds;
            return s0 + s1 + s2 + v1 * t - a * t * t / 2;
        }
        velocity -= a * (tBrake - t);
        t = 0;
        state = State::Stopped;
    }
    return s0 + s1 + s2 + s3;
}
