// From the start of a level to its result.

#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/config/resource_config.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/sound_controller.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_file.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/staff/employee_tasks.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "profile/money_box_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/settings_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "stations/playable_entity.h"
#include "stations/upgrades/game_entities_links.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/level_success_window.h"
#include "ui/menu/menu_ui_controller.h"
#include "ui/second_chance_window.h"
#include "ui/ui_manager.h"

namespace {

// Between a level's last moment and its result: guests cheer or sulk.
constexpr float SecondsBeforeResult = 2.5f;
constexpr float SecondsBeforeRestart = 0.5f;

bool IsEventSession() { return GameSessionMediator::CurrentSessionType == SessionType::Event; }

// Two tests sell something of their own in place of the second chance.
template <class Test>
Test* TestInTwoGroups() {
    // A player in group A_cont gets null, just as when the test isn't running, so ResolveLostLevel
    // needs a single check before it turns to the ordinary second chance.
    Test* test = BehaviorsManager::RunningTest<Test>();
    return test && test->GetCurrentGroupType() != Test::GroupType::A_cont ? test : nullptr;
}

// The key joins scene and behavior with a dash: a scene "Hall" with the behavior "L7" asks for the
// variant of "Hall-L7". Where the session's position names no level, no variant is looked up.
std::string LevelVariant() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    return level ? BehaviorsManager::GetVariant(level->LevelScene + "-" + level->LevelBehavior) : "";
}

}  // namespace

// OnGoalUpdate is left out on purpose of this list: OnStartLevel subscribes it for each level, and
// ResolveLevel removes it once the result is due.
void GameSessionController::Enabled() {
    EventsController::Subscribe<&GameSessionController::OnStartLevel>(this);
    EventsController::Subscribe<&GameSessionController::GameEnd>(this);
    EventsController::Subscribe<&GameSessionController::OnContinueLevel>(this);
    EventsController::Subscribe<&GameSessionController::OnGiveupLevel>(this);
    EventsController::Subscribe<&GameSessionController::ForceEnd>(this);
}

// Has to mirror Enabled line for line; a handler added there needs its counterpart here.
void GameSessionController::Disabled() {
    EventsController::Unsubscribe<&GameSessionController::OnStartLevel>(this);
    EventsController::Unsubscribe<&GameSessionController::GameEnd>(this);
    EventsController::Unsubscribe<&GameSessionController::OnContinueLevel>(this);
    EventsController::Unsubscribe<&GameSessionController::OnGiveupLevel>(this);
    EventsController::Unsubscribe<&GameSessionController::ForceEnd>(this);
}

void GameSessionController::SetPlaying(bool playing) {
    // The exchange returns the former value, so the tasks are cleared only on the step from
    // playing to not playing. A second call with false does nothing, and _isPlaying is already
    // false while ClearAll runs.
    if (std::exchange(_isPlaying, playing) && !playing) EmployeeTasks::ClearAll();
}

void GameSessionController::OnStartLevel(const GameStartEvent& event) {
    StopLevelRoutines();
    if (!_isLoadedLevel) {  // the file is still on its way: the game's own copy will do
        // Only a part that has no file yet is read, and the tutorial only if the level names a
        // path for it. The played part is checked once more before it is built, as it may still be
        // without a file.
        if (!_mainLevel.file) ReadBuilt(_mainLevel);
        if (!_tutorialLevel.path.empty() && !_tutorialLevel.file) ReadBuilt(_tutorialLevel);
        if (PlayedPart().file) Build(PlayedPart());
    } else if (_builtFile != PlayedPart().file) {  // an earlier try got past the tutorial part
        // OverrideLevelDirectorFromTutor leaves _builtFile at the main file. A new try that has to
        // begin with the tutorial therefore finds a difference here and builds again, while a try
        // at the same part keeps what is built.
        Build(PlayedPart());
    }

    if (event.sessionType == SessionType::Main) {
        AnalyticsManager::SendEventLevelStarted(ProgressNode::TotalLevelsPassed(), "", "", LevelVariant(), ProgressNode::GameProgressStats().LevelFirstAttempt);
        ReportProgress("start");
    } else {
        ReportProgress("start");
        if (auto* test = BehaviorsManager::RunningTest<GameEventsBehavior>()) test->CheckStartStartEvent(GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel);
    }
    EventsController::Subscribe<&GameSessionController::OnGoalUpdate>(this);
    ProgressNode::completionCheckStruct.Set(false);
    if (GoalsConfigManager::LevelMainGoal) GoalsConfigManager::CheckForUnlocks(GoalsConfigManager::LevelMainGoal->Type());
    // The life is paid when the level starts, not when it is lost. DropLive itself decides between
    // event lives and hotel lives and spares the free levels.
    GameSessionMediator::DropLive();
    if (SoundController* sound = SoundController::Instance()) sound->StopAll();
    SoundFXController::PlayMusic(gameplaySound);

    // Judged by the file, not by the path: a tutorial that couldn't be read is passed over and the
    // level starts directly. Listeners then get the same event that OverrideLevelDirectorFromTutor
    // sends at the end of a tutorial.
    IsTutorActive = _tutorialLevel.file != nullptr;
    if (!IsTutorActive) EventsController::Fire(GameTutorBehaviorEvent{false});

    const MenuUIController* menu = MenuUIController::Instance();
    // BeginLevel waits for the animation, so on this branch the level isn't set going from here.
    // ResolveLevel clears _firstStart after a win and leaves it alone after a loss.
    if (_firstStart && menu && menu->tutorBetweenLvl) LogInfo("FIRST SESSION START with tutor between");
    else if (gameUiController) gameUiController->StartLevelAnimation();
}

