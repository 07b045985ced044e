/*
 * Runs the passage between menu and level as two timed sequences and opens the pause window. On
 * the way in, the camera sets off while the menu leaves, then this screen and the staff fade in,
 * and at the end the goals are shown before LevelReached is fired. The way out mirrors this and
 * ends with two scene events. Each passage cancels the other one first, so that its late calls
 * cannot disturb the new state. Escape and a pause of the application both go through CanPause.
 */
#include "ui/hud/game_ui_controller.h"

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/tween.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout_group.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/window_events.h"
#include "framework/layout/screen_shape.h"
#include "framework/services/object_pool.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/staff/employee.h"
#include "ui/game_pause_window.h"
#include "ui/hud/camera_animation_controller.h"
#include "ui/hud/goal_counter_bar.h"
#include "ui/hud/level_goals_start_info.h"
#include "ui/hud/stage_sprites_view.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(GameUIController);

namespace {

constexpr const char* WayInId = "GameStart";
// In seconds. One screen goes while a window still hides it, and the next one comes when both are gone: they never show
// through each other.
constexpr float LeaveTime = 0.1f, Pause = 0.25f, FadeTime = 0.5f;

Ref<GameUIController> instance;

// The menu's company are the same people, so nobody may be seen twice.
Sequence LetStaffAppear(float time) {
    // The staff turn transparent as soon as this is called, while the sequence is still being
    // built, and not when their fade begins. So they are already gone while the menu leaves.
    Sequence appear;
    const auto fadeIn = [&](auto& renderer) {
        renderer.color.a = 0;
        appear.Join(Tween::Fade(&renderer, 1, time));
    };
    for (const Employee* employee : Scenes::FindAllInScene<Employee>()) {
        for (Puppet* figure : employee->Object().GetComponentsInChildren<Puppet>(true)) fadeIn(*figure);
        for (SpriteRenderer* shadow : employee->Object().GetComponentsInChildren<SpriteRenderer>(true)) fadeIn(*shadow);
    }
    return appear;
}

}  // namespace

Ref<BaseUIController> GameUIController::Menu, GameUIController::Decoration;

GameUIController* GameUIController::Instance() { return instance; }

void GameUIController::Wake() {
    // The first controller to wake becomes the instance and hands its pools to the bubble views; a
    // later one only connects its pause button.
    if (!instance) {
        instance = this;
        RequestBubbleView::Pools = bubbles;
        // This must follow the assignment of the whole map, which would wipe the entry.
        RequestBubbleView::Pools[HotelPosition::All] = serviceBubbles;
        ActionBubbleView::Pool = ActionBubbles;
    }
    if (pauseButton) pauseButton->Add(Bind<&GameUIController::OnPauseClicked>(this));
}

void GameUIController::Start() {
    FindStage();
    if (!IsNarrowScreen()) return;
    if (_boostersLayout) _boostersLayout->childAlignment = TextAnchor::UpperCenter;
    if (_goalsLayout) _goalsLayout->padding.left = -45, _goalsLayout->padding.top = 233;
}

Camera* GameUIController::GetMainCamera() const { return Camera::Main(); }

// Looks only for what is still missing, so it can be repeated before each passage.
void GameUIController::FindStage() {
    if (!_cameraAnimationController) _cameraAnimationController = Scenes::FindFirstInScene<CameraAnimationController>();
    if (!_stageSprites) _stageSprites = Scenes::FindFirstInScene<StageSpritesView>();
}

void GameUIController::LevelAnimFromMenuToGame(bool beginLevelAtEnd) {
    LevelRun::SetLevelStarted(true);
    // If it ran on, OnMenuReached would mark the new level as not started.
    _wayOut.Kill();  // the last level is left behind for good
    FindStage();
    Sequence way;
    if (_cameraAnimationController) way.Append(_cameraAnimationController->PlayZoomFromMenuToGame());
    if (Menu) way.Join(Menu->HideMenu(LeaveTime));
    if (_stageSprites) way.Join(_stageSprites->ChangeSpritesVisibility(false, LeaveTime));
    // The menu is gone at 0.1 s; this screen comes from 0.25 s to 0.75 s, whatever the length of
    // the camera's move.
    way.Insert(Pause, ShowMenu(FadeTime));
    way.Insert(Pause, LetStaffAppear(FadeTime));
    if (Decoration) Decoration->SetInteractable(false);
    if (beginLevelAtEnd) {
        // Appended, so it waits for the longest part: with a zoom of 1 s the level is reached
        // after 1 s, not at 0.75 s.
        way.AppendCall(Bind<&GameUIController::OnLevelReached>(this));
        EventsController::Subscribe<&GameUIController::OnEscape>(this);
    }
    way.InGameTime().Id(WayInId).Play();
}

void GameUIController::OnLevelReached() {
    // The level begins only when the goals call back; without such a display it begins at once.
    if (LevelGoalsStartInfo* goals = Scenes::FindFirstInScene<LevelGoalsStartInfo>()) goals->ShowGoalsOfLevel(Bind<&GameUIController::BeginLevel>(this));
    else BeginLevel();
}

void GameUIController::BeginLevel() { EventsController::Fire(LevelReached{}); }

void GameUIController::EndLevelAnimation() {
    // A level left during the way in must not begin afterwards, so both the sequence and the
    // display of goals, which holds the callback to BeginLevel, are stopped first.
    Tween::KillAll(WayInId);
    if (LevelGoalsStartInfo* goals = Scenes::FindFirstInScene<LevelGoalsStartInfo>()) goals->Stop();
    LevelAnimFromGameToMenu();
}

void GameUIController::LevelAnimFromGameToMenu() {
    FindStage();
    Sequence way;
    if (_cameraAnimationController) way.Append(_cameraAnimationController->PlayZoomFromGameToMenu());
    // This screen leaves within 0.1 s, and the menu follows at 0.25 s.
    way.Join(HideMenu(LeaveTime));
    if (Menu) way.Insert(Pause, Menu->ShowMenu(FadeTime));
    if (_stageSprites) way.Insert(Pause, _stageSprites->ChangeSpritesVisibility(true, FadeTime));
    way.AppendCall(Bind<&GameUIController::OnMenuShown>(this));
    // Kept so that a new level can kill it before it completes.
    _wayOut = way.InGameTime().OnComplete(Bind<&GameUIController::OnMenuReached>(this)).Play();
    EventsController::Unsubscribe<&GameUIController::OnEscape>(this);
}

void GameUIController::OnMenuShown() { EventsController::Fire(SceneLoadedEvent{}); }

void GameUIController::OnMenuReached() {
    // The level still counts as started during SceneLoadedEvent; listeners to
    // AfterSceneLoadedEvent find it ended.
    LevelRun::SetLevelStarted(false);
    EventsController::Fire(AfterSceneLoadedEvent{});
}

void GameUIController::BlockInterface(bool state) { _interfaceBlocker->SetActive(state); }
void GameUIController::OnPauseClicked() { UIManager::Show<GamePauseWindow>(); }

// Guards the pauses that don't come from the button: none during a tutorial, under the blocker,
// over another window or outside play.
bool GameUIController::CanPause() const {
    return LevelRun::IsPlaying() && !TutorialWindow::IsActive() && !_interfaceBlocker->IsActiveSelf() && !UIManager::IsAnyWindowOpened();
}

void GameUIController::OnEscape(const EscapeButtonClicked&) {
    if (CanPause()) OnPauseClicked();
}

void GameUIController::ApplicationPaused(bool paused) {
    // Only going into the background matters, so the player comes back to a paused level.
    if (paused && CanPause()) OnPauseClicked();
}
