// One player with two devices that meet in the cloud. Whatever happens between them, what was paid for and won stays.

#include "engine/base/application.h"
#include "engine/base/date_time.h"
#include "engine/base/jobs.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"
#include "engine/ui/button.h"
#include "framework/config/global_config.h"
#include "framework/time/network_time.h"
#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"
#include "meta/purchases_manager.h"
#include "platform/stand_in.h"
#include "profile/balance_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/immortality_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "world.h"

namespace {

TimeSpan Hours(int hours) { return TimeSpan(hours, 0, 0); }

// What differs from one device to the other. Two values with the same name share a data folder and
// so stand for one device in different conditions.
struct Device {
    std::string name;
    TimeSpan clockError;  // of its calendar
    double uptime;        // seconds, at noon
    bool hasTimeServer = true;
    bool hasCloud = true;
    std::string version = Application::Version();
};

}  // namespace

// Plays several devices in one process. Each has a data folder of its own under its name, all
// share one cloud folder, and the time that passes is common to them. A test calls Take to move to
// a device and then buys or wins there.
class TwoDevicesTest : public WorldTest {
protected:
    ~TwoDevicesTest() override { Stop(); }

    // The game ends on the one device and is opened on the other.
    void Take(const Device& device) {
        // Must come before the path changes, so that the device being left writes its last state
        // into its own folder.
        Stop();
        Frame::Reset();
        Application::Reset();
        Application::SetHeadless(true);
        Application::SetPersistentDataPath(folder + "/" + device.name);
        Application::SetVersion(device.version);
        // The calendar carries the device's error, the uptime doesn't, and both move on by the
        // time passed. An hour in, a tablet 72 hours behind shows 13:00 three days earlier and an
        // uptime of 900 + 3600 seconds.
        DeviceTime::Set(Noon + passed + device.clockError, device.uptime + passed.TotalSeconds(), {});
        NetworkTime::TrustDevice();
        if (!device.hasTimeServer) StandIn::Set("time", StandIn::Mood::Fail);
        if (!device.hasCloud) StandIn::Set("cloud", StandIn::Mood::Fail);
        GlobalConfigManager::Main().StorageUrl = folder + "/cloud";
        StoredSettings::SetInt("PlayGamesFirebaseLoggedIn", 1);
        SceneObject& managers = SceneObject::Create("Managers");
        managers.AddComponent<TimersManager>();
        managers.AddComponent<TimeHelper>();
        managers.AddComponent<CloudSaveController>();
        managers.AddComponent<PurchasesManager>();
        FirebaseStorageManager::Instance().Initialize();
        began = Clock::Real();
        // Jobs and frames take turns, because what a job brings may be handled in a frame that
        // starts the next job. The hundred rounds give sign-in, cloud and shop time to settle.
        for (int i = 0; i < 100; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
        // A failed ASSERT leaves this method, not the test that called it.
        ASSERT_TRUE(PurchasesManager::IsInitialized());
    }
    void Stop() {
        // The time is read before anything is shut down. Waiting for the jobs at the end lets the
        // last writes finish before another device reads the cloud.
        passed = passed + TimeSpan::FromSeconds(Clock::Real() - began);
        Application::Quit();
        World::Quit();
        Jobs::WaitForAll();
    }

    // The id must be one the shop knows. The purchase goes through when the confirm button is
    // pressed, and the short run lets its result arrive.
    static void Buy(const std::string& id) {
        PurchasesManager::BuyProduct(*PurchasesManager::Get(id));
        Scenes::FindObject("store_confirm")->GetComponent<Button>()->Invoke();
        Run(0.1);
    }
    static void Win(int levels) {
        for (int i = 0; i < levels; i++) ProgressNode::CompleteLevel();
    }
    static int Gems() { return BalanceNode::GetResourceCount(ResourceType::Gems); }
    static double HoursOfLives() { return ImmortalityNode::IsImmortal() ? ImmortalityNode::ImmortalLeftTime().Span.TotalHours() : 0; }

    inline static const DateTime Noon{2026, 12, 22, 12, 0, 0};
    TimeSpan passed;
    double began = 0;
};

TEST_F(TwoDevicesTest, NothingPaidForAndNoLevelIsLost) {
    // The tablet's calendar is three days behind, it was started much later than the phone, and it
    // runs an earlier version.
    const Device phone{"phone", {}, 500'000}, olderTablet{"tablet", Hours(-72), 900, false, true, "0.9.0"};
    Device awayFromTheNet = olderTablet;
    // A copy with the same name, hence the same tablet and the same data, but without a cloud.
    awayFromTheNet.hasCloud = false;

    Take(phone);
    const int gems = Gems();  // with those for the first sign-in
    Buy("gems_prod_1");
    Win(2);
    Take(olderTablet);
    EXPECT_EQ(Gems(), gems + 40);
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 2);
    Buy("big_bundle");
    Win(1);
    Take(phone);
    // 40 from the first purchase and 300 from the bundle, which also brings six hours of lives.
    EXPECT_EQ(Gems(), gems + 340);
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 3);
    EXPECT_NEAR(HoursOfLives(), 6, 0.1);

    // Each goes its own way for a while.
    Take(awayFromTheNet);
    Buy("gems_prod_2");
    Win(1);
    Take(phone);
    Buy("gems_prod_1");
    Win(3);
    // In the first round the devices learn of each other's purchases. The second shows that
    // merging the same records again adds nothing twice.
    for (int turn = 0; turn < 2; turn++) {
        for (const Device& device : {olderTablet, phone}) {
            Take(device);
            // Purchases add up: 340 before they parted and 80 from the two made apart.
            EXPECT_EQ(Gems(), gems + 420) << device.name;
            // Levels don't add up, the further progress counts: from 3 the tablet reached 4 and
            // the phone 6, so the result is 6 and not 7.
            EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 6) << device.name;
            EXPECT_NEAR(HoursOfLives(), 6, 0.1) << device.name;
        }
    }
}
