/*
 * Runs the menu tile that leads to a live event and back, and the timer label for players inside
 * one. Both read the event's state afresh from GameEventsNode and keep no copy of it. For the
 * tile, events about the game's state lead to Refresh, which decides in turn whether it shows and
 * can be tapped, how it looks and what it says. A tap then goes back, straight to the event, or to
 * the window that presents it.
 */
#include "meta/events/events_button_ui.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/config/game_events_config.h"
#include "framework/time/time_helper.h"
#include "framework/time/timer_task.h"
#include "framework/windows/ui_manager.h"
#include "meta/events/game_event_window.h"
#include "meta/menu/menu_button.h"
#include "profile/game_events_node.h"
#include "profile/node_timers.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/countdown_text.h"

REGISTER(EventsButtonUI);
REGISTER(EventTimerUI);

namespace {

constexpr Color Waiting{0.5f, 0.5f, 0.5f, 1};

// A missing event is in no state, so whoever gets true here may use the pointer without a check of
// its own.
bool IsIn(const GameEventSaveToken* event, EventState state) { return event && event->eventState == state; }

bool IsEventsAvailable() {
    const auto* test = BehaviorsManager::GetBehavior<GameEventsBehavior>();
    return test && test->IsEventsAvailable();
}

std::string TimeLeftText() {
    // Without a running timer there is nothing to count, and the text stays empty.
    const auto& timer = GameEventsNode::Data().eventStatesTimer;
    return timer ? CountdownText(timer->LeftTime()) : "";
}

}  // namespace

void EventsButtonUI::Enabled() {
    TimerUIElement::Enabled();
    SubscribeWhileEnabled<GameEventStateChangedEvent, &EventsButtonUI::Refresh>(this);
    SubscribeWhileEnabled<InsideEventStateChanged, &EventsButtonUI::Refresh>(this);
    SubscribeWhileEnabled<ProfileReplaced, &EventsButtonUI::Refresh>(this);
    SubscribeWhileEnabled<WindowHideEvent, &EventsButtonUI::Refresh>(this);  // after the results of the last event it leads to the next one
    SubscribeWhileEnabled<&EventsButtonUI::OnGameClear>(this);
}

void EventsButtonUI::Start() {
    // Hooked up here and not in Enabled, which can run again and would add the handler twice.
    GetComponent<Button>()->Add(Bind<&EventsButtonUI::OnEventButtonPressed>(this));
    Refresh();
}

void EventsButtonUI::OnGameClear(const Game_Clear& event) {
    // A lost level leaves the tile as it is.
    if (event.win) Refresh();
}

void EventsButtonUI::Refresh() {
    CheckForEventsButtonUnlocked();
    UpdateButtonVisual();
    SetText();
}

// Between two events it only counts down to the next one.
void EventsButtonUI::CheckForEventsButtonUnlocked() {
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    const bool isOn = IsIn(event, EventState::Preparing) || IsIn(event, EventState::InProgress);
    // The way back doesn't depend on the split test: whoever is inside can leave even if events
    // are no longer available.
    const bool leadsSomewhere = GameEventsNode::IsInsideEvent() || (isOn && IsEventsAvailable());
    // With no event on but the timer running, the tile is shown and the next line keeps it from
    // being tapped.
    GetComponent<MenuButton>()->Show(leadsSomewhere || (IsEventsAvailable() && node_timers::IsRunning(GameEventsNode::Data().eventStatesTimer)));
    GetComponent<Button>()->SetEnabled(leadsSomewhere);
}

void EventsButtonUI::UpdateButtonVisual() {
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    const GameEventsConfig::EventConfig* config = event ? GameEventsConfigManager::Instance()->GetEventConfig(event->eventName) : nullptr;
    // Preparing counts as waiting too. The tile is then grey, though it can be tapped if events
    // are available and opens the window.
    const bool isInside = GameEventsNode::IsInsideEvent(), isWaiting = !isInside && !IsIn(event, EventState::InProgress);
    const bool isOld = config && config->EventType == GameEventType::ReturnToOld;
    // Being inside goes first, so even in an old hotel the tile shows the way back.
    _eventButtonImage->sprite = isInside ? _eventReturnSprite : isOld ? _eventPastSprite : _eventFutureSprite;
    _eventButtonImage->color = isWaiting ? Waiting : Color{};
    _activeEvent->SetActive(!isWaiting);
    _waitingEvent->SetActive(isWaiting);
    // IsIn has to stand before the visited flag is read, as it also rules out a null event.
    const bool isNew = !isInside && IsIn(event, EventState::InProgress) && !event->isUserVisitedEventLocation;
    _shine->SetActive(isNew);
    _attentionIndicator->SetActive(isNew);
}

void EventsButtonUI::SetText() {
    if (GameEventsNode::IsInsideEvent()) return _timeLeftText->SetText(Localization::Get("Event2021/GoBack"));
    // Until the next event is announced the timer runs only to that moment.
    const bool isFarAhead = IsIn(GameEventsNode::CurrentGameEventData(), EventState::Pending);
    // If the announcement is 1 hour away and the start 3 hours, the tile counts down from 3,
    // because it takes the start date and not the timer.
    _timeLeftText->SetText(isFarAhead ? CountdownText(GameEventsNode::GetEventStartDate() - TimeHelper::Now()) : TimeLeftText());
}

// Who has been there goes at once. The others first hear what it is about.
void EventsButtonUI::OnEventButtonPressed() {
    if (GameEventsNode::IsInsideEvent()) return GameEventsNode::ReturnToMainLocation();
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    // A visit alone isn't enough: unless the event is in progress, the window opens instead.
    if (IsIn(event, EventState::InProgress) && event->isUserVisitedEventLocation) return GameEventsNode::GoToEventLocation();
    UIManager::Show<GameEventWindow>();
}

void EventTimerUI::Enabled() {
    TimerUIElement::Enabled();
    // Fills the label right away, so it doesn't come up with an old text.
    SetText();
}

void EventTimerUI::SetText() {
    // Outside an event the label keeps whatever it said last.
    if (!GameEventsNode::IsInsideEvent()) return;
    // An event that is missing altogether also counts as finished.
    const bool isOver = !IsIn(GameEventsNode::LastGameEventData(), EventState::InProgress);
    timerText->SetText(isOver ? Localization::Get("Event2021/Finished") : TimeLeftText());
}