// With autowin the level is won without being played: the goals are started and noted, then the
// same event goes out as after a real win, so GameEnd and the rewards run their usual course.
void GameSessionController::BeginLevel() {
    if (!SettingsNode::Autowin()) {
        _startLevel = StartRoutine(LevelStartingLogic());
        return;
    }
    for (const auto& goal : _allLevelGoals)
        if (goal->IsActiveOnLevel()) goal->Start();
    // Noted before the event goes out, so whoever handles GameFinishedEvent can already ask
    // WasGoalActiveOnLevel. OnGoalUpdate keeps the same order.
    RememberActiveGoals();
    EventsController::Fire(GameFinishedEvent{true});
}

Routine GameSessionController::LevelStartingLogic() {
    // Play is on before the goals start, because OnGoalUpdate ignores every update while
    // _isPlaying is false.
    SetPlaying(true);
    CoinsEarned = LikesCollected = StarsCollected = ColorCoincidenceCollected = 0;
    for (const auto& goal : _allLevelGoals)
        if (goal->IsActiveOnLevel()) goal->Start();
    LogInfo(_currentDirector->Name());

    // Nothing can be tapped while the player is shown what is new.
    std::vector<Ref<PlayableEntity>> stations;
    // The stations are remembered by Ref, since the routine waits below while upgrades are shown
    // and a station may be gone afterwards; each is checked before it is switched on again.
    for (PlayableEntity* station : Scenes::FindAllInScene<PlayableEntity>()) {
        station->isInteractable = false;
        stations.push_back(station);
    }
    co_await _entitiesLinks->CheckForEntitiesUpgrades();
    // The tree hears of the start while the stations are still locked; SessionStartedEvent follows
    // only after they are open.
    if (BehaviorTree* tree = _currentDirector->Behavior()) tree->SendEvent("level-started");
    for (const Ref<PlayableEntity>& station : stations)
        if (station) station->isInteractable = true;
    EventsController::Fire(SessionStartedEvent{});
}

void GameSessionController::OverrideLevelDirectorFromTutor() {
    EventsController::Fire(GameTutorBehaviorEvent{false});
    IsTutorActive = false;
    // The hotel stays as the tutorial left it, and the tree keeps what it knows.
    _mainTree->restoreVariables = false;
    // The tree gets a bare pointer into the file, so _builtFile must own the file for as long as
    // the tree uses it. The local holds the tutorial's file until the method ends, past the moment
    // when the tree is moved over to the new one.
    const std::shared_ptr<LevelFile> tutorial = std::exchange(_builtFile, _mainLevel.file);
    _mainTree->SetExternal(_builtFile->tree.get());
    _mainTree->Run();
    // Switched off for that one Run only; later runs restore the variables again.
    _mainTree->restoreVariables = true;
    _currentDirector->SetAsNewSingletone(*_mainLevel.file->settings);
    _overrideDirector = StartRoutine(LevelStartEventDelayed());
}

