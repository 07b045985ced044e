/*
 * Runs the main menu: it sets up the widgets, picks those for an event or for the hotels, opens
 * windows from the buttons and decides when taps get through. Start initialises the widgets before
 * it announces that the scene is loaded, and Update then renews the blocker every frame. Many
 * references may be empty, so widgets are checked before use. When the profile is replaced, the
 * widgets are initialised again without new subscriptions for those that take the flag.
 */
#include "meta/menu/menu_ui_controller.h"

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/type.h"
#include "engine/draw/screen.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/layout/screen_shape.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/location_config.h"
#include "meta/decoration/decoration_ui_controller.h"
#include "meta/events/events_button_ui.h"
#include "meta/menu/chapter_rewards_ui.h"
#include "meta/menu/currency_counters.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/menu/lives_ui_controller.h"
#include "meta/menu/locations_map_window.h"
#include "meta/rewards/cascade_reward_window.h"
#include "meta/rewards/fortune_wheel_window.h"
#include "meta/rewards/free_gems_window.h"
#include "meta/special_offer_window.h"
#include "meta/store/money_box_window.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/chapter_rewards_node.h"
#include "profile/game_events_node.h"
#include "services/helpshift_controller.h"
#include "ui/exit_confirm_window.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/money_flights.h"
#include "ui/settings_window.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(MenuUIController);

namespace {

Ref<MenuUIController> instance;

}  // namespace

MenuUIController* MenuUIController::Instance() { return instance; }

void MenuUIController::Wake() {
    // The first menu to wake is the shared one, also for GameUIController; a later one leaves both
    // as they are.
    if (!instance) GameUIController::Menu = instance = this;
}

void MenuUIController::Enabled() {
    SubscribeWhileEnabled<&MenuUIController::AfterSceneShown>(this);
    SubscribeWhileEnabled<&MenuUIController::OnWindowHide>(this);
    SubscribeWhileEnabled<&MenuUIController::OnInsideEvent>(this);
    // AskForNews serves three events and so has to be told which; the handlers above show it by
    // their parameter.
    SubscribeWhileEnabled<LocationChangeEvent, &MenuUIController::AskForNews>(this);
    SubscribeWhileEnabled<UpgradeDeliveryCompletedEvent, &MenuUIController::AskForNews>(this);
    SubscribeWhileEnabled<GameEventStateChangedEvent, &MenuUIController::AskForNews>(this);
}

void MenuUIController::Start() {
    LogWidgets();
    BlockInterface(false);
    InitWidgets(true);
    MoneyFlights::ShowAtOnce();
    for (CurrencyUIController* counter : Counters())
        if (counter) counter->Init();
    // Both sets have been initialised by now, and this only chooses which of them is seen.
    SetMenuForEvent(GameEventsNode::IsInsideEvent());
    // Fired after the widgets are filled, so that listeners find the menu ready.
    EventsController::Fire(AfterSceneLoadedEvent{});
    // Moves the group in from the screen's left edge by adding to its place: 20 with an inset of
    // 44 becomes 64. A second run would move it again.
    if (_leftButtonsGroup) _leftButtonsGroup->SetAnchoredPosition(_leftButtonsGroup->AnchoredPosition() + Vec2{Screen::SafeArea().x, 0});
    EventsController::Subscribe<&MenuUIController::OnEscapeClicked>(this);
    EventsController::Subscribe<ProfileReplaced, &MenuUIController::ReInitUIControllers>(this);
    HelpshiftController::OnMessageCountChanged().Add(Bind<&MenuUIController::UpdateAttentionIndicator>(this));
    // The signal only tells of changes, so messages already unread are looked up once here.
    UpdateAttentionIndicator();
}

// A hotel's menu may lack some.
void MenuUIController::LogWidgets() {
    // Goes through the described fields and logs those that are references. "True" means the
    // reference is empty.
    for (const Field& field : TypeOf<MenuUIController>().fields)
        if (const ValueType& type = field.type(); type.kind == ValueType::Kind::Reference)
            LogInfo(field.name + " == null ? " + (type.Object(field.Address(this)) ? "False" : "True"));
}

void MenuUIController::Update() {
    ScaleAll(_ipadScaleCollection, ButtonScale());
    LetNextSpeak();
    // Done every frame because the pause runs out by the clock, with no event to tell of it.
    ShowBlocker();
}

// Entries may be null; callers have to check them.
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

// Each widget here belongs to one side only. Gems and silver aren't touched, so they stay as they
// are in both.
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
    _isBlocked = blocked;
    // Applied at once, so that no tap slips through before the next Update.
    ShowBlocker();
}

// A finger that taps twice closes a window, and would press what lay behind it.
void MenuUIController::ShowBlocker() {
    // Any one of three reasons is enough: a request, a pause until _restsUntil in real seconds, or
    // a lesson. All are weighed anew each time, so the end of one doesn't lift the others.
    if (InterfaceBlocker) InterfaceBlocker->SetActive(_isBlocked || Clock::Real() < _restsUntil || IsHeldForLesson());
}

// Where the menu has no blocker, IsInteractable alone decides.
bool MenuUIController::IsReadyForTaps() const { return IsInteractable() && !(InterfaceBlocker && InterfaceBlocker->IsActive()); }

void MenuUIController::UpdateAttentionIndicator() {
    // Also called by the message signal, so the indicator goes out again once the count is back at
    // zero.
    if (_supportAttentionIndicator) _supportAttentionIndicator->SetActive(HelpshiftController::GetUnreadMessagesCount() > 0);
}

void MenuUIController::OnSettingsClicked() { UIManager::Show<SettingsWindow>(); }
void MenuUIController::OnUpgradesButtonClicked() { UIManager::Show<UpgradesWindow>(); }
void MenuUIController::OnFreeGemsButtonClicked() { UIManager::Show<FreeGemsWindow>(); }
void MenuUIController::OnFortuneWheelButtonClicked() { UIManager::Show<FortuneWheelWindow>(); }
void MenuUIController::OnCascadeRewardButtonClicked() { UIManager::Show<CascadeRewardWindow>(); }
void MenuUIController::OnMoneyBoxButtonClicked() { UIManager::Show<MoneyBoxWindow>(); }
void MenuUIController::OnMapButtonClicked() { UIManager::Show<LocationsMapWindow>(); }
// Unlike the windows around it, this needs a DecorationUIController to be in the scene already.
void MenuUIController::OnDecorationButtonClicked() { DecorationUIController::Instance()->LevelAnimFromMenuToDecoration(); }
void MenuUIController::OnOffersButtonClicked(const std::string& offerId) { ShowTimedOffer(offerId, SpecialOfferWindow::OfferShowPlacment::InMainMenu); }

void MenuUIController::OnEscapeClicked(const EscapeButtonClicked&) {
    // Escape asks about leaving only from the bare menu: not while taps are blocked, a level has
    // started, a tutorial is active, a chapter reward is due or a window is open.
    if (!IsReadyForTaps() || LevelRun::IsLevelStarted() || TutorialWindow::IsActive() || ChapterRewardsNode::IsRewardTime() ||
        UIManager::IsAnyWindowOpened())
        return;
    UIManager::Show<ExitConfirmWindow>();
}
