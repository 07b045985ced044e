// From the start of a level to its result.

#include <algorithm>

#include "engine/base/log.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/while_enabled.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/sound_controller.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/upgrades/game_entities_links.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/results/level_success_window.h"
#include "meta/results/second_chance_window.h"
#include "profile/analytics_node.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/money_box_node.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "session/game_session_controller.h"
#include "session/level_file.h"
#include "session/level_reports.h"
#include "session/level_rewards.h"
#include "shared/request_bonus.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/some_error_window.h"

namespace {

// Between a level's last moment and its result: guests cheer or sulk.
constexpr float SecondsBeforeResult = 2.5f;
// The pause before play goes on, both after the tutorial part and after a second chance.
constexpr float SecondsBeforeRestart = 0.5f;

}  // namespace

void GameSessionController::Enabled() {
    // A handler that takes an event shows by its parameter which one it wants; the three without a
    // parameter name it here. OnGoalUpdate is missing on purpose: it is subscribed only while a
    // level is played.
    SubscribeWhileEnabled<SessionLevelWanted, &GameSessionController::LoadSessionLevel>(this);
    SubscribeWhileEnabled<HotelChangesHands, &GameSessionController::ChooseMusic>(this);
    SubscribeWhileEnabled<&GameSessionController::OnStartLevel>(this);
    SubscribeWhileEnabled<LevelReached, &GameSessionController::BeginLevel>(this);
    SubscribeWhileEnabled<&GameSessionController::GameEnd>(this);
    SubscribeWhileEnabled<&GameSessionController::OnContinueLevel>(this);
    SubscribeWhileEnabled<&GameSessionController::OnGiveupLevel>(this);
    SubscribeWhileEnabled<&GameSessionController::ForceEnd>(this);
}

void GameSessionController::SetPlaying(bool playing) {
    // The tasks are cleared only on the step from playing to not playing, so a second call with
    // false does nothing more.
    if (std::exchange(run.isPlaying, playing) && !playing) EmployeeTasks::ClearAll();
}

bool GameSessionController::PrepareStart() {
    // Called through run.prepare before a level starts. On false the player gets the error window,
    // and the level must not be started.
    if (LoadForStart()) return true;
    UIManager::Show<SomeErrorWindow>([this](SomeErrorWindow& window) {
        // The catalogue is one for all versions of the game, but each has level files of its own.
        if (!_missingLevel.empty() && _mainLevel.path == _missingLevel) window.Explain("SomeErrorWindowTab/NewerVersion");
        window.Show();
    });
    return false;
}

void GameSessionController::OnStartLevel(const GameStartEvent&) {
    // A routine left over from the last level could otherwise act on this one.
    StopLevelRoutines();
    // If PrepareStart has just succeeded, this finds the level built and has little left to do.
    if (!LoadForStart()) return;
    LevelReports::Started();
    EventsController::Subscribe<&GameSessionController::OnGoalUpdate>(this);
    ProgressNode::completionCheckStruct.Set(false);
    if (GoalsConfigManager::LevelMainGoal) GoalsConfigManager::CheckForUnlocks(GoalsConfigManager::LevelMainGoal->Type());
    GameSessionMediator::DropLive();
    if (SoundController* sound = SoundController::Instance()) sound->StopAll();
    SoundFXController::PlayMusic(gameplaySound);

    // The file decides, not the path: a tutorial that could neither be downloaded nor read is
    // skipped, and the level starts with its main part.
    run.isTutorActive = _tutorialLevel.file != nullptr;
    // With a tutorial this event comes later, from OverrideLevelDirectorFromTutor.
    if (!IsTutorActive()) EventsController::Fire(GameTutorBehaviorEvent{false});

    if (_firstStart && MenuUIController::IsLessonAhead()) LogInfo("FIRST SESSION START with tutor between");  // which leads into the level
    else if (gameUiController) gameUiController->StartLevelAnimation();
}

// What hasn't arrived by now comes too late, and the game's own copy takes its place. A level that the game has no copy of
// is fetched once more.
bool GameSessionController::LoadForStart() {
    if (!_isLoadedLevel) {
        if (!_mainLevel.file) ReadBuilt(_mainLevel);
        if (!_mainLevel.file) {
            // While the download is still under way it is left alone, and a later try may find the
            // file. Only when nothing more is expected does the loading begin again.
            if (!_mainLevel.isOnItsWay) LoadCurrentLevel();
            return false;
        }
        if (!_tutorialLevel.path.empty() && !_tutorialLevel.file) ReadBuilt(_tutorialLevel);
    }
    // From here on, downloads still under way are outdated. If the game's own copy was taken and
    // the cloud's file comes a second later, it is dropped instead of replacing the tree in the
    // middle of play.
    _load++;
    // An earlier try may have got past the tutorial part.
    if (!_isLoadedLevel || _builtFile != PlayedPart().file) Build(PlayedPart());
    return true;
}

