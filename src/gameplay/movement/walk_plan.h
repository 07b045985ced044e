#pragma once

// How a character gets along its path: it speeds up, walks evenly and brakes, so that it stands still at the end.
class WalkPlan {
public:
    enum class State { Acceleration, ConstantVelocity, Braking, Stopped, Paused };

    State state = State::Paused;
    float velocity = 0;
    float acceleration = 0;

    // From so far along the path, at the speed that it has, to the path's end.
    void Start(float walked, float pathDistance, float speed, float currentVelocity);
    // How far along the path it is so many seconds later.
    float Advance(float seconds);

private:
    float t = 0;                      // spent in the current phase
    float v0 = 0, v1 = 0;             // speed at the start, and at its highest
    float s0 = 0, s1 = 0, s2 = 0, s3 = 0;  // distance at the start, and the length of each phase
    float tAcc = 0, tVel = 0, tBrake = 0;
};
