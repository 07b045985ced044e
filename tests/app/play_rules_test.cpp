/*
 * Checks which chance ChooseTap picks for a given sight of the level and a given skill. A tap is
 * the index of a chance; the tests change the sight step by step and look at how the index moves.
 */
#include "app/play_rules.h"

#include <gmock/gmock.h>

namespace {

using Kind = Chance::Kind;

// Taps until there is nothing left to do, as if Pellarin took his time.
std::vector<int> Taps(LevelSight sight, const char* skill) {
    std::vector<int> taps;
    while (const std::optional<int> tap = ChooseTap(sight, *PlayerSkill::Find(skill), 0.99)) {
        // The tap becomes a task, so the next choice knows that it is already on the way. Without
        // this the sight would stay the same and the loop would not end.
        sight.tasks.push_back(*tap);
        taps.push_back(*tap);
    }
    return taps;
}

}  // namespace

TEST(PlayRulesTest, PellarinCarriesTwoThingsAtOnce) {
    LevelSight sight{{{Kind::Stock, "drink", 0, 1}, {Kind::Stock, "food", 0, 2}, {Kind::Wish, "food", 20}, {Kind::Wish, "drink", 15}}, {}, {}};
    EXPECT_THAT(Taps(sight, "perfect"), testing::ElementsAre(0, 1, 3, 2));
    EXPECT_THAT(Taps(sight, "slow"), testing::ElementsAre(0, 1));  // plans less

    sight.chances[3].patience = 3;  // no time for a detour
    // The drink goes to chance 3 at once, and the food is fetched only after that.
    EXPECT_THAT(Taps(sight, "perfect"), testing::ElementsAre(0, 3, 1, 2));
    sight.chances[0].stock = 0;
    EXPECT_THAT(Taps(sight, "perfect"), testing::ElementsAre(1, 2));

    // What he carries is no use to anybody.
    sight.hands = {"drink", "drink"};
    sight.chances.pop_back();
    sight.chances.push_back({Kind::Drop, "drink"});
    // The wish for a drink is gone, and the drop has taken its index, 3.
    EXPECT_EQ(ChooseTap(sight, *PlayerSkill::Find("good"), 0.99), 3);
}

TEST(PlayRulesTest, WhoStandsIdleGoesFirst) {
    LevelSight sight{{{Kind::CheckOut, "", 30}, {Kind::CheckIn, "", 20}, {Kind::Stock, "kit", 0, 99}, {Kind::Dirt, "kit"}}, {}, {}, true};
    const PlayerSkill& good = *PlayerSkill::Find("good");
    // The kit is fetched first, then the guest is checked in; without a free room the check-out
    // takes his place.
    EXPECT_EQ(ChooseTap(sight, good, 0.99), 2);
    sight.tasks = {2};
    EXPECT_EQ(ChooseTap(sight, good, 0.99), 1);
    sight.hasFreeRoom = false;
    EXPECT_EQ(ChooseTap(sight, good, 0.99), 0);
    sight.chances.push_back({Kind::PickRoom, ""});
    EXPECT_EQ(ChooseTap(sight, good, 0.99), 4);
    EXPECT_EQ(ChooseTap(sight, good, 0), 0);  // a slip of the finger
    EXPECT_EQ(ChooseTap(sight, *PlayerSkill::Find("perfect"), 0), 4);

    EXPECT_EQ(ChooseTap({}, good, 0), std::nullopt);
    EXPECT_EQ(PlayerSkill::Find("lazy"), nullptr);
}