void GameSessionController::BeginLevel() {
    // Autowin skips the play but not the end: the finishing event leads through GameEnd, so
    // rewards and windows follow as after a real win.
    if (!SettingsNode::Autowin()) {
        _startLevel = StartRoutine(LevelStartingLogic());
        return;
    }
    StartGoals();
    RememberActiveGoals();
    EventsController::Fire(GameFinishedEvent{true});
}

Routine GameSessionController::LevelStartingLogic() {
    SetPlaying(true);
    StartGoals();
    LogInfo(_currentDirector->Name());

    // Nothing can be tapped while the player is shown what is new.
    std::vector<Ref<PlayableEntity>> stations;
    for (PlayableEntity* station : Scenes::FindAllInScene<PlayableEntity>()) {
        station->isInteractable = false;
        // Kept as references, because a station may disappear during the wait below; only those
        // still there are switched on again.
        stations.push_back(station);
    }
    co_await EntitiesLinks().CheckForEntitiesUpgrades();
    // The tree has been running since Build, and this event tells it that play begins. It is sent
    // after the upgrades have been shown.
    if (BehaviorTree* tree = _currentDirector->Behavior()) tree->SendEvent("level-started");
    for (const Ref<PlayableEntity>& station : stations)
        if (station) station->isInteractable = true;
    EventsController::Fire(SessionStartedEvent{});
}

void GameSessionController::OverrideLevelDirectorFromTutor() {
    EventsController::Fire(GameTutorBehaviorEvent{false});
    run.isTutorActive = false;
    // The hotel stays as the tutorial left it, and the tree keeps what it knows.
    _mainTree->restoreVariables = false;
    // The flag is off for this one run and on again right after, so that the next level doesn't
    // inherit these variables.
    RunTree(_mainLevel.file);
    _mainTree->restoreVariables = true;
    // Replaces the mixture made by TutorialSettings with the level's own settings.
    if (_mainLevel.file->settings) _currentDirector->SetAsNewSingletone(*_mainLevel.file->settings);
    _overrideDirector = StartRoutine(LevelStartEventDelayed());
}

Routine GameSessionController::LevelStartEventDelayed() {
    co_await Seconds(SecondsBeforeRestart);
    if (_levelFinished) co_return;  // lost before it has gone on
    // Needed after both callers, since the level may go on from a state in which play was stopped.
    SetPlaying(true);
    if (BehaviorTree* tree = _currentDirector->Behavior()) {
        tree->Run();
        tree->SendEvent("level-started");
    }
}

void GameSessionController::OnGoalUpdate(const LevelGoalUpdateEvent&) {
    // Updates can still come in after the result or outside of play; they must not end the level a
    // second time.
    if (_levelFinished || !IsPlaying()) return;
    const LevelOutcome outcome = JudgeLevel(run.goals);
    if (outcome == LevelOutcome::GoesOn) return;

    // Set before the events below, so that a goal update raised by one of their handlers is
    // ignored.
    _levelFinished = true;
    SetPlaying(false);
    LogInfo("Final score : " + std::to_string(GoalsConfigManager::LevelMainGoal->Score()));
    // A loss is recorded at once, a win only when ResolveWonLevel completes the level.
    if (outcome == LevelOutcome::Lost) ProgressNode::LoseLevel();
    RememberActiveGoals();
    EventsController::Fire(GameFinishedEvent{outcome == LevelOutcome::Won});
}

void GameSessionController::GameEnd(const GameFinishedEvent& event) {
    // After a loss the boosters stay on, because a second chance may let the level continue.
    // Giving up switches them off in ReturnToMenu.
    if (event.Win) BoostersNode::DeactivateAllBoosters(false);
    SoundFXController::StartLoop(event.Win ? SoundType::LevelSuccess : SoundType::LevelFailed, this);
    // PayEarly reads this while the routine below is waiting.
    ProgressNode::IsLastSessionWon = event.Win;
    // Just one result may be pending, or a level could be resolved twice.
    _endLevel.Stop();
    _endLevel = StartRoutine(ResolveDelayed(event.Win));
}

Routine GameSessionController::ResolveDelayed(bool win) {
    co_await Seconds(SecondsBeforeResult);
    if (win) ResolveWonLevel();
    else ResolveLostLevel();
}

void GameSessionController::ResolveWonLevel() {
    // Reached from ResolveDelayed, or from PayEarly if the player leaves during the cheering. The
    // watch ends before anything is paid or cleared away.
    StopWatching();
    if (GameSessionMediator::IsInEvent()) RewardEventLevel();
    else RewardMainLevel();
    EventsController::Fire(Game_Clear{true});
    _firstStart = false;
}

