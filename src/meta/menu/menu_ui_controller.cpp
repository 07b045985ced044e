#include "meta/menu/menu_ui_controller.h"

#include "engine/base/application.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/screen.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "events/records/window_events.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "framework/core/log.h"
#include "framework/layout/screen_shape.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/decoration/decoration_ui_controller.h"
#include "meta/events/events_button_ui.h"
#include "meta/events/game_event_window.h"
#include "meta/menu/after_load_chain.h"
#include "meta/menu/chapter_rewards_ui.h"
#include "meta/menu/currency_counters.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/menu/lives_ui_controller.h"
#include "meta/menu/locations_map_window.h"
#include "meta/purchases_manager.h"
#include "meta/rewards/cascade_reward_window.h"
#include "meta/rewards/daily_login_window.h"
#include "meta/rewards/fortune_wheel_window.h"
#include "meta/rewards/free_gems_window.h"
#include "meta/special_offer_window.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/money_box_window.h"
#include "meta/upgrades/upgrade_delivery_window.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/analytics_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/upgrades_node.h"
#include "services/helpshift_controller.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/cross_promo_window.h"
#include "ui/exit_confirm_window.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/location_open_window.h"
#include "ui/money_flights.h"
#include "ui/rate_us_window.h"
#include "ui/settings_window.h"
#include "ui/tutorial/tutor_event_check.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(MenuUIController);

namespace {

Ref<MenuUIController> instance;

// Nothing of a level is going on, from the way into it to the way back.
bool IsBetweenLevels() { return !LevelRun::IsLevelStarted() && !LevelRun::IsPlaying() && !TutorialWindow::IsActive(); }

bool IsDeliveryReady() { return UpgradesNode::HaveAnyReadyDelivery(ProgressNode::CurrentSelectedLocation()); }

// Remembered once the player has been told that the next hotel is open.
std::string HotelOpenMark() { return EnumName(ProgressNode::CurrentSelectedLocation()) + "Open"; }

bool IsNewHotelOpen() {
    const std::size_t next = static_cast<std::size_t>(ProgressNode::CurrentSelectedLocation()) + 1;
    return ProgressNode::IsStartingLevelsEndedInLocation() && !ProgressNode::IsTutorialEventCompleted(HotelOpenMark()) &&
           next < LevelConfigManager::Instance()->GetLocations().size();
}

bool IsWheelOffered() {
    const BankWheelBehavior* test = BehaviorsManager::GetBehavior<BankWheelBehavior>();
    return test && test->IsFortuneWheelEnabled();
}

std::string TutorName(const LevelSettings& level) { return level.LevelScene + "_" + level.BetweenLevelTutorBehavior; }

// A tutorial that doesn't say when it is over is needed until another one takes its place.
bool IsTutorNeeded(BehaviorTree* tutor) {
    const std::vector<TutorEventCheck*> checks = tutor ? tutor->FindTasks<TutorEventCheck>() : std::vector<TutorEventCheck*>();
    return checks.empty() || checks.front()->IsTutorActive();
}

}  // namespace

MenuUIController* MenuUIController::Instance() { return instance; }

void MenuUIController::Wake() {
    if (!instance) GameUIController::Menu = instance = this;
}

void MenuUIController::Enabled() {
    EventsController::Subscribe<&MenuUIController::AfterSceneShown>(this);
    EventsController::Subscribe<&MenuUIController::OnLocationChanged>(this);
    EventsController::Subscribe<&MenuUIController::OnTutorialCompleted>(this);
    EventsController::Subscribe<&MenuUIController::OnUpgradeDeliveryComplete>(this);
    EventsController::Subscribe<&MenuUIController::OnWindowHide>(this);
    EventsController::Subscribe<&MenuUIController::OnInsideEvent>(this);
    EventsController::Subscribe<&MenuUIController::OnEventState>(this);
    EventsController::Subscribe<&MenuUIController::OnDecorationMode>(this);
}

