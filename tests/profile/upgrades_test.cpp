/*
 * Follows one upgrade through its ways to a higher level: bought, granted, delivered after a wait,
 * or recommended to the player. The fixture builds the hotel's configuration in memory, and the
 * tests change the saved token of the kettle and the player's progress against it. Levels count
 * from 0, so four of them end at 3, and the difficulty can end them earlier.
 */
#include "profile/upgrades_node.h"

#include "events/records/meta_events.h"
#include "framework/config/hotel_upgrade.h"
#include "profile/balance_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"

// A hotel with a kettle of four levels, of which the last opens at Normal.
class UpgradesTest : public ProfileTest {
protected:
    UpgradesTest() {
        kettle.upgradeType = HotelUpgradeType::DrinkGenerator;
        kettle.upgradeLevels.resize(4);
        for (int level = 0; level < 4; level++) {
            kettle.upgradeLevels[level].productionTime = 7.0f - static_cast<float>(level);
            kettle.upgradeLevels[level].defaultPrice = {{ResourceType::Gold, 60}};
            kettle.upgradeLevels[level].deliveryTimeMinutes = 30.5f;
        }
        kettle.upgradeLevels[3].showUpgradeAtDifficulty = LevelDifficulty::Normal;
        auto set = std::make_unique<HotelUpgradesAsset>();
        set->hotelName = HotelName::WestRoad;
        // The set points to the fixture's own kettle, so a test that changes the kettle changes
        // the configuration too.
        set->setOfUpgradesForHotel = {&kettle};
        // The first number is the progress from which an entry counts, the last the level it
        // recommends.
        set->upgradeRecommendations = {{0, 0, HotelUpgradeType::DrinkGenerator, 1}, {3, 0, HotelUpgradeType::DrinkGenerator, 2}};
        // Has to be taken before the set is moved away. The object keeps its address when the
        // pointer changes owner, so Current stays valid.
        HotelUpgradesAsset::Current = set.get();
        Assets::Add(std::move(set), "upgrades/WestRoad");
    }

    static UpgradeSaveToken& Kettle() { return *UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0); }
    static void LevelUp() { UpgradesNode::LevelUpUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0); }

    HotelGeneratorUpgrade kettle;
};

TEST_F(UpgradesTest, LevelsEndWhereTheDifficultyDoes) {
    const Heard<UpgradeObtainedEvent> heard;
    EXPECT_TRUE(UpgradesNode::CanBuyUpgrade(kettle, Kettle(), false));
    // Starting from 0, two calls raise the level and two change nothing, as level 3 is closed
    // until Normal. The event is still fired for each of the four.
    for (int i = 0; i < 4; i++) LevelUp();
    EXPECT_EQ(Kettle().level, 2);
    EXPECT_EQ(heard.events.size(), 4u);
    EXPECT_FALSE(UpgradesNode::CanBuyUpgrade(kettle, Kettle(), false));
    ProgressNode::GameProgressStats().Difficulty = LevelDifficulty::Normal;
    EXPECT_TRUE(UpgradesNode::CanBuyUpgrade(kettle, Kettle(), false));
    // Leaves 100 - 41 = 59 gold, one less than the price.
    BalanceNode::RemoveResource(41, ResourceType::Gold);
    EXPECT_FALSE(UpgradesNode::CanBuyUpgrade(kettle, Kettle(), false));
}

TEST_F(UpgradesTest, WhatIsGrantedNamesItsLevelAndNeverTakesAny) {
    const auto grant = [](HotelName hotel, int level) { UpgradesNode::Grant({hotel, HotelUpgradeType::DrinkGenerator, 0, level}); };
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    UpgradesNode::Data().UpgradesData = {{HotelName::WestRoad, {}, 0}};  // a new version has brought the kettle
    // Pairs of the level granted and the level expected, run one after the other on the same
    // kettle. A repeated or lower grant changes nothing, and 9 is cut to the last level, 3.
    for (const auto& [given, expected] : {std::pair{2, 2}, {2, 2}, {1, 2}, {9, 3}}) {
        grant(HotelName::WestRoad, given);
        EXPECT_EQ(Kettle().level, expected);
    }
    grant(HotelName::None, 1);  // a newer version may have sold it
    EXPECT_EQ(UpgradesNode::Data().UpgradesData.size(), 1u);
}

