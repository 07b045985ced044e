#include "framework/session/level_rules.h"

#include <gtest/gtest.h>

#include "framework/levels/level_goals.h"

namespace {

struct Goal : LevelGoalBase {
    bool complete, finishing, continuing, active;
    Goal(bool complete, bool finishing, bool continuing, bool active = true) : complete(complete), finishing(finishing), continuing(continuing), active(active) {}

    LevelGoalType Type() const override { return LevelGoalType::None; }
    bool IsGoalComplete() const override { return complete; }
    bool IsFinishingLevel() const override { return finishing; }
    bool CanContinueLevel() const override { return continuing; }
    bool IsActiveOnLevel() const override { return active; }
    void Reset() override {}
};

LevelOutcome Judge(std::initializer_list<Goal> goals) {
    LevelGoals all;
    // The list holds shared pointers, so each goal is copied; the constants in the test can be
    // used again in several calls.
    for (const Goal& goal : goals) all.push_back(std::make_shared<Goal>(goal));
    return JudgeLevel(all);
}

}  // namespace

TEST(LevelRulesTest, WhenALevelEnds) {
    // The level goes on while no goal finishes it and one can continue, even if all are met. A
    // finishing goal outranks that: the result is then Won if the active goals are complete,
    // otherwise Lost. Inactive goals are left out, and an empty list is won.
    const Goal open(false, false, false), met(true, false, false), metWithGuestsToCome(true, false, true), broken(false, true, false), lastGuestGone(true, true, false);
    EXPECT_EQ(Judge({open, metWithGuestsToCome}), LevelOutcome::GoesOn);
    EXPECT_EQ(Judge({met, metWithGuestsToCome}), LevelOutcome::GoesOn);
    EXPECT_EQ(Judge({met, lastGuestGone}), LevelOutcome::Won);
    EXPECT_EQ(Judge({open, lastGuestGone}), LevelOutcome::Lost);
    EXPECT_EQ(Judge({met, broken, metWithGuestsToCome}), LevelOutcome::Lost);
    EXPECT_EQ(Judge({met, Goal(false, true, true, false)}), LevelOutcome::Won);  // one that the level doesn't have
    EXPECT_EQ(Judge({}), LevelOutcome::Won);
}

TEST(LevelRulesTest, WhatAWonLevelPays) {
    const LevelEarnings earnings{100, 7, 3, 2};
    // 7 * 1, 3 * 4, 2 * 4 and 2 * 20 are added to the 100, which makes 167. The flag doubles the
    // whole sum, not just the base.
    EXPECT_EQ(GoldOfWonLevel(earnings, {1, 4, 4, 20}, 2, false), 100 + 7 + 12 + 8 + 40);
    EXPECT_EQ(GoldOfWonLevel(earnings, {1, 4, 4, 20}, 2, true), 2 * 167);
    EXPECT_EQ(GoldOfWonLevel(earnings, {0, 0, 0, 20}, 0, false), 100);
}

TEST(LevelRulesTest, WhoMayDoubleAReward) {
    for (const int levels : {1, 2, 3, 6}) {
        EXPECT_TRUE(MayDoubleReward(false, 3, levels, false));
        // With 3 as the second argument, 3 and 6 levels pass, 2 don't, and 1 passes only with the
        // last flag set. With 0 only that exception is left.
        EXPECT_EQ(MayDoubleReward(true, 3, levels, true), levels != 2) << levels;
        EXPECT_EQ(MayDoubleReward(true, 3, levels, false), levels >= 3) << levels;
        EXPECT_EQ(MayDoubleReward(true, 0, levels, true), levels == 1) << levels;
        EXPECT_TRUE(MayDoubleReward(true, -1, levels, false));
    }
}
