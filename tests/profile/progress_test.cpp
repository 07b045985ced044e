#include "profile/progress_node.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "profile/balance_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/immortality_node.h"
#include "profile/lives_node.h"
#include "profile/profile_world.h"
#include "profile/skins_node.h"

class ProgressTest : public ProfileTest {
protected:
    ProgressTest() { ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationUnlocked = true; }

    static void Win(int levels) {
        for (int i = 0; i < levels; i++) ProgressNode::CompleteLevel();
    }
    static std::string Position() { return ProgressNode::GameProgressStats().ToString(); }
    static const LocationsDataContainer& Hotel(HotelName hotel) { return *ProgressNode::GetLocationDataByName(hotel); }
};

TEST_F(ProgressTest, WonLevelsLeadThroughChaptersAndDifficulties) {
    const struct {
        int wins;
        GameProgressStats position;
        int stars;
    } steps[] = {
        {4, {0, LevelDifficulty::Starting, 0, 4, 4}, 1},
        {1, {0, LevelDifficulty::Starting, 1, 0, 5}, 1},
        {2, {0, LevelDifficulty::Normal, 0, 0, 7}, 2},
        {2, {0, LevelDifficulty::Normal, 0, 2, 9}, 3},
        {1, {0, LevelDifficulty::Normal, 0, 2, 10}, 3},  // nothing follows
    };
    const Heard<LevelCompletedEvent> heard;
    for (const auto& step : steps) {
        Win(step.wins);
        EXPECT_EQ(Position(), step.position.ToString());
        EXPECT_EQ(ProgressNode::GetCurrentAmountOfStarsOnLocation(), step.stars) << Position();
    }
    EXPECT_EQ(heard.events.size(), 10u);
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 10);
    EXPECT_EQ(ProgressNode::Data().LevelsPassedOfDifficulty[LevelDifficulty::Starting], 7);
    EXPECT_TRUE(ProgressNode::IsLevelsEndedInCurrentLocation());
    EXPECT_TRUE(ProgressNode::CheckAllLevelsEnded());
}

// However the save, or that of an older version, says that the two levels of the last chapter are won.
TEST_F(ProgressTest, WhoeverHasWonAllLevelsGoesOnWithTheFirstNewOne) {
    Win(9);
    std::vector<ChapterSettings>& chapters = LevelConfigManager::Main().Locations[0].Difficulties[1].Chapters;
    const std::vector<ChapterSettings> old = chapters;
    for (const auto& [chapter, level] : {std::pair{0, 2}, {0, 3}, {1, 0}}) {
        for (const int added : {0, 1, 3}) {
            chapters[0].Levels.resize(2 + static_cast<std::size_t>(added));
            ProgressNode::SetLevel({0, LevelDifficulty::Normal, chapter, level, 9});
            ProgressNode::CheckForProgressUpdates();
            EXPECT_EQ(ProgressNode::CheckAllLevelsEnded(), added == 0);
            EXPECT_EQ(Position(), GameProgressStats(0, LevelDifficulty::Normal, 0, 2, 9).ToString()) << chapter << " " << level << " " << added;
        }
    }
    chapters = old;
    // Without a connection two levels may be missing that only the cloud has, or one of a further chapter.
    for (const GameProgressStats& further : {GameProgressStats(0, LevelDifficulty::Normal, 0, 4, 11), {0, LevelDifficulty::Normal, 1, 1, 10}}) {
        ProgressNode::SetLevel(further);
        ProgressNode::CheckForProgressUpdates();
        EXPECT_TRUE(ProgressNode::CheckAllLevelsEnded());
        EXPECT_EQ(Position(), further.ToString());
    }
    ProgressNode::SetLevel({0, LevelDifficulty::Normal, 0, 2, 9});
    chapters.push_back(old[0]);
    ProgressNode::CheckForProgressUpdates();
    EXPECT_EQ(Position(), GameProgressStats(0, LevelDifficulty::Normal, 1, 0, 9).ToString());
}

TEST_F(ProgressTest, AWonLevelGivesTheLifeBackAndTheChaptersGifts) {
    LivesNode::DropLive();
    Win(1);
    EXPECT_EQ(LivesNode::Lives(), 5);
    EXPECT_FALSE(ChapterRewardsNode::IsRewardTime());
    Win(2);
    ASSERT_TRUE(ChapterRewardsNode::IsRewardTime());
    EXPECT_FALSE(ChapterRewardsNode::GetRewardInfo()->IsFinalGift);
    Restart();
    ChapterRewardsNode::GainReward();
    ChapterRewardsNode::GainReward();
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), 27);
    Win(2);
    EXPECT_TRUE(ChapterRewardsNode::GetRewardInfo()->IsFinalGift);
    Win(1);  // the gift that nobody took is gone
    EXPECT_FALSE(ChapterRewardsNode::IsRewardTime());

    GiftSettings rich;
    rich.Immortality = 60;
    rich.Skins = {{"Veruvo", "Festive", false, ""}};
    ChapterRewardsNode::GainReward(&rich);
    EXPECT_TRUE(ImmortalityNode::IsImmortal());
    EXPECT_EQ(SkinsNode::GetSkinCondition("Veruvo", "Festive"), SkinConditionType::Unlocked);
}

