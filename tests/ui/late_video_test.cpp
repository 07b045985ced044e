// A video may need some seconds to begin, and the player doesn't always wait at the window that offered it.

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/config/service_configs.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/time/timer_task.h"
#include "meta/decoration/decoration_ui_controller.h"
#include "meta/decoration/decoration_widgets.h"
#include "meta/menu/menu_world.h"
#include "meta/results/extra_game_window.h"
#include "meta/rewards/free_gems_window.h"
#include "meta/upgrades/upgrades_window.h"
#include "platform/stand_in.h"
#include "profile/ads_node.h"
#include "profile/decorations_node.h"
#include "profile/lives_node.h"
#include "profile/upgrades_node.h"
#include "services/max_controller.h"

namespace {

class LateVideoTest : public MenuWorldTest {
protected:
    // The ad settings are written before the controller is first asked for, and a frame passes
    // before the event that lets videos begin. The wallet comes last, so its 3 gems are a known
    // base for what a video adds.
    LateVideoTest() : MenuWorldTest(6) {
        AdsConfigManager::Main().MaxSettings = {Application::Identifier(), "", "film", "film"};
        MaxController::Instance();
        RunFrame();
        EventsController::Fire(BehaviorsInitializedEvent{});
        Run(0.1);
        StandIn::Set("videos", StandIn::Mood::Ok, 2);
        SetWallet(1000, 3);
    }

    static void Press(const std::string& name) { Scenes::FindObject(name)->GetComponent<Button>()->Invoke(); }

    // Asks for the video, leaves, and sees it to its end nevertheless.
    static void WatchAfterClosing(const std::string& button) {
        // Half a second lets the window appear before its button is pressed. Between the press and
        // the closing no time runs, so the window is gone before the video can end, and the 8
        // seconds are for the video and its reward.
        Run(0.5);
        Press(button);
        UIManager::ForceHideAll();
        Run(8);
        // The reward must not bring a window back.
        EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    }
};

}  // namespace

TEST_F(LateVideoTest, GivesItsGems) {
    AdsNode::StartFreeGemsCooldown(0);
    Run(1.1);
    UIManager::Show<FreeGemsWindow>();
    WatchAfterClosing("watch");
    EXPECT_EQ(Gems(), 3 + GlobalConfigManager::Main().FreeGemsAmount);
    // A video seen after the window is gone must still start the next wait, or the gems could be
    // taken twice.
    EXPECT_FALSE(AdsNode::IsFreeGemsReady());
}

TEST_F(LateVideoTest, GivesItsLife) {
    while (LivesNode::Lives() > 0) LivesNode::DropLive();
    UIManager::Show<ExtraGameWindow>([](ExtraGameWindow& window) { window.Show("Live"); });
    WatchAfterClosing("watch");
    EXPECT_EQ(LivesNode::Lives(), 1);
}

TEST_F(LateVideoTest, HurriesTheDeliveryForWhichItWasAsked) {
    UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::Cleaner, 0)->level = 1;
    SetWallet(1200, 3);
    UIManager::Show<UpgradesWindow>([](UpgradesWindow& window) {
        window.ForceScrollUpgrade = HotelUpgradeType::Cleaner;
        window.ignoreAutoScrollLogic = true;
        window.Show();
    });
    Run(0.5);
    Press("action");
    const std::shared_ptr<TimerTask> delivery = UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::Cleaner, 0)->deliveryTimer;
    ASSERT_TRUE(delivery);
    const double minutes = delivery->LeftTime().TotalMinutes();
    WatchAfterClosing("video");
    // The video takes 30 minutes off. The 8.5 seconds run meanwhile are about 0.14 minutes, which
    // the tolerance of 1 covers.
    EXPECT_NEAR(minutes - delivery->LeftTime().TotalMinutes(), 30, 1);
}

TEST_F(LateVideoTest, GivesItsLookForTheHotel) {
    // Looks are numbered from 1 and panels from 0, so look 5 is the panel at 4; the lamp is an
    // index as it stands.
    constexpr int Lamp = 0, LookForVideo = 5;
    ProgressNode::GameProgressStats().LocationTotalLevel = 20;
    DecorationUIController::Instance()->LevelAnimFromMenuToDecoration();
    Run(1);
    Scenes::FindObject("spots")->GetComponentsInChildren<DecorationBubble>().at(Lamp)->GetComponent<Button>()->Invoke();
    Scenes::FindObject("styles")->GetComponentsInChildren<StylePanel>().at(LookForVideo - 1)->Object().Find("buy")->GetComponent<Button>()->Invoke();
    // Loading another scene takes the place of closing a window here: the look has to reach the
    // profile without the panel on which it was asked for.
    Scenes::Load("Hotel_01");
    Run(8);
    EXPECT_TRUE(DecorationsNode::GetDataForSkin(HotelName::WestRoad, Lamp, LookForVideo)->isOwned);
}
