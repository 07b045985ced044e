#include <nlohmann/json.hpp>

#include "engine/trees/tree_variable.h"
#include "events/records/level_events.h"
#include "profile/pets_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_recorder.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

class FeatureSwitchTest : public ProfileTest {
protected:
    // The player is put into the group: as one who takes part, or because the test ended with this result.
    template <class Test>
    static Test& Put(const char* group, bool isNew, bool isRunning) {
        Test& test = *BehaviorsManager::GetBehavior<Test>();
        test.IsNew = isNew;
        test.isTesting = false;
        test.ProcessConfig({{"Variants", {{group, {{"Weight", 1}}}}}, {"TestResult", group}, {"TestingNow", isRunning},
                            {"AnalyticsEnabled", true}, {"Source", "InstallAndUpdate"}});
        return test;
    }
};

TEST_F(FeatureSwitchTest, OnlyNewPlayersOutsideTheDefaultGroupGetAnotherGame) {
    for (const bool isRunning : {true, false}) {
        EXPECT_TRUE(Put<AdditionalGuestBehavior>("C_gold", true, isRunning).IsAskAdditionalGuest());
        EXPECT_FALSE(Put<AdditionalGuestBehavior>("C_gold", false, isRunning).IsAskAdditionalGuest());
        EXPECT_FALSE(Put<AdditionalGuestBehavior>("A_control", true, isRunning).IsAskAdditionalGuest());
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
    EXPECT_THAT(report(4), testing::ElementsAre(player + "Conversion_Metrics = lvl_5"));
    HotelUpgradesSaveToken& hotel = UpgradesNode::Data().UpgradesData.emplace_back();
    hotel.HotelName = HotelName::WestRoad;
    UpgradeSaveToken& special = hotel.UpgradesData.emplace_back();
    special.upgradeType = HotelUpgradeType::LocationSpecial;
    EXPECT_THAT(report(12), testing::ElementsAre(player + "Conversion = show, Conversion_Metrics = lvl_13"));
    special.level = 1;
    EXPECT_THAT(report(39), testing::ElementsAre(player + "Conversion = purch, Conversion_Metrics = hotel_1"));
    EXPECT_THAT(report(5), testing::IsEmpty());
}

TEST_F(FeatureSwitchTest, BoughtChancesAreCounted) {
    AnalyticsRecorder::Connect();
    const auto& test = Put<AdditionalGuestBehavior>("B_hard", true, true);
    for (int i = 0; i < 2; i++) test.SendChanceBought();
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("B_hard install 1 purch", "B_hard install 2 purch"));
}

TEST_F(FeatureSwitchTest, TheHardLevelGetsEasierWithThePetOrAfterManyTries) {
    LevelSettings& level = LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters[0].Levels[0];
    Heard<GameGiveup> givenUp;
    TreeVariables director;
    const auto times = [&] {
        std::vector<float> values;
        for (const char* name : {"SpawnTimeGroup1_Max", "SpawnTimeGroup1_Min", "SpawnTimeGroup2_Max", "SpawnTimeGroup2_Min"})
            values.push_back(director.Get<float>(name));
        return values;
    };
    auto& test = Put<PetGumBehavior>("C_norm", true, true);
    EXPECT_FALSE(test.OnLevelLost(director));  // an ordinary level
    level.LevelBehavior = test.Pet_HardLevelString;
    for (int i = 0; i < 2; i++) EXPECT_TRUE(test.OnLevelLost(director));
    EXPECT_THAT(times(), testing::ElementsAre(1, 1, 1, 1));
    EXPECT_FALSE(test.OnLevelLost(director));
    EXPECT_THAT(times(), testing::ElementsAre(3, 1, 8, 5));
    EXPECT_EQ(givenUp.events.size(), 2u);

    test.CurrentVariant = static_cast<int>(PetGumGroup::B_pwall);
    test.OnLevelSetUp(director);
    EXPECT_THAT(times(), testing::ElementsAre(1, 1, 1, 1));
    PetsNode::Data().CurrentSelectedPet = PetType::RedPanda;
    test.OnLevelSetUp(director);
    EXPECT_THAT(times(), testing::ElementsAre(2, 1, 7, 4));

    test.CurrentVariant = static_cast<int>(PetGumGroup::D_SoftLevelLock);
    EXPECT_FALSE(test.OnLevelLost(director));

    AnalyticsRecorder::Connect();
    test.SetPetConversionState("purch");
    ProgressNode::GameProgressStats().LocationTotalLevel = 3;
    test.SendAnalyticsEvent(false);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre(testing::HasSubstr("Conversion = purch, Conversion_Metrics = lvl_4")));
}
