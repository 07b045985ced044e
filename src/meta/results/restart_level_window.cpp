/*
 * Shows how the goals of an abandoned level stood and offers a retry or the upgrades. Wake binds
 * the buttons once and picks the heart, while Enabled reads the goals each time the window opens.
 */
#include "meta/results/restart_level_window.h"

#include <array>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "framework/config/global_config.h"
#include "framework/levels/goals_config.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "ui/hud/goal_image.h"

REGISTER(RestartLevelWindow);

void RestartLevelWindow::Wake() {
    retryButton->Add(Bind<&RestartLevelWindow::RestartLevel>(this));
    improveButton->Add(Bind<&RestartLevelWindow::OpenUpgrades>(this));
    heartImage->sprite = GameEventsNode::IsInsideEvent() ? eventHeartSprite : heartSprite;
}

// At once: the goals begin anew as soon as the window is open.
void RestartLevelWindow::Enabled() {
    improveButton->Object().SetActive(GlobalConfigManager::Main().UpgradesUnlockLevel.IsOpenByProgress(false));
    // Without a main goal there is nothing to report, and the tiles stay as they are.
    if (GoalsConfigManager::LevelMainGoal) ShowGoals();
}

void RestartLevelWindow::ShowGoals() {
    const LevelMainGoal& mainGoal = *GoalsConfigManager::LevelMainGoal;
    for (const Ref<GoalImageSwitcher>& tile : _goalsScore) {
        // Of the main goal tiles, only the one whose type matches the level's goal is shown, and
        // only if that goal is active.
        const bool isAsked = mainGoal.IsActiveOnLevel() && tile->Type() == mainGoal.Type();
        tile->Object().SetActive(isAsked);
        if (!isAsked) continue;
        tile->SetCompleted(mainGoal.IsGoalComplete());
        tile->SetInfoInLabels(mainGoal.Score(), mainGoal.TargetScore());
    }
    const std::array<const LevelAdditionalGoal*, 3> additional{GoalsConfigManager::NoExpired.get(), GoalsConfigManager::ItemsDropGoal.get(),
                                                               GoalsConfigManager::specialRequestsFailGoal.get()};
    for (std::size_t i = 0; i < additional.size(); i++) {
        // Tiles and goals are paired by index, so _additionalGoals needs at least three tiles in
        // the order of the array above.
        _additionalGoals[i]->Object().SetActive(additional[i]->IsActiveOnLevel());
        _additionalGoals[i]->SetCompleted(additional[i]->IsGoalComplete());
    }
}

void RestartLevelWindow::RestartLevel() {
    const bool hasLives = (GameEventsNode::IsInsideEvent() ? LivesNode::EventLives() : LivesNode::Lives()) > 0;
    // Without lives the window stays open behind whatever OpenLevelOrLives brings up. Event lives
    // count while the player is in an event, ordinary ones otherwise.
    if (hasLives) GetComponent<WindowStateController>()->ForcedHide();
    LevelStartUIController::OpenLevelOrLives(hasLives);
}

void RestartLevelWindow::OpenUpgrades() { UIManager::Show<UpgradesWindow>(); }