// Unlike LevelStartingLogic, this neither zeroes the counters nor starts the goals, so what was
// earned during the tutorial part still counts. The tree is run before the event is sent, so that
// it is there to receive it.
Routine GameSessionController::LevelStartEventDelayed() {
    co_await Seconds(SecondsBeforeRestart);
    SetPlaying(true);
    if (BehaviorTree* tree = _currentDirector->Behavior()) {
        tree->Run();
        tree->SendEvent("level-started");
    }
}

void GameSessionController::OnGoalUpdate(const LevelGoalUpdateEvent&) {
    // A level gets one result. The subscription lasts through the pause before the result, so
    // updates can still arrive after the decision, and _levelFinished turns them away.
    if (_levelFinished || !_isPlaying) return;
    const LevelOutcome outcome = JudgeLevel(_allLevelGoals);
    if (outcome == LevelOutcome::GoesOn) return;

    // Set before anything else is called, so that an update caused by clearing the staff's tasks
    // can't judge the level a second time.
    _levelFinished = true;
    SetPlaying(false);
    LogInfo("Final score : " + std::to_string(GoalsConfigManager::LevelMainGoal->Score()));
    // The loss is booked at once, before the player is offered a second chance.
    if (outcome == LevelOutcome::Lost) ProgressNode::LoseLevel();
    RememberActiveGoals();
    EventsController::Fire(GameFinishedEvent{outcome == LevelOutcome::Won});
}

// The answers are copied, so they still describe the ended level when the goals themselves change.
// If two goals share a type, the later one in the list decides.
void GameSessionController::RememberActiveGoals() {
    _goalsActivityMap.clear();
    for (const auto& goal : _allLevelGoals) _goalsActivityMap[goal->Type()] = goal->IsActiveOnLevel();
}

bool GameSessionController::WasGoalActiveOnLevel(LevelGoalType type) const {
    const auto found = _goalsActivityMap.find(type);
    return found != _goalsActivityMap.end() && found->second;
}

void GameSessionController::GameEnd(const GameFinishedEvent& event) {
    // After a loss the boosters stay, since a second chance may carry the level on.
    if (event.Win) BoostersNode::DeactivateAllBoosters(false);
    SoundFXController::StartLoop(event.Win ? SoundType::LevelSuccess : SoundType::LevelFailed, this);
    ProgressNode::IsLastSessionWon = event.Win;
    // If a second finish arrives during the pause, the first routine is dropped, so only the last
    // result is carried out and gold isn't granted twice.
    _endLevel.Stop();
    _endLevel = StartRoutine(ResolveLevel(event.Win));
}

Routine GameSessionController::ResolveLevel(bool win) {
    co_await Seconds(SecondsBeforeResult);
    // The loop was started with this object as its owner in GameEnd, so it sounds just for the
    // pause.
    SoundFXController::StopLoop(this);
    EventsController::Unsubscribe<&GameSessionController::OnGoalUpdate>(this);
    if (!win) {
        ResolveLostLevel();
        co_return;
    }
    if (IsEventSession()) RewardEventLevel();
    else RewardMainLevel();
    EventsController::Fire(::Game_Clear{true});
    _firstStart = false;
}