void GameSessionController::RewardMainLevel() {
    GiveGold();
    LevelReports::Won();
    GameProgressStats& progress = ProgressNode::GameProgressStats();
    progress.CurrentLevelTries = 0;
    // Has to be looked up before CompleteLevel, which moves the progress on to the next level.
    const LevelSettings* level = LevelConfigManager::Instance()->FindLevelInfo(progress);
    const bool isHardLevel = level && level->HardLevel;
    LevelRewards::CountLevelOfPayer(_currentGameProgressStats.LocationTotalLevel, isHardLevel);

    // Taken before CompleteLevel, since GiveKeys and the success window both need the number from
    // before the win.
    const int starsBefore = ProgressNode::GetCurrentAmountOfStarsOnLocation();
    ProgressNode::CompleteLevel();
    const bool givesKeys = LevelRewards::GiveKeys(starsBefore);
    if (MenuUIController* menu = MenuUIController::Instance(); menu && menu->dynamicTutorsActivation)
        menu->dynamicTutorsActivation->TryStartDynamicTutor(DynamicTutorActivation::ActivationPlace::LevelCompleteWindow);
    const MoneyBoxConfig& moneyBox = MoneyBoxConfigManager::Main();
    MoneyBoxNode::AddGemsToBox(isHardLevel ? moneyBox.gemHardAddCount : moneyBox.gemAddCount);
    ClearAllGuestsOnScene();
    // The won level's file is dropped before LoadCurrentLevel runs, so the kept entry doesn't
    // outlive its level.
    ForgetDownloads();
    UIManager::Show<LevelSuccessWindow>(
        [&](LevelSuccessWindow& window) { ShowSuccess(window, level, LevelRewards::IsDoublingOffered(true), starsBefore, givesKeys); });
    LoadCurrentLevel();  // the next one is made ready behind the window
}

void GameSessionController::RewardEventLevel() {
    LevelReports::Won();
    GiveGold();
    // With the flag off, LoadSessionLevel sees a difference for as long as the player is in the
    // event, and so loads the next level even if the call below is left out.
    run.isEventLevelLoaded = false;
    ForgetDownloads();
    // Uses the snapshot from Reset, so it names the level that was played.
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSettingFromProgress(_currentGameProgressStats);
    // Told before CompleteLevel, so the tests get the total as it stood during the level.
    for (IGameBehavior* test : BehaviorsManager::RunningTests()) test->OnEventLevelWon(GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel);
    GameEventsNode::CompleteLevel();
    ClearAllGuestsOnScene();
    // The star count of 0 and the false at the end stand for stars and keys, which are worked out
    // only for levels of the hotel.
    UIManager::Show<LevelSuccessWindow>([&](LevelSuccessWindow& window) { ShowSuccess(window, level, LevelRewards::IsDoublingOffered(false), 0, false); });
    // Completing the level may leave no active event, and then there is no next level to prepare.
    if (GameEventsNode::Data().currentActiveEventName != GameEventName::None) LoadCurrentLevel();
}

void GameSessionController::ShowSuccess(LevelSuccessWindow& window, const LevelSettings* level, bool mayDouble, int starsBefore, bool givesKeys) {
    const LevelEarnings& earned = Earned();
    // _totalEarnedGold comes from GiveGold, which therefore has to run before the window is
    // filled.
    window.SetCollectedInfo(earned.gold, earned.likes, earned.stars, GlobalConfigManager::Main().KeysPerLevel, earned.colorCoincidences, _totalEarnedGold);
    window.Show(level && level->HardLevel, GameSessionMediator::GetAmountOfLevelBefore(_currentGameProgressStats),
                level && level->CanDoubleReward, mayDouble, starsBefore, givesKeys);
}

void GameSessionController::GiveGold() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSettingFromProgress(_currentGameProgressStats);
    // The amount is kept because LevelRewards decides it, with regard to hard levels, and it can
    // differ from the gold in Earned().
    _totalEarnedGold = LevelRewards::GiveGold(Earned(), level && level->HardLevel);
}

void GameSessionController::ResolveLostLevel() {
    StopWatching();
    const bool isEvent = GameSessionMediator::IsInEvent();
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    // Without a director or its tree the tests aren't asked, as they judge by the tree's
    // variables.
    BehaviorTree* director = LevelDirector() ? LevelDirector()->Behavior() : nullptr;
    const auto decides = [&](IGameBehavior* test) { return test->OnLevelLost(director->Variables()); };
    // Asking stops at the first test that returns true. That test has taken over the outcome, and
    // neither window nor giving up follows.
    if (!isEvent && director && std::ranges::any_of(BehaviorsManager::RunningTests(), decides)) return;
    // A lost hotel level gets the second chance; an event level gets it only if its settings allow
    // more guests to be bought. Otherwise the loss goes on as giving up, through OnGiveupLevel.
    if (!isEvent || (level && level->CanBuyAdditionalGuests)) {
        UIManager::Show<SecondChanceWindow>();
    } else {
        AnalyticsNode::IncreaseFailedLevelCounter(isEvent);
        EventsController::Fire(GameGiveup{});
    }
}

// The level has its result: nothing that happens in the hotel counts any more.
void GameSessionController::StopWatching() {
    // Ends the loop that GameEnd started with this object as its owner.
    SoundFXController::StopLoop(this);
    EventsController::Unsubscribe<&GameSessionController::OnGoalUpdate>(this);
}

void GameSessionController::ForgetDownloads() {
    // Drops only the kind that was won: after a hotel level, a downloaded event level stays and
    // can still be played offline. The tutorial has one entry for both kinds, so it goes each
    // time.
    _downloadedLevels.erase(_mainLevel.type);
    _downloadedLevels.erase(LevelType::Tutor);
}
