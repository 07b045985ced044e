// Who speaks in the menu: windows, lessons and stories that come unasked.

#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/trees/behavior_tree.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "framework/core/log.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/scenes_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/events/game_event_window.h"
#include "meta/menu/after_load_chain.h"
#include "meta/menu/chapter_rewards_ui.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/purchases_manager.h"
#include "meta/rewards/daily_login_window.h"
#include "meta/rewards/update_reward_window.h"
#include "meta/special_offers_mediator.h"
#include "meta/upgrades/upgrade_delivery_window.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/analytics_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/game_events_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "profile/upgrades_node.h"
#include "services/version_control_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/cloud_login_window.h"
#include "ui/location_open_window.h"
#include "ui/money_flights.h"
#include "ui/next_hotel.h"
#include "ui/rate_us_window.h"
#include "ui/tutorial/tutor_event_check.h"
#include "ui/tutorial/tutorial_window.h"

namespace {

// Seconds between two that speak, before parcels come, and until the menu takes taps again once a window is gone.
constexpr double Breath = 0.5, DeliveryTime = 1, Rest = 0.25;

// Remembered once the player has been told that the next hotel is open.
std::string HotelOpenMark() { return EnumName(ProgressNode::CurrentSelectedLocation()) + "Open"; }

// True until the next hotel has been announced once: AnnounceHotel completes the same
// HotelOpenMark() that is tested here, so both must keep building it the same way.
bool IsNewHotelOpen() {
    return ProgressNode::IsStartingLevelsEndedInLocation() && !ProgressNode::IsTutorialEventCompleted(HotelOpenMark()) && FindNextHotel();
}

// Without a VersionControlManager no network problem is known, so only the profile's
// UpdateGiftReceived decides.
bool IsUpdateRewardReady() {
    const VersionControlManager* versions = VersionControlManager::Instance();
    return !ProfileManager::Data().UpdateGiftReceived && !(versions && versions->isNetworkProblem);
}

bool IsWheelOffered() {
    const BankWheelBehavior* test = BehaviorsManager::GetBehavior<BankWheelBehavior>();
    return test && test->IsFortuneWheelEnabled();
}

// To those who have saved in the cloud before, after some of the levels that they win.
bool IsSaveInvitationDue() {
    const std::vector<int>& levels = GlobalConfigManager::Main().CloudSynchronizationLevels;
    // The total must match an entry exactly. With 10 and 25 in the list the invitation is due at
    // 10 levels passed, no longer at 11, and again at 25.
    return SettingsNode::HaveAnyConnectedProfileToCloud() && !CloudSaveController::IsLoggedToAnyPlatform() &&
           std::ranges::find(levels, ProgressNode::TotalLevelsPassed()) != levels.end();
}

// The mark is set only if Show returns a window. Otherwise IsNewHotelOpen() stays true and the
// hotel can be announced on a later turn.
void AnnounceHotel() {
    if (UIManager::Show<LocationOpenWindow>()) ProgressNode::CompleteTutorialEvent(HotelOpenMark());
}

// Shows nothing if there is no advice, the upgrade or its saved state isn't found, or it can't be
// bought now. The turn is spent all the same, because LetNextSpeak has already taken the step out.
void RecommendUpgrade() {
    const Recommendation* advice = UpgradesNode::CheckForRecommendation();
    if (!advice) return;
    const HotelUpgradeBase* upgrade = FindUpgrade(advice->upgradeType, advice->upgradeNumber);
    const UpgradeSaveToken* state = upgrade ? UpgradesNode::GetDataForUpgrade(*upgrade) : nullptr;
    if (!state || !UpgradesNode::CanBuyUpgrade(*upgrade, *state, GameEventsNode::IsInsideEvent())) return;
    UIManager::Show<UpgradesWindow>([advice](UpgradesWindow& window) {
        window.ForceScrollUpgrade = advice->upgradeType;
        window.ForceScrollUpgradeNumber = advice->upgradeNumber;
        window.Show();
    });
}

// Needs a pending offer, since the pointer is dereferenced unchecked. The offer is cleared last,
// after its Id has been read for SetOffer.
void ShowOneTimeOffer() {
    UIManager::Show<SpecialOfferWindowOneTime>([](SpecialOfferWindowOneTime& window) {
        window.SetOffer(SpecialOffersMediator::GetOneTimeOfferToShow()->Id, SpecialOfferWindow::OfferShowPlacment::AfterLevel);
        window.Show();
        SpecialOffersMediator::SetOneTimeOfferToShow(nullptr);
    });
}

// StartTutorial gives this name to the object it creates and FindTutor searches by it, so one
// created earlier is reused. For a LevelScene "Beach" and a behavior "Intro" it is "Beach_Intro".
std::string TutorName(const LevelSettings& level) { return level.LevelScene + "_" + level.BetweenLevelTutorBehavior; }

// A tutorial that doesn't say when it is over is needed until another one takes its place.
bool IsTutorNeeded(BehaviorTree* tutor) {
    // A null tutor has no checks and so counts as needed. If there are several checks, the first
    // alone decides.
    const std::vector<TutorEventCheck*> checks = tutor ? tutor->FindTasks<TutorEventCheck>() : std::vector<TutorEventCheck*>();
    return checks.empty() || checks.front()->IsTutorActive();
}

}  // namespace

