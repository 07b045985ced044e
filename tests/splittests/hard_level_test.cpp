/*
 * Checks two split tests that make level 8 harder and ease it again for players who select the
 * clock or a pet, or who have lost often enough. The fixture builds a small level table with the
 * clock as its one passive and places the player on level 8. Put then changes the shared table,
 * and the spawn times that a behaviour writes into the director variables are read back through
 * Times.
 */
#include "engine/trees/tree_variable.h"
#include "events/records/level_events.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/progress_node.h"
#include "services/analytics_recorder.h"
#include "splittests/split_test_world.h"

class HardLevelTestTest : public SplitTestWorld {
protected:
    HardLevelTestTest() {
        std::vector<ChapterSettings>& chapters = LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters;
        // Nine levels let the tests stand on level 8 and on the one after it.
        chapters[0].Levels.resize(9);
        for (LevelSettings& level : chapters[0].Levels) level.LevelScene = "Hotel_01";
        PassivesConfigManager::Main().Passives.resize(1);
        PassivesConfigManager::Main().Passives[0].PassiveType = PassivesType::Clock;
        PassivesConfigManager::Main().Passives[0].UnlockLevel._levelInHardness = 8;
        StandAt(8);
    }

    static void StandAt(int level) {
        // Progress counts from 0, so StandAt(8) stores 7. The overall stats and the hotel's own
        // progress are set together so that they agree.
        ProgressNode::Data().gameProgressStats->LevelInChapter = ProgressNode::Data().LocationsData[0].LocationProgress->LevelInChapter = level - 1;
    }
    static LevelSettings& Level8() { return LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters[0].Levels[7]; }
    // The order is maximum before minimum, group 1 before group 2. So normalOfB, {2, 1, 7, 4},
    // means 1 to 2 for the first group and 4 to 7 for the second.
    std::vector<float> Times() const {
        std::vector<float> values;
        for (const char* name : {"SpawnTimeGroup1_Max", "SpawnTimeGroup1_Min", "SpawnTimeGroup2_Max", "SpawnTimeGroup2_Min"})
            values.push_back(director.Get<float>(name));
        return values;
    }

    const std::vector<float> hard{1, 1, 1, 1}, normalOfB{2, 1, 7, 4}, normalOfC{3, 1, 8, 5};
    Heard<GameGiveup> givenUp;
    TreeVariables director;
};

TEST_F(HardLevelTestTest, TheClockMakesItEasierAndSoDoManyTries) {
    Level8().LevelBehavior = "Level_08";
    // This has to be a copy taken before Put, because the split test writes its changes into the
    // table entry itself.
    const LevelSettings usual = Level8();
    auto& test = Put<ClockBehavior>("C_norm");
    EXPECT_EQ(Level8().LevelBehavior, "Level_08_PetHard");
    EXPECT_EQ(Level8().GoalTargetValue, 20);
    EXPECT_TRUE(test.LengthensLine(Level8()));
    // The first two losses are handled by the test and leave the times hard. The third returns
    // false and brings the normal times, and only the first two have fired GameGiveup.
    for (int i = 0; i < 2; i++) EXPECT_TRUE(test.OnLevelLost(director));
    EXPECT_EQ(Times(), hard);
    EXPECT_FALSE(test.OnLevelLost(director));  // the second chance follows
    EXPECT_EQ(Times(), normalOfC);
    EXPECT_EQ(givenUp.events.size(), 2u);
    // Emptying the variables shows that the set-up writes the times anew, and that they aren't
    // just left over from the last loss.
    director = {};
    test.OnLevelSetUp(director);  // after a restart, too: tries are counted for good
    EXPECT_EQ(Times(), normalOfC);

    // Setting the variant directly keeps the saved tries, which Put would wipe. In this group they
    // don't help: the times are hard again until the clock is selected.
    test.CurrentVariant = static_cast<int>(ClockGroup::B_pwall);
    test.OnLevelSetUp(director);
    EXPECT_EQ(Times(), hard);
    PassivesNode::Data().CurrentSelectedPassive = PassivesType::Clock;
    test.OnLevelSetUp(director);
    EXPECT_EQ(Times(), normalOfB);
    test.OnLevelLoaded();
    EXPECT_FLOAT_EQ(PassivesConfigManager::GetClockBonusMultiplier(), 1.3f);
    // The clock's bonus depends on the level, 1.3 on level 8 and 1.15 on level 9, so OnLevelLoaded
    // has to run again after the move.
    StandAt(9);
    test.OnLevelLoaded();
    EXPECT_FLOAT_EQ(PassivesConfigManager::GetClockBonusMultiplier(), 1.15f);

    Put<PetGumBehavior>("A_cont");  // then the level is that test's
    Put<ClockBehavior>("C_norm");
    // With PetGumBehavior in a group, even A_cont, the clock test's C_norm leaves the level as it
    // was in the copy taken at the start.
    EXPECT_EQ(Level8().LevelBehavior, usual.LevelBehavior);
    EXPECT_EQ(Level8().GoalTargetValue, usual.GoalTargetValue);
    EXPECT_FALSE(test.OnLevelLost(director));
}