// The order matters. What concerns the level just won is read and reported before CompleteLevel,
// because progress refers to the saved record and may stand at the next level afterwards. The
// window is therefore filled from _currentGameProgressStats instead.
void GameSessionController::RewardMainLevel() {
    // Also fills _totalEarnedGold, which ShowSuccess displays later.
    GrantEarnedGold();
    ::GameProgressStats& progress = ProgressNode::GameProgressStats();
    const LevelSettings* level = LevelConfigManager::Instance()->FindLevelInfo(progress);
    const bool isHardLevel = level && level->HardLevel;
    AnalyticsManager::SendEventLevelCompleted(ProgressNode::TotalLevelsPassed(), "", "", LevelVariant(), progress.LevelFirstAttempt);
    AnalyticsNode::ClearFailedLevelCounter(false);
    ReportProgress("win");
    // Asked before the counter is zeroed: 3 tries send the event, 2 don't.
    if (progress.CurrentLevelTries > 2) {
        LogInfo(">>> Event Loosebreak_3");
        AnalyticsManager::SendCustomEvent("Loosebreak_3");
    }
    progress.CurrentLevelTries = 0;

    const GlobalConfig& config = GlobalConfigManager::Main();
    const bool hasPaid = PurchasesNode::Data().PurchasesCount > 0;
    // Below DoubleRewardLevel the count starts over; from there on it takes in the levels of
    // paying players that aren't hard. It is updated before MayDoubleReward reads it, so the level
    // just won is included.
    if (_currentGameProgressStats.LocationTotalLevel < config.DoubleRewardLevel) ProgressNode::ResetPayersNotHardLevelsCount();
    else if (hasPaid && !isHardLevel) ProgressNode::CompletePayersNotHardLevel();

    const int starsBefore = ProgressNode::GetCurrentAmountOfStarsOnLocation();
    for (IGameBehavior* test : BehaviorsManager::GetActiveTests()) test->SendAnalyticsEvent(false);
    ProgressNode::CompleteLevel();

    // Keys come only with 0 or 1 stars before this win, which is why the stars were read before
    // CompleteLevel.
    bool givesKeys = starsBefore < 2 && config.PermanentHotelUnlockLevel.IsOpenByProgress(false);
    if (givesKeys) BalanceNode::AddResource(config.KeysPerLevel, ResourceType::Keys);
    // Players who don't know yet what keys are for get them without a word.
    const auto* permanentHotel = BehaviorsManager::RunningTest<PermanentHotelBehavior>();
    const bool knowsKeys = DecorationsNode::Data().IsOldUser ||
                           (permanentHotel && permanentHotel->GetCurrentGroupType() != PermanentHotelBehavior::GroupType::A_default);
    // The balance has its keys by now; from here on the flag only tells the window whether to
    // mention them.
    givesKeys = givesKeys && knowsKeys;

    if (MenuUIController* menu = MenuUIController::Instance(); menu && menu->dynamicTutorsActivation)
        menu->dynamicTutorsActivation->TryStartDynamicTutor(DynamicTutorActivation::ActivationPlace::LevelCompleteWindow);
    const MoneyBoxConfig& moneyBox = MoneyBoxConfigManager::Main();
    MoneyBoxNode::AddGemsToBox(isHardLevel ? moneyBox.gemHardAddCount : moneyBox.gemAddCount);
    ClearAllGuestsOnScene();
    _cachedLevels.clear();

    const bool mayDouble = MayDoubleReward(hasPaid, config.DoubleRewardOftennessForPayers, ProgressNode::Data().TotalPayersNotHardLevelsPassed, true);
    // The lambda captures locals by reference, which relies on Show calling it before it returns.
    UIManager::Show<LevelSuccessWindow>([&](LevelSuccessWindow& window) {
        ShowSuccess(window, LevelConfigManager::Instance()->FindLevelInfo(_currentGameProgressStats), mayDouble, starsBefore, givesKeys);
        // Has to follow ShowSuccess, which still reads the counters and the progress of the level
        // just won.
        LoadCurrentLevel();  // the next one is made ready behind the window
    });
}

// Metrics and progress are reported before CompleteLevel, as in the main game. An event level
// brings no keys and no gems for the box, hence the 0 and false for the window.
void GameSessionController::RewardEventLevel() {
    ReportProgress("win");
    AnalyticsNode::ClearFailedLevelCounter(true);
    GrantEarnedGold();
    IsEventLevelLoaded = false;
    _cachedLevels.clear();
    if (auto* test = BehaviorsManager::RunningTest<GameEventsBehavior>()) test->CheckForEventMetricsEvent(GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel);
    GameEventsNode::CompleteLevel();
    ClearAllGuestsOnScene();

    const bool mayDouble = MayDoubleReward(PurchasesNode::Data().PurchasesCount > 0, GlobalConfigManager::Main().DoubleRewardOftennessForPayers,
                                           ProgressNode::Data().TotalPayersNotHardLevelsPassed, false);
    UIManager::Show<LevelSuccessWindow>([&](LevelSuccessWindow& window) {
        ShowSuccess(window, GameSessionMediator::GetSessionLevelSettingFromProgress(_currentGameProgressStats), mayDouble, 0, false);
    });
    // Asked after CompleteLevel: if no event is active by then, no further level is prepared.
    if (GameEventsNode::Data().currentActiveEventName != GameEventName::None) LoadCurrentLevel();
}

