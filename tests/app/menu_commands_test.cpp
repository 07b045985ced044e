/*
 * Drives the menu by script commands and checks the wallet and the open windows. Three tests share
 * a fixture with a menu world and a player; the last boots the whole game, for it begins at the
 * start screen.
 */
#include <sstream>

#include "app/script_player.h"
#include "app/whole_game.h"
#include "meta/menu/menu_world.h"
#include "platform/help_desk_sheet.h"
#include "session/application_handler.h"

namespace {

class MenuCommandsTest : public MenuWorldTest {
protected:
    MenuCommandsTest() : MenuWorldTest(4) {}
    // Declared before the player, which takes a reference to it when it is built.
    std::ostringstream output;
    ScriptPlayer player{output};
};

}  // namespace

TEST_F(MenuCommandsTest, BuysWhatTheWalletCanPay) {
    SetWallet(270, 0);
    player.Run("until menu");
    player.Run("upgrade");  // bedrooms for 200
    EXPECT_EQ(Gold(), 70);
    player.Run("upgrade");  // the lemonade machine for 60
    EXPECT_EQ(Gold(), 10);
    // With 10 left the command still runs without an error, but it buys nothing.
    player.Run("upgrade");
    EXPECT_EQ(Gold(), 10);
    player.Run("home");
}

TEST_F(MenuCommandsTest, ABackKeyClosesOnePage) {
    SceneObject::Create("keys").AddComponent<ApplicationHandler>();
    player.Run("tap settings");
    player.Run("wait 1");
    HelpDeskSheet::Show(HelpDeskSheet::Page::Questions);
    // The sheet was opened after the settings, so the first key takes away the sheet alone.
    player.Run("back");
    player.Run("wait 1");
    EXPECT_FALSE(Scenes::FindFirst<HelpDeskSheet>());
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::SettingsWindow));
    player.Run("back");
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

// An upgrade is recommended half a second after a won level.
TEST_F(MenuCommandsTest, HomeWaitsForWhatTheMenuIsAboutToShow) {
    SceneObject::Create("keys").AddComponent<ApplicationHandler>();
    ProgressNode::IsLastSessionWon = true;
    SetWallet(1000, 0);
    EventsController::Fire(AfterSceneLoadedEvent{});
    // The last level counts as won and there is gold to spend, so an offer is on its way and
    // "menu" must not hold yet.
    EXPECT_FALSE(ScriptPlayer::Holds("menu"));
    player.Run("home");
    player.Run("wait 3");
    EXPECT_TRUE(ScriptPlayer::Holds("menu"));
}

TEST_F(WholeGameTest, HomeLeadsOutOfTheStartScreensWindowsToo) {
    Boot();
    EXPECT_NO_THROW(Do({"wait 3", "back", "until window ExitConfirmWindow", "home"}));
}
