/*
 * Checks what the analytics manager passes on to its services. The recorder takes the place of two
 * of them and notes each call as a line of text, so the tests compare whole lists of lines, order
 * included. Connecting it comes first in each test, since it can note only what is sent
 * afterwards.
 */
#include "services/analytics_manager.h"

#include "engine/ui/input.h"
#include "events/records/startup_events.h"
#include "framework/config/inapp_config.h"
#include "framework/levels/goals_config.h"
#include "profile/profile_world.h"
#include "services/analytics_recorder.h"

class AnalyticsManagerTest : public ProfileTest {};

TEST_F(AnalyticsManagerTest, EachServiceHearsOfEverythingInTheirOrder) {
    AnalyticsRecorder::Connect();
    AnalyticsManager::SendCustomEvent("prog1");
    AnalyticsManager::SendCustomEvent("prog2");
    EXPECT_THAT(AnalyticsRecorder::told, testing::ElementsAre("1 prog1", "2 prog1", "1 prog2", "2 prog2"));
}

TEST_F(AnalyticsManagerTest, TotalsIncludeWhatIsReported) {
    AnalyticsRecorder::Connect();
    RealMoneyInapp gems;
    gems.ShopId = "gems_1";
    gems.FixedDollarPrice = 1.5;
    InappConfigManager::Main().RealInApps = {gems};
    // The total grows by the fixed dollar price of the configuration, 1.5, and not by the 1.79
    // euros paid. A product that isn't configured is still reported but adds nothing.
    AnalyticsManager::SendEventRealPurchase("gems_1", "", "EUR", 1.79, 3, "", "", "", "");
    AnalyticsManager::SendEventRealPurchase("unknown", "", "EUR", 1.79, 3, "", "", "", "");
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("gems_1, in all 1.5", "unknown, in all 1.5"));

    // From 59 the next videos are numbers 60 and 61. The count then stops, so the third is
    // reported as 61 again.
    AnalyticsNode::Data().RewardedVideoWatched = 59;
    for (int i = 0; i < 3; i++) AnalyticsManager::SendEventRewardedFinish("FreeLife", 3, "", "", "");
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("finish FreeLife, number 60", "finish FreeLife, number 61", "finish FreeLife, number 61"));
}

TEST_F(AnalyticsManagerTest, LevelsAreReportedWithTheirGoals) {
    AnalyticsRecorder::Connect();
    GoalsConfigManager::Reload();
    GoalsConfigManager::LevelMainGoal->SetScore(7);
    GoalsConfigManager::InspectorGoal->SetFailed(true);
    // At the start both goals are listed with what they need. After the failure the first list is
    // empty and the second names the gold goal alone.
    for (const char* status : {"start", "fail"}) AnalyticsManager::SendEventProgress("", "Level_03", 2, status, "", "", "");
    const std::string gold = R"({"LevelGoalType":"GetGold","Needed":7})", inspector = R"({"LevelGoalType":"Inspector","Needed":1})";
    EXPECT_THAT(AnalyticsRecorder::Take(),
                testing::ElementsAre("Level_03 start {} [" + gold + "," + inspector + "] []", "Level_03 fail {} [] [" + gold + "]"));
}

TEST_F(AnalyticsManagerTest, IdlenessIsMeasuredFromTheConsentOn) {
    AnalyticsRecorder::Connect().hashRegenerationTime = 3;
    const Heard<OnHashNeedRegeneration> heard;
    // Longer than the 3 seconds set above, but without consent no idle time is counted.
    Run(5);
    EXPECT_EQ(heard.events.size(), 0u);
    EventsController::Fire(OnGdrpAccepted{});
    Run(2);
    // Four seconds pass between the consent and the next check, but the touch in the middle starts
    // the count anew, so neither half reaches 3.
    Input::TouchBegins(0, {5, 5});
    Input::TouchEnds(0);
    Run(2);
    EXPECT_EQ(heard.events.size(), 0u);
    // 2 + 5 = 7 seconds without a touch hold two full spans of 3.
    Run(5);
    EXPECT_EQ(heard.events.size(), 2u);
}
