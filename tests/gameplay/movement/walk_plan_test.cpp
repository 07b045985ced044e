/*
 * Steps a walk plan at 60 frames a second and checks distance, speed and time against a ramp of 20
 * units per second squared. Start() takes the position, end, wanted speed and current velocity;
 * Advance() returns the new distance.
 */
#include "gameplay/movement/walk_plan.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

struct Walk {
    WalkPlan plan;
    float distance = 0, fastest = 0, seconds = 0;

    void Go(float length) {
        while (plan.state != WalkPlan::State::Stopped && distance < length) {
            distance = plan.Advance(1 / 60.f);
            fastest = std::fmax(fastest, plan.velocity);
            seconds += 1 / 60.f;
        }
    }
};

}  // namespace

TEST(WalkPlan, ReachesTheEndStanding) {
    struct Case {
        float length, speed, velocity, fastest, seconds;
    };
    // For 10 units at speed 4, both ramps take 0.2 s and 0.4 units, leaving 9.2 / 4 = 2.3 s, so
    // 2.7 s in all. Half a unit is too short for speed 4: the peak is sqrt(2 * 20 * 0.25) =
    // sqrt(10).
    for (const Case& c : {Case{10, 4, 0, 4, 2.7f}, Case{0.5f, 4, 0, std::sqrt(10.f), 2 * std::sqrt(10.f) / 20}, Case{10, 4, 4, 4, 2.6f}}) {
        Walk walk;
        walk.plan.Start(0, c.length, c.speed, c.velocity);
        walk.Go(100);
        EXPECT_NEAR(walk.distance, c.length, 1e-3);
        EXPECT_NEAR(walk.plan.velocity, 0, 1e-3);
        EXPECT_LE(walk.fastest, c.fastest + 1e-3);
        EXPECT_NEAR(walk.seconds, c.seconds, 1.01 / 60);
    }
}

TEST(WalkPlan, TooFastForWhatIsLeft) {
    Walk walk;
    walk.plan.Start(9, 10, 4, 10);
    // One unit is left, so the start is cut to sqrt((10 * 10 + 2 * 20 * 1) / 2) = sqrt(70).
    EXPECT_NEAR(walk.plan.velocity, std::sqrt(70.f), 1e-3);
    walk.distance = 9;
    walk.Go(10);
    EXPECT_GT(walk.plan.velocity, 4);  // the path ends before it has slowed down
}

TEST(WalkPlan, NewSpeedOnTheWay) {
    Walk walk;
    walk.plan.Start(0, 10, 4, 0);
    for (int i = 0; i < 60; i++) walk.distance = walk.plan.Advance(1 / 60.f);
    walk.plan.Start(walk.distance, 10, 16, walk.plan.velocity);
    walk.Go(100);
    EXPECT_NEAR(walk.distance, 10, 1e-3);
    // Counts the second leg alone, as the loop above bypasses Go().
    EXPECT_LT(walk.seconds, 1);
    EXPECT_GT(walk.fastest, 10);
}