// A missing level counts as neither hard nor fit for doubling. The collected numbers are handed
// over first, so the window has them when it opens.
void GameSessionController::ShowSuccess(LevelSuccessWindow& window, const LevelSettings* level, bool mayDouble, int starsBefore, bool givesKeys) {
    window.SetCollectedInfo(CoinsEarned, LikesCollected, StarsCollected, GlobalConfigManager::Main().KeysPerLevel, ColorCoincidenceCollected, _totalEarnedGold);
    window.Show(level && level->HardLevel, LevelConfigManager::Instance()->GetAmountOfLevelInLocationWithCurrendDifficulty(_currentGameProgressStats),
                level && level->CanDoubleReward, mayDouble, starsBefore, givesKeys);
}

void GameSessionController::GrantEarnedGold() {
    // A kind of goal that isn't unlocked yet pays nothing. With 200 coins, 10 likes at 3 gold each
    // and stars still locked, the level brings 230, or 460 if it is hard.
    const auto rate = [](LevelGoalType type, int gold) { return GoalsConfigManager::IsTypeUnlocked(type) ? gold : 0; };
    const GoldRates rates{rate(LevelGoalType::GetLikes, GameSessionMediator::GetLikeGoldMultiply()),
                          rate(LevelGoalType::GetStars, GameSessionMediator::GetStarGoldMultiply()),
                          rate(LevelGoalType::CheckInColor, GameSessionMediator::GetColorRoomMultiply()), GameSessionMediator::GetAdditionalCoinsPerGoal()};
    int extraGoals = 0;
    // The casts pick the additional goals and leave the inspector's out. Completion isn't asked,
    // because JudgeLevel calls a level won only when all its active goals are complete.
    for (const auto& goal : GoalsConfigManager::GetAllLevelGoals())
        if (dynamic_cast<LevelAdditionalGoal*>(goal.get()) && !dynamic_cast<InspectorGoal*>(goal.get()) && goal->IsActiveOnLevel()) extraGoals++;
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSettingFromProgress(_currentGameProgressStats);
    _totalEarnedGold = GoldOfWonLevel({CoinsEarned, LikesCollected, StarsCollected, ColorCoincidenceCollected}, rates, extraGoals, level && level->HardLevel);

    if (GameEventsNode::IsInsideEvent()) {
        const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
        // Sent before the gold is added, so the reported balance is the one without this level's
        // gold.
        AnalyticsManager::SendEventGetCurrency(ResourceType::EventGold, "Level gold", GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel,
                                               BalanceNode::GetResourceCount(ResourceType::EventGold), _totalEarnedGold, "event",
                                               event ? EnumName(event->eventName) : "");
        BalanceNode::AddResource(_totalEarnedGold, ResourceType::EventGold);
    } else if (const ResourceConfig::Resource* mainCoin = ResourceConfigManager::CurrentMainCoin()) {
        BalanceNode::AddResource(_totalEarnedGold, mainCoin->Key);
    }
}

// In the main game the two tests come first, in this order, and the plain window is the fallback.
// An event level offers a second chance only if more guests can be bought; otherwise it goes the
// way of a player who gave up.
void GameSessionController::ResolveLostLevel() {
    if (!IsEventSession()) {
        if (auto* petGum = TestInTwoGroups<PetGumBehavior>()) petGum->PetMechanicsTreeLogic();
        else if (auto* clock = TestInTwoGroups<ClockBehavior>()) clock->ClockBehaviorTreeLogic();
        else UIManager::Show<SecondChanceWindow>();
        return;
    }
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    if (level && level->CanBuyAdditionalGuests) {
        UIManager::Show<SecondChanceWindow>();
    } else {
        AnalyticsNode::IncreaseFailedLevelCounter(true);
        EventsController::Fire(GameGiveup{});
    }
}

// Reads the session's position as it stands, so a win must be reported before CompleteLevel, or it
// could be booked on the next level. The event's name is filled in for event sessions only.
void GameSessionController::ReportProgress(const std::string& status) const {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    const GameEventSaveToken* event = IsEventSession() ? GameEventsNode::LastGameEventData() : nullptr;
    AnalyticsManager::SendEventProgress(LevelConfigManager::Main().Version, level ? level->LevelBehavior : "", GameSessionMediator::GetCurrentSessionLevelPassed(),
                                        status, ProgressNode::GameProgressStats().LevelFirstAttempt ? "1" : "0", "", "", "", event ? "event" : "",
                                        event ? EnumName(event->eventName) : "");
}
