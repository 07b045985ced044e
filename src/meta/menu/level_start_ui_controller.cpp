/*
 * Keeps the number, the look and the tap action of the play button in step with progress, in a
 * hotel as well as inside an event. Init binds the tap and, if asked, subscribes to changes of
 * progress and event state. After a win the button first shows the number just won, as long as
 * _isLevelJustCompleted is set; AnimateUpdate then clears the flag and shows the next number. A
 * tap starts the level directly, opens a window for the level or for lives, or deals with levels
 * that have run out.
 */
#include "meta/menu/level_start_ui_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "meta/menu/level_start_window.h"
#include "meta/results/extra_game_window.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "ui/next_hotel.h"

REGISTER(LevelStartUIController);

namespace {

// Of the level before, which may be the last one of an easier difficulty.
int WonLevelNumber(const GameProgressStats& progress) {
    const LevelConfigManager& catalogue = *LevelConfigManager::Instance();
    // The count of levels before the next one is also the number of the one just won: with 7
    // before it, level 7 was won and LevelNumber would give 8.
    const int won = GameSessionMediator::GetAmountOfLevelBefore(progress);
    // A count of 0 on a harder difficulty means that the round has just begun, so the level won
    // was the last one of the difficulty below. On the starting difficulty there is none below,
    // and 0 stays.
    if (won > 0 || progress.Difficulty == LevelDifficulty::Starting) return won;
    GameProgressStats easier = progress;
    // Relies on the difficulties being declared in rising order without gaps. Starting has already
    // returned above, so the step down begins from a harder one.
    easier.Difficulty = static_cast<LevelDifficulty>(static_cast<int>(progress.Difficulty) - 1);
    return catalogue.GetMaxAmountOfLevelInLocationWithCurrendDifficulty(easier);
}

}  // namespace

void LevelStartUIController::BeginLevel() {
    // Checked before the first event, so either all three are fired or none.
    if (!LevelRun::CanStart()) return;
    EventsController::Fire(PreGameStartEvent{});
    EventsController::Fire(GameStartEvent{GameSessionMediator::CurrentSessionType});
    EventsController::Fire(UpdateEntities{});
}

// After the last level it stays with that one.
int LevelStartUIController::LevelNumber(const GameProgressStats& progress) {
    const LevelConfigManager& catalogue = *LevelConfigManager::Instance();
    const int next = GameSessionMediator::GetAmountOfLevelBefore(progress) + 1;
    // In an event the number is capped by the event's own level count: after 20 of 20 the next
    // would be 21, and 20 is shown.
    if (GameEventsNode::IsInsideEvent())
        return std::min(next, GameEventsConfigManager::Instance()->GetLevelCountInEvent(GameEventsNode::Data().lastActiveEventName));
    return catalogue.FindLevelInfo(progress) ? next : catalogue.GetMaxAmountOfLevelInLocationWithCurrendDifficulty(progress);
}

void LevelStartUIController::ShowHardnessStars(SceneObject* block, const std::vector<Ref<SceneObject>>& marks, int stars) {
    // With 2 stars the block appears and the first two marks are lit. With 1 the first mark is lit
    // too, but the block around it stays hidden.
    if (block) block->SetActive(stars > 1);
    for (int i = 0; i < static_cast<int>(marks.size()); i++) marks[i]->SetActive(i < stars);
}

void LevelStartUIController::Wake() {
    // An animator that was assigned beforehand has precedence over the one on the same object.
    // There may be neither, which Trigger allows for.
    if (!_animator) _animator = GetComponent<Animator>();
    ShowStars();
}

void LevelStartUIController::Init(bool withEventsSub) {
    ReadProgress();
    _playButton->SetOnly(Bind<&LevelStartUIController::StartGameSession>(this));
    // A button without these subscriptions keeps the number it got here until something else calls
    // for a change.
    if (!withEventsSub) return;
    EventsController::Subscribe<&LevelStartUIController::OnShouldAnimate>(this);
    EventsController::Subscribe<&LevelStartUIController::OnLocationChange>(this);
    EventsController::Subscribe<&LevelStartUIController::OnGameClear>(this);
    EventsController::Subscribe<&LevelStartUIController::OnInsideEvent>(this);
    EventsController::Subscribe<&LevelStartUIController::OnEventState>(this);
}

void LevelStartUIController::Enabled() {
    // These three don't depend on the flag given to Init, but on the component being enabled.
    SubscribeWhileEnabled<&LevelStartUIController::OnSceneLoaded>(this);
    SubscribeWhileEnabled<&LevelStartUIController::OnWindowShowed>(this);
    SubscribeWhileEnabled<&LevelStartUIController::OnWindowHide>(this);
}

void LevelStartUIController::ReadProgress() {
    // Has to be read before ShowLevel, which chooses between the won number and the next one by
    // this flag.
    _isLevelJustCompleted = ProgressNode::completionCheckStruct.TakePlayButton();
    ShowLevel();
}