TEST_F(ProgressTest, HotelsOpenByProgressAndCloseWhileTheyAreComingSoon) {
    const AtLevelData seventh{HotelName::WestRoad, LevelDifficulty::Starting, 7};
    Win(5);
    EXPECT_FALSE(Hotel(HotelName::Island).LocationUnlocked);
    EXPECT_FALSE(seventh.IsOpenByProgress(false));
    Win(1);
    EXPECT_TRUE(seventh.IsOpenByProgress(false));
    EXPECT_TRUE(seventh.IsCurrentLevel());
    EXPECT_TRUE(Hotel(HotelName::Island).LocationUnlocked);
    EXPECT_EQ(ProgressNode::GetLastOpenedLocation(), HotelName::Island);
    EXPECT_FALSE((AtLevelData{HotelName::None}.IsOpenByProgress(true)));
    Win(1);  // the last one of that difficulty
    EXPECT_TRUE((AtLevelData{HotelName::WestRoad, LevelDifficulty::Starting, 8}.IsOpenByProgress(false)));

    LevelConfigManager::Main().Locations[1].IsComingSoon = true;
    ProgressNode::CheckLocationsForUnlock();
    EXPECT_FALSE(Hotel(HotelName::Island).LocationUnlocked);
}

TEST_F(ProgressTest, EachHotelKeepsItsOwnPosition) {
    Win(3);
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    EXPECT_EQ(ProgressNode::GameProgressStats().LocationIndex, 1);
    Win(1);
    EXPECT_EQ(Hotel(HotelName::Island).LocationProgress->LevelInChapter, 1);
    Restart();
    ProgressNode::SilentlyChangeLocation(HotelName::WestRoad);
    EXPECT_EQ(ProgressNode::GameProgressStats().LevelInChapter, 3);
    EXPECT_EQ(ProgressNode::Data().MaxLocation, HotelName::Island);
    ProgressNode::SilentlyChangeLocation(HotelName::Castle);  // not in the catalogue
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    ProgressNode::ChangeLocation(HotelName::Castle, true);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(ProgressTest, TheHotelKnowsToWhichLevelThePlayerWasSent) {
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    ProgressNode::SetLevel({HotelName::Island, LevelDifficulty::Starting, 0, 2, 2});
    EXPECT_EQ(ProgressNode::GetLocationDataByName(HotelName::Island)->LocationProgress->LevelInChapter, 2);
}

// What a damaged save, or one of a version with more hotels, says about the current position.
TEST_F(ProgressTest, NoHotelLosesItsPositionToADamagedSave) {
    Win(3);
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    Win(1);
    std::string& saved = ProfileManager::Data().Dict["ProgressDataContainer"];
    const Json good = ParseJson(saved, "save");

    Json damaged = good;
    damaged.erase("gameProgressStats");
    saved = damaged.dump();
    Restart();
    EXPECT_EQ(ProgressNode::GameProgressStats().LevelInChapter, 1);

    damaged = good;
    for (const HotelName hotel : {HotelName::None, HotelName::Castle}) {
        damaged["CurrentLocation"] = static_cast<int>(hotel);
        ProfileManager::Data().Dict["ProgressDataContainer"] = damaged.dump();
        Restart();
        ProgressNode::CheckForProgressUpdates();
        EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
        EXPECT_EQ(ProgressNode::GameProgressStats().LevelInChapter, 3);
        EXPECT_EQ(Hotel(HotelName::Island).LocationProgress->LevelInChapter, 1);
    }
}

TEST_F(ProgressTest, GoldIncomeBecomesReadyAlsoWhileTheGameIsClosed) {
    const Heard<LocationGoldIncomeReadyEvent> heard;
    Restart();
    EXPECT_FALSE(Hotel(HotelName::WestRoad).IncomeReady);
    Restart(TimeSpan(0, 59, 0));
    EXPECT_FALSE(Hotel(HotelName::WestRoad).IncomeReady);
    Restart(TimeSpan(0, 2, 0));
    EXPECT_TRUE(Hotel(HotelName::WestRoad).IncomeReady);
    EXPECT_EQ(heard.events.size(), 2u);  // both hotels
    ProgressNode::UnlockLocation(*LevelConfigManager::Instance()->GetLocationInfoByName(HotelName::Island));
    ProgressNode::UnlockLocation(*LevelConfigManager::Instance()->GetLocationInfoByName(HotelName::Island));
    Pass(TimeSpan(2, 0, 0));
    EXPECT_EQ(heard.events.size(), 3u);  // one timer each
}

TEST_F(ProgressTest, OldSavesAreBroughtInLineWithTheCatalogue) {
    Win(4);
    ProgressDataContainer& data = ProgressNode::Data();
    data.LevelsPassedOfDifficulty.clear();
    data.LocationsData.push_back(data.LocationsData.front());
    LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters[0].Levels.resize(4);
    ProgressNode::CheckTimersAfterOffline();
    ProgressNode::CheckForProgressUpdates();
    EXPECT_EQ(data.LocationsData.size(), 2u);
    EXPECT_EQ(ProgressNode::GameProgressStats().ChapterNumber, 1);
    EXPECT_EQ(data.LevelsPassedOfDifficulty[LevelDifficulty::Starting], 4);

    StoredSettings::SetInt("starlevelGoalKey", 1);
    StoredSettings::SetInt("сheckInColorlevelGoalKey", 1);
    EXPECT_TRUE(ProgressNode::IsGoalOpen(LevelGoalType::GetStars));
    EXPECT_TRUE(ProgressNode::IsGoalOpen(LevelGoalType::CheckInColor));
    EXPECT_FALSE(ProgressNode::IsGoalOpen(LevelGoalType::GetLikes));
    EXPECT_FALSE(StoredSettings::Has("starlevelGoalKey"));
    EXPECT_TRUE(ProgressNode::IsGoalOpen(LevelGoalType::GetStars));
}
