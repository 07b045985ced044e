/*
 * Checks the wheel's odds, its growing jackpot and what is left after a kill, on four sectors that
 * the fixture writes into the shared configuration. The tests see a payout as a difference in the
 * gem balance, so they read it before and after the turn.
 */
#include <map>

#include "profile/balance_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/profile_world.h"

namespace {

// One gem, nothing, two gems, the jackpot.
class FortuneWheelTest : public ProfileTest {
protected:
    FortuneWheelTest() {
        const auto gems = [](int count, int weight) {
            FortuneWheelConfig::RewardInfo reward;
            reward.Resources = {{ResourceType::Gems, count}};
            reward.Weight = weight;
            return reward;
        };
        FortuneWheelConfig::RewardInfo jackpot;
        jackpot.IsJackpot = true;
        jackpot.Weight = 10;
        // The weights add up to 100 and so read as percentages: 60, 0, 30 and 10.
        config.LocationsRewards = {{{gems(1, 60), gems(50, 0), gems(2, 30), jackpot}}};
        config.GemsToJackpotPerSpin = 3;
        config.MinimumLevelJackpot = 4;
        config.MaximumLevelJackpot = 6;
    }

    static int Gems() { return BalanceNode::GetResourceCount(ResourceType::Gems); }

    FortuneWheelConfig& config = FortuneWheelConfigManager::Main();
};

}  // namespace

TEST_F(FortuneWheelTest, TheSharesAreThoseOfTheTable) {
    config.MinimumLevelJackpot = 0;
    std::map<int, int> times;
    for (int i = 0; i < 10'000; i++) times[FortuneWheelNode::Draw().sector]++;
    // Of 10,000 draws 60% are 6,000, with a standard deviation of about 49, so the margin is some
    // three deviations wide.
    EXPECT_NEAR(times[0], 6000, 150);
    EXPECT_EQ(times[1], 0);
    EXPECT_NEAR(times[2], 3000, 150);
    EXPECT_NEAR(times[3], 1000, 100);
}

TEST_F(FortuneWheelTest, TheJackpotComesWithinItsTurnsAndPaysThemAll) {
    for (int round = 0; round < 30; round++) {
        // The balance is read again after a turn without the jackpot, so it ends as the one just
        // ahead of the winning turn.
        int turns = 1, before = Gems();
        for (; !FortuneWheelNode::Turn(false).reward.IsJackpot; turns++) before = Gems();
        ASSERT_GE(turns, 4);
        ASSERT_LE(turns, 6);
        // A jackpot on the fifth turn pays 5 * 3 = 15 gems.
        ASSERT_EQ(Gems() - before, turns * 3);
        ASSERT_EQ(FortuneWheelNode::Jackpot(), 0);
    }
}

TEST_F(FortuneWheelTest, AKillInMidTurnCostsNeitherTheTurnNorThePrize) {
    for (const bool isWritten : {false, true}) {
        const FortuneWheelPrize prize = FortuneWheelNode::Turn(true);
        if (isWritten) ProfileManager::Save(false);
        Jobs::WaitForAll();
        ProfileManager::Forget();
        EXPECT_EQ(FortuneWheelNode::FreeSpins(), isWritten ? 2 : 3);
        // A first turn is below the minimum of 4 for the jackpot, whose reward has no resources,
        // so index 0 exists here.
        EXPECT_EQ(Gems(), 20 + (isWritten ? prize.reward.Resources[0].Value : 0));
    }
}
