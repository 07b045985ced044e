// What a script does between the levels: home, upgrade, and waiting for the menu.

#include <algorithm>
#include <array>

#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/services/scenes_manager.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/hotel/hotel_scene.h"
#include "meta/decoration/decoration_ui_controller.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/permanent_hotel/permanent_hotel_ui_controller.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/game_events_node.h"
#include "profile/upgrades_node.h"
#include "ui/tutorial/tutorial_window.h"

namespace {

bool IsMenuFree() {
    const MenuUIController* menu = MenuUIController::Instance();
    if (!HotelScene::Instance() || LevelRun::IsLevelStarted() || LevelRun::IsPlaying() || !menu || !menu->IsReadyForTaps() || TutorialWindow::IsActive()) return false;
    return !Scenes::FindFirst<WindowStateController>() && !ScenesManager::IsTravelling();  // one that fades out still catches taps
}

// And it stays free.
bool IsMenuReady() { return IsMenuFree() && !MenuUIController::Instance()->HasMoreToShow(); }

// The buttons that lead out of a window where the back key doesn't.
constexpr std::array WaysOut{"store_cancel", "try_again", "give_up", "tab/go", "agree", "quit", "continue_button", "obtain", "unpack",
                             "box_unlock/tap", "enter_name/continue", "daily_login/main/claim"};

bool IsBeingTaught() {
    const MenuUIController* menu = MenuUIController::Instance();
    return menu && std::ranges::any_of(menu->Object().GetComponentsInChildren<BehaviorTree>(), &BehaviorTree::IsRunning);
}

// What is open may be what the next step of a tutorial wants. After a while it is what the tutorial wants to be gone.
bool IsForTutorial(int step) {
    constexpr int StepsToWait = 6;
    return IsBeingTaught() && step % StepsToWait != StepsToWait - 1;
}

bool IsDecorating() {
    const DecorationUIController* screen = DecorationUIController::Instance();
    return screen && screen->IsInteractable();
}

// One thing that a player would do to get to the menu.
void StepHome(ScriptPlayer& player, int step) {
    if (UIManager::IsWindowsOpened(WindowsEnum::PlayWindow)) return Input::PressBack();  // also where a tutorial leads into the level
    if (TutorialPupil::Follow(player)) return;
    if (UIManager::IsWindowsOpened(WindowsEnum::EnterNameWindow)) {
        player.Try("tap enter_name/name");
        InputField::Type("Alex");
        player.RunFrame();
    } else if (IsForTutorial(step)) {
        return;
    }
    if (GameEventsNode::CanShowEventCompleteWindow() && player.Try("tap game_event/go")) return;  // what the event has brought
    for (const char* button : WaysOut)
        if (player.Try(std::string("tap ") + button)) return;
    if (Scenes::ActiveName() == "GameStart" && player.Try("tap play")) return;
    if (UIManager::IsAnyWindowOpened() || player.Holds("playing") || (IsDecorating() && !IsBeingTaught()) || PermanentHotelUIController::Instance()) Input::PressBack();
}

void Home(ScriptPlayer& player, const Arguments&) {
    constexpr double Patience = 120, BetweenSteps = 0.5;  // seconds
    int step = 0;
    for (const double end = Clock::Real() + Patience; !IsMenuReady() && !Application::IsQuitting(); player.Wait(BetweenSteps)) {
        if (Clock::Real() > end) throw ScriptError("found no way to the menu");
        if (!IsMenuFree()) StepHome(player, step++);
    }
}

// The first that the wallet can pay, or none.
const HotelUpgradeBase* FindAffordableUpgrade() {
    for (const HotelUpgradeBase* upgrade : LocationConfig::Instance()->HotelUpgrades()->setOfUpgradesForHotel) {
        const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(*upgrade);
        if (state && !state->isDelivering && UpgradesWindow::IsListed(*upgrade, *state) && UpgradesNode::IsOpen(*upgrade) &&
            UpgradesNode::CanBuyUpgrade(*upgrade, *state, GameEventsNode::IsInsideEvent()))
            return upgrade;
    }
    return nullptr;
}

void Upgrade(ScriptPlayer& player, const Arguments&) {
    if (!IsMenuReady()) throw ScriptError("the menu isn't ready; say home first");
    const HotelUpgradeBase* upgrade = FindAffordableUpgrade();
    if (!upgrade) return;
    constexpr double Appearance = 0.6, Rest = 0.6;  // seconds
    player.Run("tap upgrades/button");
    player.Wait(Appearance);
    UpgradesWindow* window = Scenes::FindFirst<UpgradesWindow>();
    if (!window) return Home(player, {});  // a delivery came first
    window->ScrollToUpgrade(upgrade->upgradeType, upgrade->upgradeNumberId);
    player.RunFrame();  // the button moves to its new place
    player.Run("tap action");
    player.Wait(Rest);
    player.Run("tap upgrades/close");
    Home(player, {});  // a delivery may arrive meanwhile
}

[[maybe_unused]] const bool registered =
    ScriptPlayer::AddCommand("home", Home) && ScriptPlayer::AddCommand("upgrade", Upgrade) &&
    ScriptPlayer::AddCondition("menu", [](const Arguments&) { return IsMenuReady(); });

}  // namespace
