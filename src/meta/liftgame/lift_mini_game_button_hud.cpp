/*
 * Shows or hides the menu button of the lift game and opens the right window for it. The
 * visibility is worked out at the start and again on four events, from the split test, the event
 * state and the player's progress.
 */
#include "meta/liftgame/lift_mini_game_button_hud.h"

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "events/records/startup_events.h"
#include "framework/config/mini_game_config.h"
#include "framework/windows/ui_manager.h"
#include "meta/liftgame/lift_mini_game_start_window.h"
#include "meta/liftgame/lift_mini_game_window.h"
#include "meta/menu/menu_button.h"
#include "profile/game_events_node.h"
#include "profile/lift_mini_game_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(LiftMiniGameButtonHud);

void LiftMiniGameButtonHud::Start() {
    CheckForGameUnlocked();
    EventsController::Subscribe<BehaviorsInitializedEvent, &LiftMiniGameButtonHud::CheckForGameUnlocked>(this);
    EventsController::Subscribe<Game_Clear, &LiftMiniGameButtonHud::CheckForGameUnlocked>(this);
    EventsController::Subscribe<InsideEventStateChanged, &LiftMiniGameButtonHud::CheckForGameUnlocked>(this);
    EventsController::Subscribe<ProfileReplaced, &LiftMiniGameButtonHud::CheckForGameUnlocked>(this);
}

void LiftMiniGameButtonHud::CheckForGameUnlocked() {
    const auto* test = BehaviorsManager::GetBehavior<LiftMiniGameBehavior>();
    // A missing test counts as no offer, so the button stays hidden until a later event finds the
    // test.
    const bool isOffered = test && test->IsMiniGameOffered() && !GameEventsNode::IsInsideEvent();
    GetComponent<MenuButton>()->Show(isOffered && MiniGameConfig::Instance().unlockLevel.IsOpenByProgress(false));
}

void LiftMiniGameButtonHud::OpenMiniGameStartWindow() {
    const LiftMiniGameDataContainer& game = LiftMiniGameNode::Data();
    // The reference sees what FinishMiniGame changes, so gameInProgress is read below as it is
    // after that call. Zero tries don't lead here: a game in progress then opens its window, which
    // shows the final screen.
    if (game.currentTries < 0) LiftMiniGameNode::FinishMiniGame();  // of a damaged save
    // Hiding comes first, or it would take the new window with it.
    UIManager::ForceHideAll();
    if (game.gameInProgress) UIManager::Show<LiftMiniGameWindow>();
    else UIManager::Show<LiftMiniGameStartWindow>();
}
