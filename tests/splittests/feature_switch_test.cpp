/*
 * Checks split tests that switch one feature on or off for a group of players, and the analytics
 * lines that such tests send. Put places the player in a group with a fresh saved state, and the
 * behaviour it returns is then asked directly. Where analytics matter, the recorder is connected
 * before anything is sent, and Take then yields the lines to compare.
 */
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_recorder.h"
#include "splittests/split_test_world.h"

class FeatureSwitchTest : public SplitTestWorld {};

TEST_F(FeatureSwitchTest, OnlyNewPlayersOutsideTheDefaultGroupGetAnotherGame) {
    for (const bool isRunning : {true, false}) {
        EXPECT_TRUE(Put<AdditionalGuestBehavior>("C_gold", true, isRunning).IsAskAdditionalGuest());
        EXPECT_FALSE(Put<AdditionalGuestBehavior>("C_gold", false, isRunning).IsAskAdditionalGuest());
        EXPECT_FALSE(Put<AdditionalGuestBehavior>("A_control", true, isRunning).IsAskAdditionalGuest());
        // The booster is there only while the test runs, so the expected value is isRunning
        // itself. The question about another guest comes out the same in both rounds.
        EXPECT_EQ(Put<PreLevelBoosterBehavior>("C_booster", true, isRunning).IsBoosterAvailable(), isRunning);
        EXPECT_FALSE(Put<PreLevelBoosterBehavior>("C_booster", false, isRunning).IsBoosterAvailable());
    }
    EXPECT_FALSE(Put<MechanicsUnlockBehavior>("A_cont", true, false).BubbleGumIsActive());
    EXPECT_FALSE(Put<MechanicsUnlockBehavior>("B_test", false, false).BubbleGumIsActive());
    EXPECT_TRUE(Put<MechanicsUnlockBehavior>("B_test", true, true).BubbleGumIsActive());
    EXPECT_TRUE(Put<SkinOfferBehavior>("B_avg", true, true).Enabled);
    EXPECT_TRUE(SkinOfferBehavior::IsSkinOfferId("offer_skin_1") && !SkinOfferBehavior::IsSkinOfferId("offer_1"));
}

TEST_F(FeatureSwitchTest, ItIsReportedWhetherTheSpecialUpgradeWasBought) {
    AnalyticsRecorder::Connect();
    auto& test = Put<MechanicsUnlockBehavior>("B_test", true, true);
    const auto report = [&](int level) {
        ProgressNode::GameProgressStats().LocationTotalLevel = level;
        test.SendAnalyticsEvent(false);
        return AnalyticsRecorder::Take();
    };
    const std::string player = "SplitTest: TestName = MechUnlock_2, Group = B_test, UserSource = install, Payer = 0, ";
    UpgradesNode::Data().UpgradesData.clear();
    // The line names the stored total plus one, so 4 becomes lvl_5. With no hotel upgrades saved
    // it has no Conversion part.
    EXPECT_THAT(report(4), testing::ElementsAre(player + "Conversion_Metrics = lvl_5"));
    HotelUpgradesSaveToken& hotel = UpgradesNode::Data().UpgradesData.emplace_back();
    hotel.HotelName = HotelName::WestRoad;
    UpgradeSaveToken& special = hotel.UpgradesData.emplace_back();
    special.upgradeType = HotelUpgradeType::LocationSpecial;
    // An entry for the special upgrade is enough for "show"; "purch" needs a level, which is set
    // below through the same reference.
    EXPECT_THAT(report(12), testing::ElementsAre(player + "Conversion = show, Conversion_Metrics = lvl_13"));
    special.level = 1;
    EXPECT_THAT(report(39), testing::ElementsAre(player + "Conversion = purch, Conversion_Metrics = hotel_1"));
    // A total of 5 sends no line, although the upgrade is still bought.
    EXPECT_THAT(report(5), testing::IsEmpty());
}

TEST_F(FeatureSwitchTest, BoughtChancesAreCounted) {
    AnalyticsRecorder::Connect();
    const auto& test = Put<AdditionalGuestBehavior>("B_hard", true, true);
    for (int i = 0; i < 2; i++) test.SendChanceBought();
    // The number in the line is a running count, 1 for the first purchase and 2 for the second.
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("B_hard install 1 purch", "B_hard install 2 purch"));
}
