/*
 * Checks what the game timers count as play time and which milestones they send to analytics. The
 * fixture records the events and sets the first launch and a session count of 4, which reappears
 * in the reports.
 */
#include "engine/core/world.h"
#include "profile/analytics_node.h"
#include "profile/profile_world.h"
#include "services/analytics_recorder.h"

class PlayTimeTest : public ProfileTest {
protected:
    PlayTimeTest() {
        AnalyticsRecorder::Connect();
        analytics.FirstLaunchTime = Start;
        analytics.SessionsCounter = 4;
        analytics.IsFirstDayRewardsEventAvailable = true;
        RunFrame();
    }

    AnalyticsDataContainer& analytics = AnalyticsNode::Data();
};

TEST_F(PlayTimeTest, MinutesAndHoursAreReportedOnce) {
    timers->StartGameTimer();
    timers->StartGameTimer();  // the clock was set anew: a second is still counted once
    // Three ticks carry each value over a mark: 58 to 61 passes one minute, 3538 to 3541 passes 59
    // minutes, 3598 to 3601 one hour and 7199 to 7202 two hours.
    for (const int seconds : {58, 3538, 3598, 7199}) {
        analytics.GameplaySeconds = seconds;
        Run(3.1);
        EXPECT_EQ(analytics.GameplaySeconds, seconds + 3);
    }
    // Beyond the two-hour mark nothing is reported again.
    analytics.GameplaySeconds = 7300;
    Run(2);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("time 1 4 -1 -1 -1", "time 59 4 -1 -1 -1", "time_1h_d0", "time_2h_d0"));
}

TEST_F(PlayTimeTest, NewDaysAreReportedWhenTheGameStarts) {
    analytics.GameplaySeconds = 600;
    // The shifts add up to 0.9, 1.1, 1.3 and 2.3 days, so only the second and fourth start enter a
    // new day. The 10 in the reports is 600 seconds in minutes.
    for (const double days : {0.9, 0.2, 0.2, 1.0}) {
        DeviceTime::Shift(TimeSpan::FromDays(days));
        timers->StartGameTimer();
    }
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("time -1 -1 1 10 4", "time -1 -1 2 10 4"));
}

TEST_F(PlayTimeTest, TimeInTheBackgroundIsNoPlayTime) {
    timers->StartGameTimer();
    Run(10.1);
    EXPECT_EQ(timers->GetTotalTimeInGame(), 10);
    World::Pause(true);
    Run(20);
    World::Pause(false);
    Run(5.1);
    // Written at the pause and unchanged since, while the running total goes on to 15 without the
    // 20 seconds in between.
    EXPECT_EQ(analytics.TimeInGame, 10);
    EXPECT_EQ(timers->GetTotalTimeInGame(), 15);
    EXPECT_EQ(analytics.GameplaySeconds, 15);
}
