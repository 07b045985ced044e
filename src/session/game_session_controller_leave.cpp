// A second chance, giving up, and quitting.

#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "framework/levels/goals_config.h"
#include "framework/services/sound_controller.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/requests_queue.h"
#include "meta/results/restart_level_window.h"
#include "profile/boosters_node.h"
#include "profile/progress_node.h"
#include "session/game_session_controller.h"
#include "session/level_reports.h"
#include "ui/hud/game_ui_controller.h"

namespace {
// What the director's tree still knows after a second chance.
constexpr const char* LastingVariables[] = {"CleaningsCount", "TorchesDisables"};
// Counted in levels passed: with 2 passed no window follows giving up, with 3 it does.
constexpr int LevelsBeforeRestartWindow = 3;
}  // namespace

void GameSessionController::OnContinueLevel(const GameContinue& event) {
    // The loss has set this flag, stopped play and ended the watch on the goals; all three are
    // undone here. The flag must be cleared before LevelStartEventDelayed wakes, or that would
    // quit at once.
    _levelFinished = false;
    SetPlaying(true);
    _currentDirector->AddMoreGuests(event.AddGuest, event.AddRequests, false);
    BoostersNode::AddBooster(event.AddBooster, 1, 0);
    ContinueDirector();
    _overrideDirector.Stop();
    _overrideDirector = StartRoutine(LevelStartEventDelayed());

    for (const auto& goal : run.goals)
        if (goal->IsActiveOnLevel() && dynamic_cast<LevelAdditionalGoal*>(goal.get())) goal->Reset();
    if (GoalsConfigManager::GuestsServedGoal->IsActiveOnLevel()) GoalsConfigManager::GuestsServedGoal->AddExtraResources(event.AddGuest);
    // Some have waited so long that they would leave at once, and end the level again.
    for (Guest* guest : Scenes::FindAllInScene<Guest>())
        if (guest->request) guest->request->Reset();
    // Subscribed last, when goals and requests have been reset, so the state that lost the level
    // isn't judged again.
    EventsController::Subscribe<&GameSessionController::OnGoalUpdate>(this);
}

void GameSessionController::ContinueDirector() {
    BehaviorTree* tree = _currentDirector->Behavior();
    if (!tree) return;
    std::vector<std::pair<const char*, Value>> kept;
    for (const char* name : LastingVariables)
        if (const TreeVariable* variable = tree->Variables().Find(name)) kept.emplace_back(name, variable->GetValue());
    // The values are copied out before the restart and set again after it. A variable the tree
    // doesn't have is skipped.
    tree->Restart();
    for (auto& [name, value] : kept) tree->Variables().Set(name, std::move(value));
}

void GameSessionController::OnGiveupLevel(const GameGiveup&) {
    LevelReports::GivenUp();
    CountTry();
    StopLevelRoutines();
    _currentDirector->ResetToDefaultGuests();
    ProgressNode::completionCheckStruct.Set(false);
    ReturnToMenu();
    EventsController::Fire(Game_Clear{false});
    ClearAllGuestsOnScene();
    if (ProgressNode::TotalLevelsPassed() >= LevelsBeforeRestartWindow) UIManager::Show<RestartLevelWindow>();
    if (BehaviorTree* tree = _currentDirector->Behavior()) tree->Restart();
    // Prepares the same level for another try from the files already there, without a new
    // download.
    Reset();
}

// Whoever has won but doesn't stay to see the guests cheer gets the prize at once. False if there is none to get.
bool GameSessionController::PayEarly() {
    // The prize is open only while ResolveDelayed waits. A pause one second after the win pays at
    // once and stops the routine; quitting right after finds nothing running and doesn't pay
    // twice.
    if (!_endLevel.IsRunning() || !ProgressNode::IsLastSessionWon) return false;
    _endLevel.Stop();
    UIManager::ForceHideAll();  // he may have paused while they cheered
    ResolveWonLevel();
    return true;
}

// The phone may end the game while the player is elsewhere.
void GameSessionController::ApplicationPaused(bool paused) {
    if (paused) PayEarly();
}
void GameSessionController::ApplicationQuit() { PayEarly(); }

void GameSessionController::ForceEnd(const GameForceQuitEvent&) {
    // A win that is still being cheered is paid and not counted as a try.
    if (PayEarly()) return;
    _currentDirector->ResetToDefaultGuests();
    // Before the first Build the tree has no level to restart.
    if (_isLoadedLevel) _mainTree->Restart();
    LevelReports::Left();
    CountTry();
    _levelFinished = true;
    StopLevelRoutines();
    RequestsQueue::ClearOrders();
    ReturnToMenu();
    ClearAllGuestsOnScene();
    Reset();
    EventsController::Fire(Game_Clear{false});
}

// Nothing of this level may reach into the next one.
void GameSessionController::StopLevelRoutines() {
    _startLevel.Stop();
    _overrideDirector.Stop();
    _endLevel.Stop();
    // Also ends the looping sound of a win or loss, which would otherwise play on.
    StopWatching();
}

void GameSessionController::CountTry() {
    // Tries in a live event aren't counted. For the hotel, RewardMainLevel sets the number back to
    // 0.
    if (GameSessionMediator::IsInEvent()) return;
    ProgressNode::GameProgressStats().CurrentLevelTries++;
    ProgressNode::FailLevel();
}

void GameSessionController::ReturnToMenu() {
    BoostersNode::DeactivateAllBoosters(false);
    if (gameUiController) gameUiController->EndLevelAnimation();
    if (SoundController* sound = SoundController::Instance()) sound->StopAll();
    SoundFXController::PlayMusic(Music);
    // Cleared so that PayEarly can't take an earlier win for one of the next level.
    ProgressNode::IsLastSessionWon = false;
}

void GameSessionController::ClearAllGuestsOnScene() {
    for (Guest* guest : Scenes::FindAllInScene<Guest>())
        if (!guest->isRegularCustomer) guest->Object().Destroy();
}