TEST_F(UpgradesTest, ASavedLevelThatIsNoMoreCountsAsTheLastOne) {
    Kettle().level = 9;
    UpgradesNode::CheckForConfigUpdates(HotelName::WestRoad, *HotelUpgradesAsset::Of(HotelName::WestRoad));
    // The end of the list counts here, not the difficulty, which would have stopped LevelUp at 2.
    EXPECT_EQ(Kettle().level, 3);
}

TEST_F(UpgradesTest, ADeliveryArrivesAndWaitsForThePlayer) {
    const Heard<UpgradeDeliveryCompletedEvent> heard;
    timers->StartTimersFromSave();
    UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::DrinkGenerator, 0);
    // 30.5 minutes are 1830 seconds.
    EXPECT_NEAR(Kettle().deliveryTimer->LeftTime().TotalSeconds(), 1830, 1);
    ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationUnlocked = true;
    EXPECT_NEAR(UpgradesNode::GetClosestDeliveryTime(true).TotalMinutes(), 30.5, 0.1);
    // Half an hour later some 30 seconds are left. That is given as no time at all, yet the
    // delivery isn't ready.
    Restart(TimeSpan(0, 30, 0));
    EXPECT_EQ(UpgradesNode::GetClosestDeliveryTime(true), TimeSpan());  // less than a minute
    EXPECT_FALSE(UpgradesNode::HaveAnyReadyDelivery(HotelName::WestRoad));
    // The delivery ends while the game is closed and is announced at this start. The next restart
    // must not announce it again.
    Restart(TimeSpan(1, 0, 0));
    EXPECT_EQ(heard.events.size(), 1u);
    Restart(TimeSpan(1, 0, 0));
    EXPECT_EQ(heard.events.size(), 1u);
    // With false the call just tells what has arrived and the level stays 0. With true it hands
    // the upgrade over, once: the call after that finds nothing.
    EXPECT_EQ(UpgradesNode::ReceiveDeliveredUpgrades(HotelName::WestRoad, false).size(), 1u);
    EXPECT_EQ(Kettle().level, 0);
    EXPECT_EQ(UpgradesNode::ReceiveDeliveredUpgrades(HotelName::WestRoad, true).at(0).level, 1);
    EXPECT_TRUE(UpgradesNode::ReceiveDeliveredUpgrades(HotelName::WestRoad, true).empty());
    EXPECT_EQ(Kettle().level, 1);
    EXPECT_FALSE(UpgradesNode::HaveAnyReadyDelivery(HotelName::Island));
}

TEST_F(UpgradesTest, WhoPaysTwiceForALevelGetsTheNextOneOrTheMoneyBack) {
    const int gold = BalanceNode::GetResourceCount(ResourceType::Gold);
    UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::DrinkGenerator, 0);
    // The kettle was on its way to level 1, which this call gives at once. The delivery isn't lost
    // but now brings level 2.
    LevelUp();  // sold in an offer
    EXPECT_EQ(Kettle().level, 1);
    EXPECT_EQ(Kettle().deliveredLevel, 2);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), gold);
    // Takes level 2 as well, and at this difficulty there is no further level for the delivery to
    // bring. It is called off and its price of 60 is paid back.
    LevelUp();  // the last one that there is
    EXPECT_EQ(Kettle().level, 2);
    EXPECT_FALSE(Kettle().isDelivering);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), gold + 60);
}

TEST_F(UpgradesTest, RecommendationsFollowThePlayersProgress) {
    EXPECT_EQ(UpgradesNode::CheckForRecommendation()->recommendedLevel, 1);
    LevelUp();
    // Level 1 is reached, and the entry for level 2 waits for a progress of 3.
    EXPECT_EQ(UpgradesNode::CheckForRecommendation(), nullptr);
    ProgressNode::GameProgressStats().LocationTotalLevel = 3;
    EXPECT_EQ(UpgradesNode::CheckForRecommendation()->recommendedLevel, 2);
    // Nothing is recommended while the upgrade is already on its way.
    Kettle().isDelivering = true;
    EXPECT_EQ(UpgradesNode::CheckForRecommendation(), nullptr);
    Kettle().isDelivering = false;  // as if it had been lost on the way
    EXPECT_EQ(UpgradesNode::CheckForRecommendation()->recommendedLevel, 2);
}
