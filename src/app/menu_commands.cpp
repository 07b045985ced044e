// What a script does between the levels: home, and waiting for the menu.

#include <array>

#include "app/script_player.h"
#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "engine/ui/input.h"
#include "framework/services/scenes_manager.h"
#include "framework/session/game_session_controller.h"
#include "ui/menu/menu_ui_controller.h"
#include "ui/ui_manager.h"

namespace {

using Arguments = std::vector<std::string>;

bool IsLoading() {
    const ScenesManager* scenes = ScenesManager::Instance();
    return Scenes::IsLoading() || (scenes && scenes->LoadWindow() && scenes->LoadWindow()->IsActive());
}

bool IsMenuReady() {
    const GameSessionController* session = GameSessionController::Instance();
    const MenuUIController* menu = MenuUIController::Instance();
    return session && !session->IsLevelStarted && !session->IsPlaying() && menu && menu->IsReadyForTaps() && !UIManager::IsAnyWindowOpened() && !IsLoading();
}

// The buttons that lead out of a window where the back key doesn't.
constexpr std::array WaysOut{"agree", "quit", "continue_button", "obtain", "unpack"};

bool TryTap(ScriptPlayer& player, const std::string& name) {
    try {
        player.Run("tap " + name);
        return true;
    } catch (const ScriptError&) {
        return false;
    }
}

// One thing that a player would do to get to the menu.
void StepHome(ScriptPlayer& player) {
    for (const char* button : WaysOut)
        if (TryTap(player, button)) return;
    if (Scenes::ActiveName() == "GameStart") TryTap(player, "play");
    else if (!IsLoading()) Input::PressBack();
}

void Home(ScriptPlayer& player, const Arguments&) {
    constexpr double Patience = 120, BetweenSteps = 0.5;  // seconds
    for (const double end = Clock::Real() + Patience; !IsMenuReady() && !Application::IsQuitting(); player.Wait(BetweenSteps)) {
        if (Clock::Real() > end) throw ScriptError("found no way to the menu");
        StepHome(player);
    }
}

[[maybe_unused]] const bool registered =
    ScriptPlayer::AddCommand("home", Home) && ScriptPlayer::AddCondition("menu", [](const Arguments&) { return IsMenuReady(); });

}  // namespace