// Asking for a turn

void MenuUIController::AfterSceneShown(const AfterSceneLoadedEvent& event) {
    // The steps form a set: a step that is asked for twice before its turn still gets only one
    // turn. ChapterGift also begins a new round, in which advice is welcome again and no daily
    // reward has been given.
    _steps.insert(event.AfterLoadedOrder);
    if (event.AfterLoadedOrder == AfterLoadStep::ChapterGift) _hasHadDailyReward = _isAdviceUnwelcome = false;
}

// Whoever is in a level hears them on the way back.
void MenuUIController::AskForNews() {
    if (!LevelRun::IsLevelStarted()) _steps.insert(AfterLoadStep::News);
}

// The lesson of the hotel's own next level waits until the player is back.
void MenuUIController::OnInsideEvent(const InsideEventStateChanged&) {
    SetMenuForEvent(GameEventsNode::IsInsideEvent());
    _restsUntil = Clock::Real() + Breath;  // the button that was tapped leads back now
    if (GameEventsNode::IsInsideEvent()) StopTutorial();
    // Both steps are queued on the way into an event and on the way out, whereas the lesson is
    // stopped only on the way in.
    _steps.insert({AfterLoadStep::News, AfterLoadStep::NewHotel});
}

void MenuUIController::OnWindowHide(const WindowHideEvent& event) {
    // Nobody is sent back to the upgrades, or led there straight from another window.
    const bool hasSeenUpgrades = event.windowState->Type() == WindowsEnum::UpgradesWindows;
    // Recorded before the early return below, so that it counts even while other windows remain
    // open. The flag only accumulates here; AfterSceneShown clears it with the next ChapterGift.
    _isAdviceUnwelcome |= hasSeenUpgrades || (!IsTeaching() && _steps.contains(AfterLoadStep::Recommendation));
    if (UIManager::IsAnyWindowOpened()) return;
    _restsUntil = Clock::Real() + Rest;
    AskForNews();
}

// A waiting step counts even if it will turn out to have nothing to say, as that is known only
// once DecideAfterLoad is asked about it.
bool MenuUIController::HasMoreToShow() const { return !_steps.empty() || IsTeaching() || IsGivingGift(); }

// Taking turns

bool MenuUIController::IsGivingGift() const {
    // A bar that isn't set counts as idle.
    const auto isBusy = [](const ChapterRewardsUI* bar) { return bar && bar->IsBusy(); };
    return isBusy(giftsBarUI) || isBusy(eventRewardBarUI);
}

// LetNextSpeak restarts its pause whenever this is false, so any condition added here also delays
// the queue until it has passed.
bool MenuUIController::IsQuiet() const {
    if (!IsInteractable() || _isBlocked || LevelRun::IsLevelStarted() || LevelRun::IsPlaying() || TutorialWindow::IsActive()) return false;
    if (UIManager::IsAnyWindowOpened() || MoneyFlights::IsMoving() || IsTeaching() || IsGivingGift() || ScenesManager::IsTravelling()) return false;
    return !Scenes::FindFirst<WindowStateController>();  // one may still fade out
}

