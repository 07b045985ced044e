// The first hotel from an empty profile, through taps alone.

#include <ranges>

#include "app/whole_game.h"
#include "engine/base/jobs.h"
#include "engine/base/random.h"
#include "engine/draw/screen.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "profile/balance_node.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

namespace {

class WholeHotelTest : public WholeGameTest {
protected:
    WholeHotelTest() {
        Boot();
        player.Run("home");
    }
    // A thousand taps a minute, wherever they fall.
    void TapAround(int taps) {
        for (int i = 0; i < taps; i++) player.Touch({Random::Range(0.0f, Screen::Size().x), Random::Range(0.0f, Screen::Size().y)});
    }
};

}  // namespace

TEST_F(WholeHotelTest, ItsLevelsAreWonOneByOneAndPayForUpgrades) {
    const int levels = LevelConfigManager::Instance()->GetMaxAmountOfLevelInLocationWithCurrendDifficulty(ProgressNode::GameProgressStats());
    EXPECT_GE(levels, 15);
    for (int level = 1; level <= levels; level++) {
        SCOPED_TRACE(level);
        // Five tries at most, and no further one once the level is passed. The exact comparison
        // after the loop also fails if one win were counted as two levels.
        for (int tries = 0; tries < 5 && ProgressNode::TotalLevelsPassed() < level; tries++)
            ASSERT_NO_THROW(Do({"level", "play perfect", "wait 4", "home"}));
        ASSERT_EQ(ProgressNode::TotalLevelsPassed(), level);
        ASSERT_NO_THROW(Do({"upgrade", "clock 9000", "wait 1.1", "home"}));  // he comes back when it has arrived
    }
    EXPECT_EQ(ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress->Difficulty, LevelDifficulty::Normal);
    int upgrades = 0;
    // Adds up levels, not items: one item at level 2 and two at level 1 make 4.
    for (const UpgradeSaveToken& upgrade : UpgradesNode::GetUpgradesDataForHotel(HotelName::WestRoad)->UpgradesData) upgrades += upgrade.level;
    EXPECT_GE(upgrades, 4);
}

// Guests of the first level wait for ever, those of the second don't.
TEST_F(WholeHotelTest, ALevelThatNobodyPlaysIsLost) {
    // "within 0" leaves no time to wait, so the level must be won when the play command returns.
    // The second level is left alone until it is lost, then played again and won.
    ASSERT_NO_THROW(Do({"level", "play perfect", "home", "level", "until lost within 200", "wait 4", "home", "level", "play perfect", "until won within 0"}));
}

TEST_F(WholeHotelTest, ALevelThatACrashEndsCostsNoLife) {
    ASSERT_NO_THROW(Do({"jump Island 3", "level", "play good for 5"}));
    EXPECT_EQ(LivesNode::Lives(), LivesNode::MaxLives() - 1);
    const int gems = BalanceNode::GetResourceCount(ResourceType::Gems);
    BalanceNode::RemoveGems(1, true);  // for a clean room
    ASSERT_NO_THROW(Do({"wait 1"}));
    // Background jobs must end first, or the profile could be read back from the disk while they
    // are still at work.
    Jobs::WaitForAll();
    ProfileManager::Forget();  // only what is on the disk is left
    EXPECT_EQ(LivesNode::Lives(), LivesNode::MaxLives());
    // The gem spent inside the level comes back as well: neither it nor the life counts when the
    // level has no end.
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), gems);
}

TEST_F(WholeHotelTest, AScriptJumpsToALevelWithoutPlayingThoseBefore) {
    ASSERT_NO_THROW(Do({"jump WestRoad 5", "level", "play perfect", "until won within 0", "home"}));
    // The jump to level 5 counts the 4 before it as passed, and the win makes 5.
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 5);
    EXPECT_THROW(player.Run("jump WestRoad 999"), ScriptError);

    ASSERT_NO_THROW(Do({"jump SnowBall 2", "jump Island 3"}));  // out of the live event, and not back to where he came from
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::Island);
}

TEST_F(WholeHotelTest, GuestsOfEachLiveEventAreServed) {
    ASSERT_NO_THROW(Do({"jump WestRoad 42"}));  // the hotel's second round, which the events don't have
    for (const GameEventsConfig::EventConfig& event : GameEventsConfigManager::Main().EventsConfig) {
        SCOPED_TRACE(EnumName(event.EventName));
        // The count of all levels is also the number of the last one. The string has a name
        // because Do gets only a pointer to its text.
        const std::string jump = "jump " + EnumName(event.EventName) + " " + std::to_string(LevelCount(event.EventChapters));
        ASSERT_NO_THROW(Do({jump.c_str(), "level", "play perfect for 60"}));
        EXPECT_TRUE(GameEventsNode::IsInsideEvent());
        EXPECT_GT(GoalsConfigManager::GuestsServedGoal->GuestsServed(), 0);
    }
}

