#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"
#include "platform/http_client.h"
#include "platform/stand_in.h"
#include "profile/immortality_node.h"
#include "profile/lives_node.h"
#include "profile/profile_manager.h"
#include "profile/settings_node.h"
#include "world.h"

namespace {

const DateTime Friday(2026, 12, 25, 12, 0, 0);
TimeSpan Hours(int hours) { return TimeSpan(hours, 0, 0); }

}  // namespace

// A device whose clocks we hold, and a web site that knows the time.
class TimeTest : public WorldTest {
protected:
    TimeTest() {
        DeviceTime::Set(Friday, 1000, Hours(2));
        HttpClient::SetStandIn([this](const HttpRequest&) { return HttpResponse{HttpResponse::Result::Success, 200, {{"Date", networkDate}}, {}, {}}; });
        GlobalConfigManager::Main().StorageUrl = "https://cloud";  // its answers carry the time
    }

    // The boot scene's clock and timers, until the clock is ready.
    void Boot() {
        SceneObject& managers = SceneObject::Create("managers");
        managers.AddComponent<TimersManager>();
        managers.AddComponent<TimeHelper>();
        Run(0.1);
    }

    std::string networkDate = "Fri, 25 Dec 2026 12:00:00 GMT";
};

TEST_F(TimeTest, TheDeviceClockDoesNotMatter) {
    EXPECT_EQ(TimeHelper::Now(), Friday + Hours(2));  // what the device says, until the clock is ready
    networkDate = "Fri, 25 Dec 2026 11:30:00 GMT";
    Boot();
    EXPECT_EQ(TimeHelper::Now(), DateTime(2026, 12, 25, 11, 30, 0));
    DeviceTime::Shift(Hours(-100));
    Run(10);
    EXPECT_EQ(TimeHelper::Now(), DateTime(2026, 12, 25, 11, 30, 10));

    GlobalConfigManager::Main().StorageUrl = "cloud";  // a folder, from which another device's profile comes
    SettingsNode::UpdateLastOnlineTime(TimeHelper::Now(), {});
    TimeHelper::Instance()->ReinitSave();
    Run(0.1);
    EXPECT_EQ(TimeHelper::Now(), DateTime(2026, 12, 25, 11, 30, 10));

    SettingsNode::SetTimeRewind(true);  // a tester moves it after all
    EXPECT_EQ(TimeHelper::Now(), DeviceTime::Now());
}

// What the last run recorded two hours of uptime ago, at nine o'clock. Where there is no server, only a restart makes the
// calendar count, also if the device has been on for longer since.
TEST_F(TimeTest, WithoutNetworkTheLastRecordGoesOn) {
    StandIn::Set("web", StandIn::Mood::Fail);
    struct Case {
        const char* what;
        const char* cloud;
        long long uptimeThen;
        const char* now;
        bool isEarlierBoot = false;
    };
    for (const Case& run : {Case{"not restarted", "https://cloud", 1000, "11:00:00"}, Case{"restarted", "https://cloud", 9000, "09:00:00"},
                            Case{"no server", "cloud", 1000, "11:00:00"}, Case{"no server, restarted", "cloud", 9000, "12:00:00"},
                            Case{"no server, restarted, on for longer", "cloud", 1000, "12:00:00", true}}) {
        GlobalConfigManager::Main().StorageUrl = run.cloud;
        DeviceTime::Set(Friday, 1000 + 7200, {});
        SettingsNode::UpdateLastOnlineTime(DateTime(2026, 12, 25, 9, 0, 0), TimeHelper::FromUnixTimeSeconds(run.uptimeThen));
        if (run.isEarlierBoot) SettingsNode::Data().LastBoot = "yesterday's";
        Boot();
        EXPECT_EQ(TimeHelper::Now().Format("HH:mm:ss"), run.now) << run.what;
        Scenes::FindObject("managers")->Destroy();
        RunFrame();
    }
}

TEST_F(TimeTest, WithoutNetworkOrRecordTheDeviceIsBelieved) {
    StandIn::Set("web", StandIn::Mood::Fail);
    Boot();
    DeviceTime::Shift(Hours(5));
    Run(60);
    EXPECT_NEAR((TimeHelper::Now() - Friday).TotalSeconds(), 60, 1);
}