// Takes steps in the order of the AfterLoadStep values and ends after the first one that leads to
// an action. While the menu isn't quiet, _quietSince follows the clock, so the pause is measured
// from the last busy moment. If that was at 10.0, a Delivery step may go from 11.0 and any other
// from 10.5.
void MenuUIController::LetNextSpeak() {
    if (_steps.empty()) return;
    if (!IsQuiet()) _quietSince = Clock::Real();
    // The wait is worked out anew for each step, as the first one in the set changes. With quiet
    // since 10.0 and the clock at 10.6, a step without an action is passed over at once, but a
    // Delivery that follows it stays queued until 11.0.
    while (!_steps.empty() && Clock::Real() >= _quietSince + (*_steps.begin() == AfterLoadStep::Delivery ? DeliveryTime : Breath)) {
        // The step leaves the set before its successor goes in, and each step is judged by a fresh
        // Situation().
        const AfterLoadDecision decision = DecideAfterLoad(_steps.extract(_steps.begin()).value(), Situation());
        if (decision.next != AfterLoadStep::End) _steps.insert(decision.next);
        // One action per call, because it may open a window or start a lesson that the next step
        // has to wait for. The successor is already queued by now, so the chain goes on even if
        // the action shows nothing.
        if (decision.action != AfterLoadAction::Nothing) return Do(decision.action);
    }
}

// Whoever hurried on to the next level would never hear what comes before it.
bool MenuUIController::IsHeldForLesson() const {
    // The bounds differ only if some step from ChapterGift to Tutorial, both included, is waiting.
    // If just later steps wait, both point to the same element. This relies on the order of the
    // enum's values, so a step inserted between these two is covered as well.
    const bool isComing = !_steps.empty() && _steps.lower_bound(AfterLoadStep::ChapterGift) != _steps.upper_bound(AfterLoadStep::Tutorial);
    // The hold ends as soon as the lesson runs, since IsTeaching() takes over from there.
    return isComing && !IsTeaching() && !LevelRun::IsLevelStarted() && (IsLessonAhead() || IsNewHotelOpen());
}

// Collects all that DecideAfterLoad may ask about, so the choice itself needs no access to the
// profile or the services. The fields are named initializers and must stay in the order in which
// the struct declares them.
AfterLoadSituation MenuUIController::Situation() const {
    const GlobalConfig& config = GlobalConfigManager::Main();
    return {
        .isMainSession = !GameSessionMediator::IsInEvent(),
        .isUpdateRewardReady = IsUpdateRewardReady(),
        .isNewHotelOpen = IsNewHotelOpen(),
        .isEverythingPlayed = ProgressNode::IsLevelsEndedInCurrentLocation() && LevelConfigManager::Instance()->IsContentEnded(),
        .isRecommendationDue = config.IsRecomendationsEnabled && ProgressNode::IsLastSessionWon && !_isAdviceUnwelcome,
        .isDailyRewardReady = DailyLoginConfigManager::ReadyToReceive(),
        .hasHadDailyReward = _hasHadDailyReward,
        .hasRated = AnalyticsNode::PlayerRatedGamePref(),
        .ratingRequests = AnalyticsNode::PlayerRateShowCounterPref(),
        .isWheelOffered = IsWheelOffered(),
        .isRateLevelWithoutWheel = config.WithoutFortuneRateLevel.IsCurrentLevel(),
        .isRateLevelWithWheel = config.WithFortuneRateLevel.IsCurrentLevel(),
        .isSaveInvitationDue = IsSaveInvitationDue(),
        .isDeliveryReady = UpgradesNode::HaveAnyReadyDelivery(ProgressNode::CurrentSelectedLocation()),
        .isStoreReady = PurchasesManager::IsInitialized(),
        .hasInternet = Application::HasInternet(),
        .hasOneTimeOffer = SpecialOffersMediator::HasOneTimeOfferToShow(),
        .hasTimedOffer = SpecialOffersMediator::HasNewTimerOfferToShow() && SpecialOffersMediator::IsHasActiveOffer(),
        .isEventOver = GameEventsNode::CanShowEventCompleteWindow(),
    };
}