void MenuUIController::Disabled() {
    EventsController::Unsubscribe<&MenuUIController::AfterSceneShown>(this);
    EventsController::Unsubscribe<&MenuUIController::OnLocationChanged>(this);
    EventsController::Unsubscribe<&MenuUIController::OnTutorialCompleted>(this);
    EventsController::Unsubscribe<&MenuUIController::OnUpgradeDeliveryComplete>(this);
    EventsController::Unsubscribe<&MenuUIController::OnWindowHide>(this);
    EventsController::Unsubscribe<&MenuUIController::OnInsideEvent>(this);
    EventsController::Unsubscribe<&MenuUIController::OnEventState>(this);
    EventsController::Unsubscribe<&MenuUIController::OnDecorationMode>(this);
}

void MenuUIController::Start() {
    BlockInterface(false);
    InitWidgets(true);
    MoneyFlights::ShowAtOnce();
    for (CurrencyUIController* counter : Counters())
        if (counter) counter->Init();
    SetMenuForEvent(GameEventsNode::IsInsideEvent());
    EventsController::Fire(AfterSceneLoadedEvent{});
    if (_leftButtonsGroup) _leftButtonsGroup->SetAnchoredPosition(_leftButtonsGroup->AnchoredPosition() + Vec2{Screen::SafeArea().x, 0});
    EventsController::Subscribe<&MenuUIController::OnEscapeClicked>(this);
    EventsController::Subscribe<ProfileReplaced, &MenuUIController::ReInitUIControllers>(this);
    HelpshiftController::OnMessageCountChanged().Add(Bind<&MenuUIController::UpdateAttentionIndicator>(this));
    UpdateAttentionIndicator();
}

void MenuUIController::Update() { ScaleAll(_ipadScaleCollection, ButtonScale()); }

std::array<CurrencyUIController*, 4> MenuUIController::Counters() const {
    return {goldUIController, gemsUIController, silverUIController, eventGoldUIController};
}

void MenuUIController::InitWidgets(bool withEventsSub) {
    if (livesUIController) livesUIController->Init(withEventsSub);
    if (eventLivesUIController) eventLivesUIController->Init(withEventsSub);
    if (levelStartButton) levelStartButton->Init(withEventsSub);
    if (giftsBarUI) giftsBarUI->Init(withEventsSub);
    if (eventRewardBarUI) eventRewardBarUI->Init(true);
}

void MenuUIController::ReInitUIControllers() {
    InitWidgets(false);
    MoneyFlights::ShowAtOnce();
}

// The tutorial of the hotel's own next level waits until the player is back.
void MenuUIController::OnInsideEvent(const InsideEventStateChanged&) {
    SetMenuForEvent(GameEventsNode::IsInsideEvent());
    FindAndSetBetweenLevelTutorActive(!GameEventsNode::IsInsideEvent());
}

// It may end while the player is at home and does nothing.
void MenuUIController::OnEventState(const GameEventStateChangedEvent&) {
    const bool isFree = IsBetweenLevels() && IsReadyForTaps() && !UIManager::IsAnyWindowOpened();
    if (isFree && !GameSessionMediator::IsInEvent() && GameEventsNode::CanShowEventCompleteWindow()) UIManager::Show<GameEventWindow>();
}

void MenuUIController::SetMenuForEvent(bool isEvent) {
    const auto show = [](const Component* widget, bool isShown) {
        if (widget) widget->Object().SetActive(isShown);
    };
    show(eventLivesUIController, isEvent);
    show(eventGoldUIController, isEvent);
    show(eventRewardBarUI, isEvent);
    show(eventTimerEndUI, isEvent);
    show(livesUIController, !isEvent);
    show(goldUIController, !isEvent);
    show(giftsBarUI, !isEvent);
}

void MenuUIController::BlockInterface(bool blocked) {
    if (InterfaceBlocker) InterfaceBlocker->SetActive(blocked);
}

bool MenuUIController::IsReadyForTaps() const { return IsInteractable() && !(InterfaceBlocker && InterfaceBlocker->IsActive()); }

bool MenuUIController::HasMoreToShow() const {
    const auto isBusy = [](const ChapterRewardsUI* bar) { return bar && bar->IsBusy(); };
    const bool isTeaching = _currentBetweenTutorTree && _currentBetweenTutorTree->IsRunning();
    return isTeaching || isBusy(giftsBarUI) || isBusy(eventRewardBarUI) || _recommendation.IsRunning() || _deliveryCheck.IsRunning();
}

void MenuUIController::AskForRating() {
    if (IsTimeToAskForRating(Situation())) _wasJustAskedForRating = UIManager::Show<RateUsWindow>();
}