TEST_F(WholeHotelTest, ALevelThatTeachesCanBeTriedAgain) {
    const LevelConfigManager& levels = *LevelConfigManager::Instance();
    // A target of 999 is out of reach, so even perfect play loses and the level has to be tried
    // twice. The pointer leads into the configuration itself, so the change holds for both tries.
    levels.FindLevelInfo(levels.GetLevelByNumberInDifficulty(HotelName::WestRoad, LevelDifficulty::Starting, 5))->GoalTargetValue = 999;
    ASSERT_NO_THROW(Do({"jump WestRoad 5", "level", "play perfect", "until lost within 0", "wait 4", "home"}));
    ASSERT_TRUE(ProgressNode::IsTutorialEventCompleted("Level_05_Tutor"));
    ASSERT_NO_THROW(Do({"level", "play perfect for 60"}));
    EXPECT_GT(GoalsConfigManager::GuestsServedGoal->GuestsServed(), 0);
}

TEST_F(WholeHotelTest, EachLessonOfTheLaterHotelsIsTaught) {
    std::set<std::string> missed;  // so far: what may be missed is taught in two levels
    for (const LocationSettings& hotel : LevelConfigManager::Main().Locations | std::views::drop(1)) {
        if (hotel.IsComingSoon) continue;
        // Counts through all chapters and difficulties of the hotel, as "jump" does. Levels
        // without a lesson count too, which is why it grows before they are skipped: the third
        // level after a chapter of 10 is number 13.
        int number = 0;
        for (const DifficultyChapters& difficulty : hotel.Difficulties)
            for (const ChapterSettings& chapter : difficulty.Chapters)
                for (const LevelSettings& level : chapter.Levels) {
                    number++;
                    if (level.TutorBehavior.empty()) continue;
                    SCOPED_TRACE(level.TutorBehavior);
                    const std::string jump = "jump " + EnumName(hotel.Name) + " " + std::to_string(number);
                    // A failed ASSERT leaves the lambda alone, so the loop goes on with the next
                    // level.
                    const auto play = [&] { ASSERT_NO_THROW(Do({"clock 9000", jump.c_str(), "level", "play good"})); };
                    play();
                    if (!ProgressNode::IsLastSessionWon) play();  // who has lost is taught again
                    // A lesson missed in one level is struck off again if a later level with the
                    // same lesson teaches it; whatever remains at the end was taught nowhere.
                    if (ProgressNode::IsTutorialEventCompleted(level.TutorBehavior)) missed.erase(level.TutorBehavior);
                    else missed.insert(level.TutorBehavior);
                }
    }
    EXPECT_THAT(missed, testing::IsEmpty());
}

// Through the window that announces it.
TEST_F(WholeHotelTest, TheLastWinOfEachHotelLeadsIntoTheNext) {
    std::vector<LocationSettings>& hotels = LevelConfigManager::Main().Locations;
    // Stops at the last hotel or before the first that is still to come, since each round needs a
    // next one to lead into.
    for (std::size_t i = 0; i + 1 < hotels.size() && !hotels[i + 1].IsComingSoon; i++) {
        SCOPED_TRACE(EnumName(hotels[i].Name));
        std::vector<ChapterSettings>& chapters = hotels[i].Difficulties.front().Chapters;
        chapters.back().Levels.back().GoalTargetValue = 1;
        const std::string last = std::to_string(LevelCount(chapters));
        ASSERT_NO_THROW(player.Run("jump " + EnumName(hotels[i].Name) + " " + last));
        EXPECT_FALSE(hotels[i + 1].LocationUnlockProgress.IsOpenByProgress(true));
        ASSERT_NO_THROW(Do({"level", "play perfect", "until won within 0", "wait 4", "home"}));
        EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), hotels[i + 1].Name);
    }
}

TEST_F(WholeHotelTest, NothingOfAHotelStaysBehindInTheNext) {
    player.Run("jump ForestLake 5");
    std::vector<std::size_t> components;
    for (int i = 0; i < 4; i++) {
        ASSERT_NO_THROW(Do({"travel Island", "travel WestRoad", "travel ForestLake"}));
        components.push_back(Scenes::FindAll<Component>().size());
    }
    // Compares the fourth round with the second. The first is left out, as things made once and
    // then kept would look like something left behind.
    EXPECT_EQ(components.back(), components[1]);
    EXPECT_EQ(ProgressNode::GameProgressStats().LevelInChapter, 4);
}

TEST_F(WholeHotelTest, RandomTapsDoNoHarm) {
    // The empty way taps in the menu itself, the others begin further inside the game. After each
    // of them "home" must still work and no balance may be below zero.
    for (const auto& way : std::vector<std::vector<const char*>>{{}, {"tap gems/plus"}, {"tap upgrades/button"}, {"level"}, {"level", "play"}}) {
        for (const char* command : way) player.Run(command);
        TapAround(300);
        ASSERT_NO_THROW(player.Run("home"));
        EXPECT_GE(BalanceNode::GetResourceCount(ResourceType::Gold), 0);
        EXPECT_GE(BalanceNode::GetResourceCount(ResourceType::Gems), 0);
    }
}