void LevelStartUIController::ShowLevel() {
    const GameProgressStats& progress = GameEventsNode::IsInsideEvent() ? GameSessionMediator::GetCurrentSessionProgress() : ProgressNode::GameProgressStats();
    _buttonText->SetText(std::to_string(_isLevelJustCompleted ? WonLevelNumber(progress) : LevelNumber(progress)));
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    // A level that isn't found is drawn as an easy one.
    const bool isHard = level && level->HardLevel;
    _buttonImage->sprite = isHard ? _hardLevelSprite : _easyLevelSprite;
    _label->edge = isHard ? _hardLevelEdge : _easyLevelEdge;
}

void LevelStartUIController::ShowStars() {
    const bool isFirstTime = ProgressNode::GameProgressStats().Difficulty == LevelDifficulty::Starting;
    // On the first round the stars are forced to 0, which hides the block and every mark.
    ShowHardnessStars(starHardnessBlock, hardnessCompletionsMarks, isFirstTime ? 0 : ProgressNode::GetCurrentAmountOfStarsOnLocation());
}

void LevelStartUIController::RefreshEvent() {
    ShowLevel();
    const bool isInside = GameEventsNode::IsInsideEvent();
    // SetOnly replaces the action bound before, so entering or leaving an event swaps the tap
    // instead of adding a second one.
    if (isInside) _playButton->SetOnly(Bind<&LevelStartUIController::StartEventSession>(this));
    else _playButton->SetOnly(Bind<&LevelStartUIController::StartGameSession>(this));
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    // In the hotel the button can always be pressed; inside an event only while that event is in
    // progress.
    _playButton->interactable = !isInside || (event && event->eventState == EventState::InProgress);
}

void LevelStartUIController::Trigger(const char* name) {
    if (_animator) _animator->SetTrigger(name);
}

// The number changes before the player's eyes.
Routine LevelStartUIController::AnimateUpdate() {
    ShowStars();
    // The order matters: the trigger depends on the flag, and the flag must be cleared before
    // ShowLevel, or the won number would be drawn again.
    Trigger(_isLevelJustCompleted ? "update" : "idle");
    _isLevelJustCompleted = false;
    ShowLevel();
    if (!_shineEffect) co_return;
    _shineEffect->SetActive(true);
    co_await Seconds(1);
    _shineEffect->SetActive(false);
}

void LevelStartUIController::OnShouldAnimate(const ButtonShouldAnimate&) { StartRoutine(AnimateUpdate()); }

void LevelStartUIController::OnSceneLoaded(const SceneLoadedEvent&) {
    // If ButtonShouldAnimate has already played the change, the flag is cleared and nothing is
    // played twice.
    if (_isLevelJustCompleted) StartRoutine(AnimateUpdate());
}

void LevelStartUIController::OnLocationChange(const LocationChangeEvent&) {
    ShowStars();
    // Inside an event the tap action and its availability are renewed along with the number.
    if (GameEventsNode::IsInsideEvent()) RefreshEvent();
    else ReadProgress();
}

void LevelStartUIController::OnGameClear(const Game_Clear& event) {
    // A lost level changes neither the number nor the flag.
    if (event.win) ReadProgress();
}

void LevelStartUIController::OnInsideEvent(const InsideEventStateChanged&) { RefreshEvent(); }
void LevelStartUIController::OnEventState(const GameEventStateChangedEvent&) { RefreshEvent(); }
void LevelStartUIController::OnWindowShowed(const WindowShowedEvent&) { Trigger("stop"); }

void LevelStartUIController::OnWindowHide(const WindowHideEvent&) {
    // With two windows open, closing the first leaves the button still; it moves again when the
    // last one is gone.
    if (!UIManager::IsAnyWindowOpened()) Trigger("idle");
}

void LevelStartUIController::OpenLevelOrLives(bool hasLives) {
    if (hasLives) UIManager::Show<LevelStartWindow>();
    else UIManager::Show<ExtraGameWindow>([](ExtraGameWindow& window) { window.Show("Live"); });
}

void LevelStartUIController::StartGameSession() {
    if (ProgressNode::CheckAllLevelsEnded()) {
        ShowWhatComesNext();
        return;
    }
    // Without lives the tap leads to the lives window, whatever the auto start says. With lives,
    // auto start skips the level window and begins at once.
    if (LivesNode::Lives() > 0 && ProgressNode::AutoLevelStart()) BeginLevel();
    else OpenLevelOrLives(LivesNode::Lives() > 0);
}

// Whoever closed the game after the last level, before its chest came, gets it now and goes home.
void LevelStartUIController::StartEventSession() {
    // Events have their own count of lives, and here the level window is never skipped.
    if (!GameEventsNode::IsLevelsEndedInEvent()) return OpenLevelOrLives(LivesNode::EventLives() > 0);
    // The check comes before the event is fired, so its listeners run on the state that the check
    // leaves.
    GameEventsNode::CheckCurrentEventLevelsPassed();
    EventsController::Fire(AfterSceneLoadedEvent{});
}