void MenuUIController::UpdateAttentionIndicator() {
    if (_supportAttentionIndicator) _supportAttentionIndicator->SetActive(HelpshiftController::GetUnreadMessagesCount() > 0);
}

void MenuUIController::OnSettingsClicked() { UIManager::Show<SettingsWindow>(); }
void MenuUIController::OnUpgradesButtonClicked() { UIManager::Show<UpgradesWindow>(); }
void MenuUIController::OnFreeGemsButtonClicked() { UIManager::Show<FreeGemsWindow>(); }
void MenuUIController::OnFortuneWheelButtonClicked() { UIManager::Show<FortuneWheelWindow>(); }
void MenuUIController::OnCascadeRewardButtonClicked() { UIManager::Show<CascadeRewardWindow>(); }
void MenuUIController::OnMoneyBoxButtonClicked() { UIManager::Show<MoneyBoxWindow>(); }
void MenuUIController::OnMapButtonClicked() { UIManager::Show<LocationsMapWindow>(); }
void MenuUIController::OnDecorationButtonClicked() { DecorationUIController::Instance()->LevelAnimFromMenuToDecoration(); }

void MenuUIController::OnEscapeClicked(const EscapeButtonClicked&) {
    if (!IsInteractable() || !IsBetweenLevels() || ChapterRewardsNode::IsRewardTime() || UIManager::IsAnyWindowOpened()) return;
    UIManager::Show<ExitConfirmWindow>();
}

// The steps after loading.

AfterLoadSituation MenuUIController::Situation() const {
    const GlobalConfig& config = GlobalConfigManager::Main();
    return {
        .isMainSession = !GameSessionMediator::IsInEvent(),
        .isAnyWindowActive = UIManager::HowManyActiveWindows() > 0,
        .isMenuEnabled = IsInteractable(),
        .isMenuIdle = IsBetweenLevels(),
        .isGiftBarShown = (giftsBarUI && giftsBarUI->IsActiveAndEnabled()) || (eventRewardBarUI && eventRewardBarUI->IsActiveAndEnabled()),
        .isNewHotelOpen = IsNewHotelOpen(),
        .isEverythingPlayed = ProgressNode::IsLevelsEndedInCurrentLocation() && LevelConfigManager::Instance()->IsContentEnded(),
        .isRecommendationDue = config.IsRecomendationsEnabled && ProgressNode::IsLastSessionWon,
        .isDailyRewardReady = DailyLoginConfigManager::ReadyToReceive(),
        .hasRated = AnalyticsNode::PlayerRatedGamePref() || _wasJustAskedForRating,
        .ratingRequests = AnalyticsNode::PlayerRateShowCounterPref(),
        .isWheelOffered = IsWheelOffered(),
        .isRateLevelWithoutWheel = config.WithoutFortuneRateLevel.IsCurrentLevel(),
        .isRateLevelWithWheel = config.WithFortuneRateLevel.IsCurrentLevel(),
        .isDeliveryReady = IsDeliveryReady(),
        .isStoreReady = PurchasesManager::IsInitialized(),
        .hasInternet = Application::HasInternet(),
        .hasOneTimeOffer = SpecialOffersMediator::HasOneTimeOfferToShow(),
        .hasTimedOffer = SpecialOffersMediator::HasNewTimerOfferToShow() && PurchasesNode::IsHasActiveOffer(),
        .isEventOver = GameEventsNode::CanShowEventCompleteWindow(),
    };
}

void MenuUIController::AfterSceneShown(const AfterSceneLoadedEvent& event) {
    const AfterLoadDecision decision = DecideAfterLoad(event, Situation());
    if (event.AfterLoadedOrder == 5) _wasJustAskedForRating = false;
    if (!Do(decision.action, event.AfterTutor)) EventsController::Fire(decision.next);
}

