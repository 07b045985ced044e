/*
 * Lets the player leave a paused level through quitButton. A click either opens LevelQuitWindow
 * or, with endless lives, goes straight to QuitLevel, which closes the windows, lifts the pause,
 * counts the failure and announces the quit.
 */
#include "ui/game_pause_window.h"

#include <utility>

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/pause_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "profile/analytics_node.h"
#include "profile/game_events_node.h"
#include "profile/immortality_node.h"
#include "ui/level_quit_window.h"

REGISTER(GamePauseWindow);

void GamePauseWindow::Start() { quitButton->Add(Bind<&GamePauseWindow::OnButtonClicked>(this)); }
void GamePauseWindow::Hide() { GetComponent<WindowStateController>()->Hide(); }

// Whoever has endless lives loses nothing, and isn't asked.
void GamePauseWindow::OnButtonClicked() {
    // Immortality inside a live event is separate from the ordinary one, so only the one that fits
    // the current place counts.
    const bool hasEndlessLives = GameEventsNode::IsInsideEvent() ? ImmortalityNode::IsEventImmortal() : ImmortalityNode::IsImmortal();
    // The exchange returns the old flag, so a second click cannot count the failure twice.
    if (!hasEndlessLives) UIManager::Show<LevelQuitWindow>();
    else if (!std::exchange(isQuiting, true)) QuitLevel();
}

void GamePauseWindow::QuitLevel() {
    UIManager::ForceHideAll();
    PauseManager::UnpauseAll();
    AnalyticsNode::IncreaseFailedLevelCounter(GameSessionMediator::IsInEvent());
    EventsController::Fire(GameForceQuitEvent{});
}
