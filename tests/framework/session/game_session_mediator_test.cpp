/*
 * Sets up profile and config data by hand and checks the rules that combine the two: the cost of a
 * level in lives, gold percentages, the main coin, the clock passive, the daily reward and the
 * fortune wheel. Most of this is shared static state that the code under test reads directly, so a
 * test writes the profile first and then asks. Within a test, later steps often build on what
 * earlier ones left there.
 */
#include "framework/session/game_session_mediator.h"

#include "framework/config/global_config.h"
#include "framework/config/passives_config.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/level_config_manager.h"
#include "profile/daily_login_node.h"
#include "profile/lives_node.h"
#include "profile/passives_node.h"
#include "profile/progress_node.h"
#include "shared/request_state.h"
#include "world.h"

class GameSessionMediatorTest : public WorldTest {};

TEST_F(GameSessionMediatorTest, TheFirstFiveLevelsOfTheGameAreFree) {
    struct Case {
        GameProgressStats level;
        int lives;
    };
    // The rows share one stock of lives, so their order matters: each number is what remains after
    // the rows before. The first two are free and leave 5. From a fourth value of 5 on, or as soon
    // as one of the first three values moves away from the start, a life is lost: 4, 3, 2, 1.
    for (const Case& start : {Case{{0, LevelDifficulty::Starting, 0, 0, 0}, 5}, Case{{0, LevelDifficulty::Starting, 0, 4, 0}, 5},
                              Case{{0, LevelDifficulty::Starting, 0, 5, 0}, 4}, Case{{0, LevelDifficulty::Starting, 1, 0, 0}, 3},
                              Case{{0, LevelDifficulty::Normal, 0, 0, 0}, 2}, Case{{1, LevelDifficulty::Starting, 0, 0, 0}, 1}}) {
        ProgressNode::GameProgressStats() = start.level;
        GameSessionMediator::DropLive();
        EXPECT_EQ(LivesNode::Lives(), start.lives) << start.level.ToString();
    }
}

TEST_F(GameSessionMediatorTest, AnswersFromTheHotelOfThePlayer) {
    LocationSettings& hotel = *LevelConfigManager::Instance()->GetLocationInfoByName(HotelName::WestRoad);
    hotel.PerfectTimePercentBaseGold = 1;
    hotel.NormalTimePercentBaseGold = 2;
    hotel.BadTimePercentBaseGold = 3;
    // Custom has no percentage of its own here and gets the one for Bad.
    for (const auto& [speed, percent] : {std::pair(RequestSpeed::Perfect, 1), {RequestSpeed::Normal, 2}, {RequestSpeed::Bad, 3}, {RequestSpeed::Custom, 3}})
        EXPECT_EQ(GameSessionMediator::GetGoldPercentBaseGold(speed), percent);

    ProgressNode::GameProgressStats() = {0, LevelDifficulty::Starting, 1, 2, 8};
    ProgressNode::GameProgressStats().CurrentLevelTries = 4;
    // The position with total level 8 leads to the ninth level.
    EXPECT_EQ(GameSessionMediator::GetSessionLevelSetting()->LevelBehavior, "Level_09");
    const GameProgressStats fresh = GameSessionMediator::GetNewCurrentSessionProgress();
    EXPECT_TRUE(fresh.IsSameLevel(ProgressNode::GameProgressStats()));
    EXPECT_EQ(fresh.LocationTotalLevel, 8);
    // The new progress keeps the position but not the four tries.
    EXPECT_EQ(fresh.CurrentLevelTries, 0);
}

TEST_F(GameSessionMediatorTest, TheCoinFollowsTheDifficulty) {
    // There is no main coin until the first reload, so callers before that get null.
    EXPECT_EQ(ResourceConfigManager::CurrentMainCoin(), nullptr);
    for (const auto& [difficulty, coin] : {std::pair(LevelDifficulty::Starting, ResourceType::Gold), {LevelDifficulty::Normal, ResourceType::Silver}}) {
        ProgressNode::GameProgressStats().Difficulty = difficulty;
        // The test reloads after each change of difficulty; the coin is then looked up for the
        // current value.
        ResourceConfigManager::ReloadMainCoinResource();
        EXPECT_EQ(ResourceConfigManager::CurrentMainCoin()->Key, coin);
    }
}

TEST_F(GameSessionMediatorTest, TheClockHelpsOnlyInTheMainGame) {
    EXPECT_FLOAT_EQ(PassivesConfigManager::GetClockBonusMultiplier(), 1);
    PassivesNode::Data().CurrentSelectedPassive = PassivesType::Clock;
    EXPECT_FLOAT_EQ(PassivesConfigManager::GetClockBonusMultiplier(), 1.15f);
    // The passive stays selected, but in an event session the multiplier is 1 again instead of
    // 1.15.
    GameSessionMediator::CurrentSessionType = SessionType::Event;
    EXPECT_FLOAT_EQ(PassivesConfigManager::GetClockBonusMultiplier(), 1);
}

TEST_F(GameSessionMediatorTest, ADailyRewardIsReadyAfterADay) {
    DeviceTime::Set(DateTime(2026, 12, 25, 12, 0, 0), 1000, {});
    EXPECT_FALSE(DailyLoginConfigManager::ReadyToReceive());  // opens in no hotel yet
    GlobalConfigManager::Main().DailyLoginUnlockLevel = {HotelName::WestRoad, LevelDifficulty::Starting, 3};
    // The unlock level is now set, but the player hasn't got there.
    EXPECT_FALSE(DailyLoginConfigManager::ReadyToReceive());

    // A total level of 2 is enough for the unlock level 3. The hotel's own record is unlocked and
    // given the same progress, to agree with the current one.
    ProgressNode::GameProgressStats() = {0, LevelDifficulty::Starting, 0, 2, 2};
    ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationUnlocked = true;
    *ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress = ProgressNode::GameProgressStats();
    struct Case {
        double hours;
        int day;
        bool ready;
    };
    // A calendar day is not enough: 23 hours before noon is yesterday at 13:00, and day 3 still
    // has to wait. On day 0 the same 23 hours are no obstacle. A long absence, such as 72 hours,
    // doesn't forfeit the reward.
    for (const Case& login : {Case{23, 3, false}, Case{23, 0, true}, Case{25, 3, true}, Case{72, 3, true}}) {
        DailyLoginNode::Data().LastLoginDate = DeviceTime::Now() - TimeSpan::FromHours(login.hours);
        DailyLoginNode::Data().CurrentDay = login.day;
        EXPECT_EQ(DailyLoginConfigManager::ReadyToReceive(), login.ready) << login.hours << " hours, day " << login.day;
    }
}

TEST_F(GameSessionMediatorTest, LaterHotelsShareTheLastWheel) {
    auto& wheels = FortuneWheelConfigManager::Main().LocationsRewards;
    wheels.assign(3, {});
    wheels[2].Rewards.resize(2);
    for (const HotelName hotel : {HotelName::ForestLake, HotelName::Space}) {
        ProgressNode::Data().CurrentLocation = hotel;
        // Comparing addresses shows that the last entry itself is returned, not a copy or an equal
        // list.
        EXPECT_EQ(&FortuneWheelConfigManager::GetFull(), &wheels[2].Rewards);
    }
    // The wheel has two rewards, so 2 is one past the last index and gives null.
    EXPECT_EQ(FortuneWheelConfigManager::Get(2), nullptr);
}