TEST_F(HardLevelTestTest, ThePetDoesTheSame) {
    auto& test = Put<PetGumBehavior>("A_cont");
    EXPECT_FALSE(test.OnLevelLost(director));  // an ordinary level
    // The second Put works on the same behaviour object, so the reference taken above now answers
    // for B_pwall.
    Put<PetGumBehavior>("B_pwall");
    EXPECT_TRUE(test.OnLevelLost(director));
    PetsNode::Data().CurrentSelectedPet = PetType::RedPanda;
    test.OnLevelSetUp(director);
    EXPECT_EQ(Times(), normalOfB);
    test.CurrentVariant = static_cast<int>(PetGumGroup::D_SoftLevelLock);
    EXPECT_FALSE(test.OnLevelLost(director));
}

TEST_F(HardLevelTestTest, TheClockIsFreeInTheEndForThoseWhoKnowIt) {
    PassivesConfig::PassiveInfo& clock = PassivesConfigManager::Main().Passives[0];
    clock.isAutoUnlock = true;
    clock.AutoUnlockLevel._levelInHardness = 9;
    ProgressNode::Data().LocationsData[0].LocationUnlocked = true;
    const auto hasClock = [this](const char* group, int level) {
        Put<ClockBehavior>(group);
        StandAt(level);
        PassivesNode::CheckForConfigUpdates();
        return PassivesNode::IsPassiveUnlocked(PassivesType::Clock);
    };
    // The two cases that must stay locked come first, since nothing here takes an unlock back.
    // Level 8 is one short of AutoUnlockLevel, 9, and A_cont gets nothing even there.
    EXPECT_FALSE(hasClock("A_cont", 9));
    EXPECT_FALSE(hasClock("C_norm", 8));
    EXPECT_TRUE(hasClock("C_norm", 9));
}

TEST_F(HardLevelTestTest, ItIsReportedHowFarPlayersCome) {
    AnalyticsRecorder::Connect();
    auto& pet = Put<PetGumBehavior>("B_pwall");
    auto& clock = Put<ClockBehavior>("A_cont");
    pet.SetConversionState("purch");
    ProgressNode::GameProgressStats().LocationTotalLevel = 3;
    pet.SendAnalyticsEvent(false);
    ProgressNode::GameProgressStats().LocationTotalLevel = 0;
    clock.SendAnalyticsEvent(false);
    // A total of 3 is reported as lvl_4, but 0 stays lvl_0. The clock's conversion state was never
    // set, so its line says nan.
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre(testing::HasSubstr("Conversion = purch, Conversion_Metrics = lvl_4"),
                                                                testing::HasSubstr("Conversion State = nan, Conversion_Metrics = lvl_0")));
}