// There is no default branch, so a compiler that warns about incomplete switches can point out a
// newly added action.
void MenuUIController::Do(AfterLoadAction action) {
    switch (action) {
        case AfterLoadAction::Nothing: break;
        case AfterLoadAction::GiveUpdateReward: UIManager::Show<UpdateRewardWindow>(); break;
        case AfterLoadAction::OpenHotel: AnnounceHotel(); break;
        case AfterLoadAction::PromoteOthers: ShowWhatComesNext(); break;
        case AfterLoadAction::StartTutorial: StartTutorial(); break;
        case AfterLoadAction::RecommendUpgrade: RecommendUpgrade(); break;
        case AfterLoadAction::GiveDailyReward:
            // Set before the window is requested, so the next Situation() reports it whether or
            // not a window appeared.
            _hasHadDailyReward = true;
            UIManager::Show<DailyLoginWindow>();
            break;
        case AfterLoadAction::AskForRating: UIManager::Show<RateUsWindow>(); break;
        case AfterLoadAction::InviteToSave: UIManager::Show<SynchronizationWindow>(); break;
        case AfterLoadAction::DeliverUpgrades: UIManager::Show<UpgradeDeliveryWindow>(); break;
        case AfterLoadAction::ShowOneTimeOffer: ShowOneTimeOffer(); break;
        case AfterLoadAction::ShowTimedOffer:
            ShowTimedOffer(SpecialOffersMediator::GetNewTimeOfferToShow()->Id, SpecialOfferWindow::OfferShowPlacment::AfterLevel);
            break;
        case AfterLoadAction::LeaveEvent: GameEventsNode::ReturnToMainLocation(); break;
        case AfterLoadAction::ShowEventResult: UIManager::Show<GameEventWindow>(); break;
    }
}

// The callback captures its arguments by reference, so they have to outlive it. The pending offer
// is forgotten only after its id has been handed to the window.
void MenuUIController::ShowTimedOffer(const std::string& id, SpecialOfferWindow::OfferShowPlacment placement) {
    UIManager::Show<SpecialOfferWindow>([&](SpecialOfferWindow& window) {
        window.SetOffer(id, placement);
        window.Show();
        SpecialOffersMediator::SetNewTimeOfferToShow(nullptr);
    });
}

// Lessons and stories between two levels

bool MenuUIController::IsTeaching() const { return _currentBetweenTutorTree && _currentBetweenTutorTree->IsRunning(); }

// The behavior's name doubles as the key of the tutorial event: once that is completed, the level
// has no lesson ahead. No level, or a level without a name here, means none either.
bool MenuUIController::IsLessonAhead() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    return level && !level->BetweenLevelTutorBehavior.empty() && !ProgressNode::IsTutorialEventCompleted(level->BetweenLevelTutorBehavior);
}

// The one that the level names, or one that starts by itself.
void MenuUIController::StartTutorial() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    if (!level || level->BetweenLevelTutorBehavior.empty()) {
        using enum DynamicTutorActivation::ActivationPlace;
        // While a tutorial is still needed, the checks below stop before TryStartDynamicTutor, so
        // no second one is started over it.
        const bool isBusy = tutorBetweenLvl && IsTutorNeeded(_currentBetweenTutorTree);
        if (isBusy || !dynamicTutorsActivation || !dynamicTutorsActivation->TryStartDynamicTutor(MainScreen)) tutorBetweenLvl = false;
        return;
    }
    SceneObject* tutor = FindTutor(*level);
    if (!tutor) {
        // For example "LevelBehaviours/Beach/Hard/Intro", with the difficulty by its enum name. If
        // there is no such template, the error is logged and the current tree stays as it was.
        const std::string path = "LevelBehaviours/" + level->LevelScene + "/" + EnumName(ProgressNode::CurrentDifficultyOnLocation()) + "/" +
                                 level->BetweenLevelTutorBehavior;
        if (!Templates::Exists(path)) return Log::Error(this, "There is no tutorial " + path);
        tutor = &Instantiate(path, &Object());
        tutor->SetName(TutorName(*level));
    }
    _currentBetweenTutorTree = tutor->GetComponent<BehaviorTree>();
    tutor->SetActive(true);
    // A tutor that was found rather than created may have run before, so its tree begins again
    // from the start.
    if (_currentBetweenTutorTree) _currentBetweenTutorTree->Restart();
    tutorBetweenLvl = IsTutorNeeded(_currentBetweenTutorTree);
}

// The name with the level's scene comes first, so a tutorial made for this scene wins over a child
// that bears only the behavior's name.
SceneObject* MenuUIController::FindTutor(const LevelSettings& level) const {
    SceneObject* own = Object().Child(TutorName(level));
    return own ? own : Object().Child(level.BetweenLevelTutorBehavior);
}

// Finds the level by the profile's progress, not by the session as StartTutorial does. It only
// switches the object off, so a later StartTutorial can find it and use it again.
void MenuUIController::StopTutorial() {
    const LevelSettings* level = LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats());
    if (SceneObject* tutor = level && !level->BetweenLevelTutorBehavior.empty() ? FindTutor(*level) : nullptr) tutor->SetActive(false);
}