TEST_F(TimeTest, TimersCompleteInTheOrderOfRegistration) {
    Boot();
    TimersManager& timers = *TimersManager::Instance();
    std::string order;
    int ticks = 0;
    const DateTime now = TimeHelper::Now();
    const auto add = [&](const char* id, double seconds, std::function<void()> then = [] {}) {
        return timers.CreateTimerTask(id, now, now.AddSeconds(seconds), Bind(&timers, [&order, id, then] {
            order += id;
            then();
        }));
    };
    timers.OnTimerUpdated.Add(Bind(&timers, [&ticks] {
        if (++ticks == 1) throw std::runtime_error("torn");
    }));
    add("a", 0.9);
    const auto b = add("b", 0.5, [&] {
        EXPECT_TRUE(timers.GetTimerTask("b") == nullptr);
        add("e", -1);              // due already: in the same tick
        timers.CancelTimerTask("c");
        timers.CancelTimerTask("unknown");
        throw std::runtime_error("lost");
    });
    EXPECT_EQ(add("b", -5), b);    // the first one counts
    add("c", 0.5);
    add("d", 100);
    Run(3.1);
    EXPECT_EQ(order, "abe");
    EXPECT_TRUE(b->IsCompleted);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("the timer b failed: lost", "a listener to the timers failed: torn"));
    EXPECT_EQ(ticks, 3);

    timers.ForceComplete("d");
    timers.ForceComplete("d");
    EXPECT_EQ(order, "abed");
    Clock::SetScale(0);  // a pause of the game doesn't stop them
    Run(2);
    EXPECT_EQ(ticks, 5);
}

TEST_F(TimeTest, ATimerIsDueOnlyAfterItsTime) {
    Boot();
    const auto task = TimersManager::Instance()->CreateTimerTask(TimeHelper::Now(), TimeHelper::Now().AddSeconds(2), {});
    EXPECT_THAT(task->ActionId, testing::MatchesRegex("Timer-ID-[0-9]+-[0-9]+"));
    Run(1.9);
    while (TimeHelper::Now() < task->EventInvokeTime) RunFrame();
    EXPECT_FALSE(task->IsCompleted);
    Run(2);
    EXPECT_TRUE(task->IsCompleted);
    EXPECT_LT(task->LeftTime(), TimeSpan());
}

// The game was closed for a day: what fell due meanwhile happens at the first tick.
TEST_F(TimeTest, LivesComeBackWhileTheGameIsClosed) {
    Boot();
    for (int i = 0; i < 5; i++) LivesNode::DropLive();
    EXPECT_EQ(LivesNode::Lives(), 0);
    Scenes::FindObject("managers")->Destroy();
    RunFrame();

    DeviceTime::Set(Friday + Hours(24), 1000 + 24 * 3600, {});
    networkDate = "Sat, 26 Dec 2026 12:00:00 GMT";
    Boot();
    Run(1.1);
    EXPECT_EQ(LivesNode::Lives(), LivesNode::MaxLives());
}

// The first start had only the device's word, and that was wrong by three days, either way. An hour later there is a network.
TEST_F(TimeTest, AClockThatWasWrongCostsNeitherHoursNorPatience) {
    for (const int error : {-72, 72}) {
        SCOPED_TRACE(error);
        ProfileManager::DeleteAll();
        DeviceTime::Set(Friday + Hours(error), 1000, {});
        StandIn::Set("web", StandIn::Mood::Fail);
        Boot();
        ImmortalityNode::BecomeImmortal(6 * 3600);
        LivesNode::Data().Lives = 2;
        LivesNode::Data().LiveTimer = std::make_shared<TimerTask>("refill", TimeHelper::Now(), TimeHelper::Now() + Hours(5), Action<>());
        LivesNode::Save();
        Scenes::FindObject("managers")->Destroy();
        RunFrame();

        DeviceTime::Set(Friday + Hours(1), 1000 + 3600, {});
        networkDate = "Fri, 25 Dec 2026 13:00:00 GMT";
        StandIn::Set("web", StandIn::Mood::Ok);
        for (int start = 0; start < 2; start++) {
            Boot();
            Run(1.1);
            EXPECT_NEAR((TimeHelper::Now() - Friday).TotalHours(), 1, 0.01);
            EXPECT_NEAR(ImmortalityNode::ImmortalLeftTime().Span.TotalHours(), 5, 0.01);
            EXPECT_EQ(LivesNode::Lives(), error > 0 ? 3 : 5) << "the one that was awaited, or all of three days";
            Scenes::FindObject("managers")->Destroy();
            RunFrame();
            ProfileManager::SetData(ProfileData::Parse(ProfileManager::GetJson(), "save"));
        }
    }
}
