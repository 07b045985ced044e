/*
 * Checks what a player gets for a rewarded video: seen to its end, closed early, failed,
 * unavailable or skipped by a developer. The constructor sets up the ads, the recorder and the
 * controller; Start fires the event after which videos can be had; Ask requests one for
 * "FreeLife". The answer arrives at Screen, and the tests compare it with the counter in the
 * profile, the logged errors and the recorded analytics.
 */
#include "services/max_controller.h"

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/startup_events.h"
#include "framework/config/service_configs.h"
#include "platform/stand_in.h"
#include "profile/ads_node.h"
#include "profile/profile_world.h"
#include "profile/settings_node.h"
#include "services/analytics_recorder.h"

class MaxControllerTest : public ProfileTest {
protected:
    MaxControllerTest() {
        // The settings have to name this application: with another InitBundle there are no videos,
        // as a later test shows.
        AdsConfigManager::Main().MaxSettings = {Application::Identifier(), "", "film", "film"};
        AnalyticsRecorder::Connect();
        // Called up before Start, so that the controller is there when the event is fired.
        MaxController::Instance();
        RunFrame();
    }

    void Start() {
        EventsController::Fire(BehaviorsInitializedEvent{});
        Run(0.1);
    }
    void Ask() { MaxController::Instance().TryShowRewardedVideo("FreeLife", Bind<&Screen::OnVideoFinished>(&screen)); }
    static void CloseFilm() {
        SceneObject* button = Scenes::FindObject("film_close");
        ASSERT_TRUE(button);
        button->GetComponent<Button>()->Invoke();
    }

    struct Screen : Tracked {
        std::vector<AdState> answers;
        void OnVideoFinished(AdState state) { answers.push_back(state); }
    } screen;
    Heard<AdFinishedEvent> finished;
};

TEST_F(MaxControllerTest, AVideoSeenToItsEndPaysOnce) {
    Start();
    // Without it the recorder wouldn't be sure to get the "day 0: 1" line.
    AnalyticsNode::Data().IsFirstDayRewardsEventAvailable = true;
    Ask();
    // The film is still running after 4 seconds and over after 6; meanwhile no other video is on
    // offer.
    Run(4);
    EXPECT_TRUE(screen.answers.empty());
    EXPECT_FALSE(MaxController::Instance().IsRewardedVideoAvailable());
    Run(2);
    EXPECT_THAT(screen.answers, testing::ElementsAre(AdState::RewardReceived));
    EXPECT_EQ(AdsNode::Data().RewardedWatchedCounter, 1);
    // Two events for one film, yet the reward and the counter go up just once.
    EXPECT_EQ(finished.events.size(), 2u);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("start FreeLife", "finish FreeLife, number 1", "day 0: 1"));
    EXPECT_TRUE(MaxController::Instance().IsRewardedVideoAvailable());  // the next one
}

TEST_F(MaxControllerTest, AVideoClosedEarlyPaysNothing) {
    Start();
    Ask();
    Run(2);
    CloseFilm();
    // Well past the natural end of the film, so a reward that still came late would be seen.
    Run(6);
    EXPECT_THAT(screen.answers, testing::ElementsAre(AdState::RewardDeclined));
    EXPECT_EQ(AdsNode::Data().RewardedWatchedCounter, 0);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("start FreeLife"));
}

TEST_F(MaxControllerTest, AVideoThatDoesNotAppearPaysNothingAndTheNextOneIsFetched) {
    Start();
    StandIn::Set("videos", StandIn::Mood::Fail);
    Ask();
    Run(0.1);
    EXPECT_THAT(screen.answers, testing::ElementsAre(AdState::RewardDeclined));
    EXPECT_EQ(TakeErrors().size(), 1u);
    // Two tries fit into 6.2 seconds, hence two errors.
    Run(6.2);  // tries again every three seconds
    EXPECT_EQ(TakeErrors().size(), 2u);
    Ask();
    // The answer is there at once, without a frame in between.
    EXPECT_EQ(screen.answers.back(), AdState::AdNotAvailable);
    EXPECT_EQ(TakeErrors().size(), 1u);
    StandIn::Set("videos", StandIn::Mood::Ok);
    // The next try is less than three seconds away, and this time it succeeds.
    Run(3);
    EXPECT_TRUE(MaxController::Instance().IsRewardedVideoAvailable());
}

TEST_F(MaxControllerTest, WithoutServiceThereAreNoVideos) {
    Ask();
    // Changed before Start, so the first Ask fails because nothing has begun and the second
    // because of the wrong bundle.
    AdsConfigManager::Main().MaxSettings.InitBundle = "com.somebody.else";
    Start();
    Ask();
    EXPECT_THAT(screen.answers, testing::ElementsAre(AdState::AdNotAvailable, AdState::AdNotAvailable));
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(MaxControllerTest, DevelopersSkipVideos) {
    SettingsNode::SetSkipAds(true);
    // Skipping doesn't help before the service has started: this is still an error without a
    // reward.
    Ask();
    EXPECT_EQ(TakeErrors().size(), 1u);
    Start();
    Ask();
    Application::SetEditor(true);
    Ask();
    EXPECT_THAT(screen.answers, testing::ElementsAre(AdState::AdNotAvailable, AdState::RewardReceived, AdState::RewardReceived));
    // Two rewards were given, but one of them is counted, and analytics hears of neither.
    EXPECT_EQ(AdsNode::Data().RewardedWatchedCounter, 1);
    EXPECT_TRUE(AnalyticsRecorder::Take().empty());
}
