/*
 * Runs scripts of taps, swipes and typing against the cheats window and reads the results mostly
 * from the profile's nodes. The first test reaches the window through the settings by a gesture,
 * the second shows it directly. In the second, the steps build on each other: the wallet, the
 * typed numbers and the chosen entries stay as earlier lines left them.
 */
#include <sstream>

#include "app/script_player.h"
#include "engine/core/scenes.h"
#include "meta/cheats/cheats_window.h"
#include "meta/menu/menu_world.h"
#include "platform/debug_console.h"
#include "platform/service_settings.h"
#include "profile/analytics_node.h"
#include "profile/boosters_node.h"
#include "profile/immortality_node.h"
#include "profile/lift_mini_game_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/settings_node.h"

namespace {

class CheatsTest : public MenuWorldTest {
protected:
    CheatsTest() : MenuWorldTest(12) {}
    void Play(const std::string& script) {
        std::istringstream lines(script);
        player.Play(lines);
    }
    // Declared before player, which takes it when it is made: members are made in this order.
    std::ostringstream output;
    ScriptPlayer player{output};
};

// The last direction is left open: the tests complete the gesture with "right" and spoil it with
// "up".
const std::string Gesture = "swipe up\nswipe up\nswipe down\nswipe down\nswipe left\nswipe right\nswipe left\nswipe ";

}  // namespace

TEST_F(CheatsTest, OnlyDevelopersGetInByTheirGesture) {
    Play("until menu\ntap settings\nwait 1\n" + Gesture + "right");
    EXPECT_FALSE(player.Try("tap settings/cheats"));
    ServiceSettings::Main().DeveloperBuild = true;
    // Now only the last swipe is wrong, so the refusal is due to the gesture and not to the build.
    Play(Gesture + "up");
    EXPECT_FALSE(player.Try("tap settings/cheats"));
    Play(Gesture + "right\ntap settings/cheats\nwait 1");
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::CheatsWindow));
}

TEST_F(CheatsTest, EachControlChangesWhatItNames) {
    SetWallet(0, 0);
    UIManager::Show<CheatsWindow>();
    Play("wait 1\ntap resource_input\ntype 500\ntap add_resource\ntap add_resource");
    EXPECT_EQ(Gold(), 1000);
    // The input still holds 500. Set replaces the amount, where the two taps on add summed up to
    // 1000 gold.
    Play("tap resource_choice\ntap Gems\ntap set_resource");
    EXPECT_EQ(Gems(), 500);
    // A negative count ends at 0, so adding 3 afterwards gives 3 and not -2.
    Play("tap booster_choice\ntap Wand\ntap booster_input\ntype -5\ntap set_booster");
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Wand), 0);
    Play("tap booster_input\ntype 3\ntap add_booster\ntap add_immortal\ntap all_pets\ntap all_passives\ntap rfm_input\ntype 01\ntap set_rfmgroup");
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Wand), 3);
    EXPECT_TRUE(ImmortalityNode::IsImmortal() && ImmortalityNode::IsEventImmortal());
    EXPECT_TRUE(PetsNode::IsPetUnlocked(PetType::RedPanda) && PassivesNode::IsPassiveUnlocked(PassivesType::Clock));
    EXPECT_EQ(AnalyticsNode::Data().AllPurchasesValue, 25);
    EXPECT_EQ(Gems(), 500);  // nothing was bought
    Play("tap remove_immortal\ntap mini_game_input\ntype 6\ntap set_mini_game_played");
    EXPECT_FALSE(ImmortalityNode::IsImmortal() || ImmortalityNode::IsEventImmortal());
    EXPECT_EQ(LiftMiniGameNode::Data().totalGamesPlayed, 6);

    Play("tap tab_2/button\ntap autowin\ntap skip_delivery\ntap highlight_tap_area\ntap reset_tutorial");
    EXPECT_TRUE(SettingsNode::Autowin() && SettingsNode::SkipDelivery());
    EXPECT_TRUE(Scenes::FindObject("tap_area(Clone)"));
    EXPECT_TRUE(ProgressNode::Data().TutorialEvents.empty());
    // The control is a switch: its second tap takes the object away again.
    Play("tap highlight_tap_area\nwait 0.1");
    EXPECT_FALSE(Scenes::FindObject("tap_area(Clone)"));
    Play("tap tab_3/button\ntap skip_ads\ntap tab_4/button\ntap enable_logs\ntap disable_anticheat\ntap console");
    EXPECT_TRUE(SettingsNode::SkipAds() && SettingsNode::FileLogsOn() && SettingsNode::TimeRewind() && DebugConsole::IsShown());
}