// Does what a step decided. False if nothing came of it.
bool MenuUIController::Do(AfterLoadAction action, bool afterTutor) {
    switch (action) {
        case AfterLoadAction::Nothing: return true;
        case AfterLoadAction::GoOn: return false;
        case AfterLoadAction::OpenHotel: return AnnounceHotel();
        case AfterLoadAction::PromoteOthers: return UIManager::Show<CrossPromoWindow>();
        case AfterLoadAction::StartTutorial: return StartTutorial();
        case AfterLoadAction::RecommendUpgrade:
            if (!_recommendation.IsRunning()) _recommendation = StartRoutine(RecommendUpgrade());
            return true;
        case AfterLoadAction::GiveDailyReward: return UIManager::Show<DailyLoginWindow>();
        case AfterLoadAction::AskForRating: return UIManager::Show<RateUsWindow>();
        case AfterLoadAction::DeliverUpgrades: DelayedUpgradeDeliveryCheck(afterTutor); return true;
        case AfterLoadAction::ShowOneTimeOffer: return ShowOneTimeOffer();
        case AfterLoadAction::ShowTimedOffer:
            return ShowTimedOffer(SpecialOffersMediator::GetNewTimeOfferToShow()->Id, SpecialOfferWindow::OfferShowPlacment::AfterLevel);
        case AfterLoadAction::LeaveEvent: GameEventsNode::ReturnToMainLocation(); return true;
        case AfterLoadAction::ShowEventResult: return UIManager::Show<GameEventWindow>();
    }
    return false;
}

// Marking it as told restarts the steps after it, as any finished tutorial does.
bool MenuUIController::AnnounceHotel() {
    if (!UIManager::Show<LocationOpenWindow>()) return false;
    ProgressNode::CompleteTutorialEvent(HotelOpenMark());
    return true;
}

// Between two levels: the tutorial that the level names, or one that starts by itself.
bool MenuUIController::StartTutorial() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    if (!level || level->BetweenLevelTutorBehavior.empty()) {
        using enum DynamicTutorActivation::ActivationPlace;
        const bool isBusy = UIManager::IsAnyWindowOpened() || (tutorBetweenLvl && IsTutorNeeded(_currentBetweenTutorTree));
        if (!isBusy && dynamicTutorsActivation && dynamicTutorsActivation->TryStartDynamicTutor(MainScreen)) return true;
        tutorBetweenLvl = false;
        return false;
    }
    SceneObject* tutor = FindTutor(*level);
    if (!tutor) {
        const std::string path = "LevelBehaviours/" + level->LevelScene + "/" + EnumName(ProgressNode::CurrentDifficultyOnLocation()) + "/" +
                                 level->BetweenLevelTutorBehavior;
        if (!Templates::Exists(path)) {
            Log::Error(this, "There is no tutorial " + path);
            return false;
        }
        tutor = &Instantiate(path, &Object());
        tutor->SetName(TutorName(*level));
    }
    RestartTutor(*tutor, true);
    tutorBetweenLvl = IsTutorNeeded(_currentBetweenTutorTree);
    return tutorBetweenLvl;
}

void MenuUIController::RestartTutor(SceneObject& tutor, bool isActive) {
    _currentBetweenTutorTree = tutor.GetComponent<BehaviorTree>();
    tutor.SetActive(isActive);
    if (_currentBetweenTutorTree) _currentBetweenTutorTree->Restart();
}

SceneObject* MenuUIController::FindTutor(const LevelSettings& level) const {
    SceneObject* own = Object().Child(TutorName(level));
    return own ? own : Object().Child(level.BetweenLevelTutorBehavior);
}

void MenuUIController::FindAndSetBetweenLevelTutorActive(bool isActive) {
    const LevelSettings* level = LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats());
    if (!level || level->BetweenLevelTutorBehavior.empty()) return;
    if (SceneObject* tutor = FindTutor(*level)) RestartTutor(*tutor, isActive);
}

// Whoever is about to play isn't held up.
void MenuUIController::OnTutorialCompleted(const TutorCompleteEvent&) {
    if (IsInteractable() && !UIManager::IsWindowsOpened(WindowsEnum::PlayWindow))
        EventsController::Fire(AfterSceneLoadedEvent{.AfterLoadedOrder = 3, .AfterTutor = true});
}

Routine MenuUIController::RecommendUpgrade() {
    co_await Seconds(0.5);
    co_await Until([] { return !MoneyFlights::IsMoving(); });
    if (!IsBetweenLevels()) co_return;  // the player was faster
    if (!ShowRecommendedUpgrade()) EventsController::Fire(AfterSceneLoadedEvent{.AfterLoadedOrder = 4});
}

bool MenuUIController::ShowRecommendedUpgrade() {
    const Recommendation* advice = UpgradesNode::CheckForRecommendation();
    if (!advice || UIManager::HowManyActiveWindows() > 0) return false;
    const HotelUpgradeBase* upgrade = FindUpgrade(advice->upgradeType, advice->upgradeNumber);
    const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), advice->upgradeType, advice->upgradeNumber);
    if (!upgrade || !state || !UpgradesNode::CanBuyUpgrade(*upgrade, *state, GameEventsNode::IsInsideEvent())) return false;
    return UIManager::Show<UpgradesWindow>([advice](UpgradesWindow& window) {
        window.WasOpenByRecomend = true;
        window.ForceScrollUpgrade = advice->upgradeType;
        window.ForceScrollUpgradeNumber = advice->upgradeNumber;
        window.Show();
    });
}

// Offers.

bool MenuUIController::ShowTimedOffer(const std::string& id, SpecialOfferWindow::OfferShowPlacment placement) {
    return UIManager::Show<SpecialOfferWindow>([&](SpecialOfferWindow& window) {
        window.SetOffer(id);
        window.placement = placement;
        window.Show();
        SpecialOffersMediator::SetNewTimeOfferToShow(nullptr);
    });
}

bool MenuUIController::ShowOneTimeOffer() {
    return UIManager::Show<SpecialOfferWindowOneTime>([](SpecialOfferWindowOneTime& window) {
        window.SetOffer(SpecialOffersMediator::GetOneTimeOfferToShow()->Id);
        window.placement = SpecialOfferWindow::OfferShowPlacment::AfterLevel;
        window.Show();
        SpecialOffersMediator::SetOneTimeOfferToShow(nullptr);
    });
}

void MenuUIController::OnOffersButtonClicked(const std::string& offerId) { ShowTimedOffer(offerId, SpecialOfferWindow::OfferShowPlacment::InMainMenu); }

// Deliveries.

bool MenuUIController::CheckForUpgradeDelivery() {
    if (GameSessionMediator::IsInEvent()) return false;
    if (!IsBetweenLevels() || !IsReadyForTaps() || UIManager::HowManyActiveWindows() > 0) return false;
    if (IsDeliveryReady()) UIManager::Show<UpgradeDeliveryWindow>();
    return true;
}

void MenuUIController::DelayedUpgradeDeliveryCheck(bool afterTutor) {
    if (!_deliveryCheck.IsRunning()) _deliveryCheck = StartRoutine(CheckDelivery(afterTutor));
}

Routine MenuUIController::CheckDelivery(bool afterTutor) {
    co_await RealSeconds(1);
    while (!CheckForUpgradeDelivery() && afterTutor) co_await Seconds(1);
}

void MenuUIController::OnLocationChanged(const LocationChangeEvent&) {
    if (GameSessionMediator::IsInEvent() || !IsDeliveryReady()) return;
    UIManager::Show<UpgradeDeliveryWindow>();
}

void MenuUIController::OnUpgradeDeliveryComplete(const UpgradeDeliveryCompletedEvent&) { CheckForUpgradeDelivery(); }

// What arrived while the player decorated has waited.
void MenuUIController::OnDecorationMode(const DecorationModeStateChanged& event) {
    if (!event.IsEnabled) DelayedUpgradeDeliveryCheck(false);
}

// Whatever waits for the player is shown again until it has been dealt with.
void MenuUIController::OnWindowHide(const WindowHideEvent& event) {
    if (!IsBetweenLevels() || UIManager::HowManyActiveWindows() > 0) return;
    const bool isEventOver = GameEventsNode::CanShowEventCompleteWindow();
    if (GameSessionMediator::IsInEvent()) {
        if (isEventOver) GameEventsNode::ReturnToMainLocation();
        return;
    }
    if (tutorBetweenLvl && IsTutorNeeded(_currentBetweenTutorTree)) return;
    const bool isChest = event.windowState->Type() == WindowsEnum::BoxUnlockWindow;  // after which more may follow, such as a new hotel
    if (isChest) DelayedUpgradeDeliveryCheck(true);
    else if (IsDeliveryReady() && IsReadyForTaps()) UIManager::Show<UpgradeDeliveryWindow>();
    if (isEventOver) UIManager::Show<GameEventWindow>();
}
