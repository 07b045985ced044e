// The schedule of live events.

#include "profile/game_events_node.h"

#include <algorithm>
#include <tuple>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"
#include "profile/event_calendar.h"
#include "profile/join.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(EventCollectedRewards);
REGISTER(GameEventSaveToken);
REGISTER(GameEventsDataContainer);

namespace {

using EventRecord = std::shared_ptr<GameEventSaveToken>;

const GameEventsConfig& Table() { return GameEventsConfigManager::Main(); }

// Progress and rewards are never null in a new record. IsFurther relies on that for the progress
// when it compares levels.
EventRecord CreateNewEventData(GameEventName event) {
    auto record = std::make_shared<GameEventSaveToken>();
    record->eventName = event;
    record->eventProgress = std::make_shared<GameProgressStats>();
    record->collectedRewards = std::make_shared<EventCollectedRewards>();
    return record;
}

// The result points into the list itself: assigning through it replaces the record, and adding to
// the list may leave it dangling. It is null if there is no such event. No record in the list may
// be null, as each one looked at is dereferenced.
auto* Find(auto& records, GameEventName event) {
    return FindRow(records, [](const EventRecord& record) { return record->eventName; }, event);
}

// Relies on the order of EventState: whatever lies from Pending to InProgress counts as scheduled.
bool IsScheduled(const GameEventSaveToken& record) { return record.eventState >= EventState::Pending && record.eventState <= EventState::InProgress; }

// Makes a loaded record fit for use: missing parts are created empty, and negative numbers become
// 0.
void Repair(GameEventSaveToken& record) {
    if (!record.eventProgress) record.eventProgress = std::make_shared<GameProgressStats>();
    if (!record.collectedRewards) record.collectedRewards = std::make_shared<EventCollectedRewards>();
    GameProgressStats& position = *record.eventProgress;
    position.ChapterNumber = std::max(position.ChapterNumber, 0);
    position.LevelInChapter = std::max(position.LevelInChapter, 0);
    position.LocationTotalLevel = std::max(position.LocationTotalLevel, 0);
    for (UpgradeSaveToken& upgrade : record.upgradesData) upgrade.level = std::max(upgrade.level, 0);
}

void ChangeState(GameEventSaveToken& record, EventState state) {
    // Logged before the assignment, while the old state can still be read.
    Log::Info<GameEventsNode>(EnumName(record.eventName) + " changed state from " + EnumName(record.eventState) + " to " + EnumName(state));
    record.eventState = state;
}

// Whoever took part is shown the results.
void EndRun(GameEventSaveToken& run) {
    ChangeState(run, EventState::Completed);
    run.needToShowCompleteWindow = run.isUserVisitedEventLocation;
    // Marks the run as dealt with on this device: IsNews turns down another device's record unless
    // its run ends later than this.
    if (run.isUserVisitedEventLocation) run.lastRunEnd = run.runEnd;
}

// The next run begins anew. Who still sees the results of the last one, or plays on in it, keeps that record.
void ClearEventData(EventRecord& record) {
    // The old record isn't changed, only taken out of the list, so lastGameEventSavedData can
    // still hold it. Its name is read before the exchange happens.
    const EventRecord last = std::exchange(record, CreateNewEventData(record->eventName));
    // These four belong to the event rather than to one run. Progress, rewards, upgrades, the
    // visit and the end of the run start afresh.
    record->eventState = last->eventState;
    record->eventCounter = last->eventCounter;
    record->isEventUnlocked = last->isEventUnlocked;
    record->lastRunEnd = last->lastRunEnd;
}

// A clock that was ahead may have said a later one than the calendar has next.
DateTime EndOf(const GameEventSaveToken& run) {
    // A run that has ended keeps its own end, which lies before the next one of the calendar. One
    // that claims to end three weeks from now is taken to end with the coming end day.
    return std::min(run.runEnd, event_calendar::Next(TimeHelper::Now(), Table().eventEndDay, Table().eventEndHours));
}

bool IsFurther(const GameEventSaveToken& run, const GameEventSaveToken& other) {
    const auto rank = [](const GameEventSaveToken& one) {
        // Compared in this order: the later end wins, then the run that was visited, then the
        // higher level. With the same end and both visited, level 12 is further than level 9;
        // equal runs are not further than each other.
        return std::tuple(EndOf(one), one.isUserVisitedEventLocation, one.eventProgress->LocationTotalLevel);
    };
    return rank(run) > rank(other);
}

// None before the first event.
EventRecord FurthestRun(const GameEventsDataContainer& data) {
    // The comparison asks whether the second is further than the first, which is the "less than"
    // that max_element expects. Of equal runs the first in the list is returned.
    const auto furthest = std::ranges::max_element(data.eventsData, [](const EventRecord& a, const EventRecord& b) { return IsFurther(*b, *a); });
    return furthest == data.eventsData.end() ? nullptr : *furthest;
}

// Of a run that is over here, the player has seen the results, or they wait.
bool IsNews(const GameEventSaveToken& theirs, const GameEventSaveToken& ours) { return theirs.runEnd > ours.lastRunEnd && IsFurther(theirs, ours); }

void JoinEvent(GameEventSaveToken& ours, const GameEventSaveToken& theirs) {
    // Settled before anything is taken over, since ours.runEnd may change below.
    const bool isSameRun = EndOf(ours) == EndOf(theirs);
    // The upgrades of whichever side loses. These are theirs at first; if their run is taken, the
    // exchange below puts ours here instead.
    std::vector<UpgradeSaveToken> behind = theirs.upgradesData;
    // Over means that their run has ended by now and ours isn't in progress, so there is nothing
    // left to play on in.
    const bool isNews = IsNews(theirs, ours), isOver = ours.eventState != EventState::InProgress && theirs.runEnd <= TimeHelper::Now();
    if (isNews && isOver && theirs.isUserVisitedEventLocation) {
        ours.lastRunEnd = theirs.runEnd;  // only its results count: the next run begins anew
    } else if (isNews) {
        behind = std::exchange(ours.upgradesData, theirs.upgradesData);
        // Pointers are taken over, not copies, so from here on both records share their progress
        // and rewards.
        ours.eventProgress = theirs.eventProgress;
        ours.collectedRewards = theirs.collectedRewards;
        ours.isUserVisitedEventLocation = theirs.isUserVisitedEventLocation;
        ours.runEnd = theirs.runEnd;
    }
    // Upgrades bought on both devices in one run are put together. Those of different runs are
    // not, as each run begins without any.
    if (isSameRun) UpgradesNode::JoinList(ours.upgradesData, behind);
    // The counter and the unlocking don't depend on a run, so they are joined even if nothing else
    // was taken.
    join::Greater(ours.eventCounter, theirs.eventCounter);
    join::Any(ours.isEventUnlocked, theirs.isEventUnlocked);
}

}  // namespace

GameEventsDataContainer GameEventsNode::GetDefaultData() {
    GameEventsDataContainer data;
    for (const GameEventsConfig::EventConfig& event : Table().EventsConfig) data.eventsData.push_back(CreateNewEventData(event.EventName));
    return data;
}

void GameEventsNode::Repair(GameEventsDataContainer& data) {
    // Comes first, because the loops below and Find dereference each record.
    std::erase(data.eventsData, nullptr);
    // The two colons pick the function for a single record, which the member of the same name
    // would otherwise hide.
    for (const EventRecord& record : data.eventsData) ::Repair(*record);
    data.currentEventIndex = std::max(data.currentEventIndex, 0);
    for (const EventRecord& record : data.eventsData) {
        const bool isUnknown = record->eventState == EventState::InProgress && record->runEnd == DateTime();  // the save is older than this field
        // While an event is in progress, the timer is due when the run ends, so it can supply the
        // missing end.
        if (isUnknown && data.eventStatesTimer) record->runEnd = data.eventStatesTimer->EventInvokeTime;
        // Older versions noted it only once the event was awaited again.
        const bool isOver = record->eventState == EventState::Completed && record->isUserVisitedEventLocation;
        if (isOver) record->lastRunEnd = std::max(record->lastRunEnd, record->runEnd);
    }
    if (!data.eventStatesTimer) {  // nothing would ever end
        data.currentActiveEventName = GameEventName::None;
        for (const EventRecord& record : data.eventsData)
            if (IsScheduled(*record)) record->eventState = EventState::Inactive;
    }

    // The save holds the event that is shown twice. Only one whose results wait is a record of its own.
    EventRecord& last = data.lastGameEventSavedData;
    if (!last) return;
    ::Repair(*last);
    const EventRecord* record = Find(data.eventsData, last->eventName);
    // Loading made two objects of what was one. Pointing back into the list lets later changes
    // show in both places; if the list doesn't know the event, nothing is kept.
    if (!last->needToShowCompleteWindow) last = record ? *record : nullptr;
}

// True if their furthest run is ahead of our furthest one and also news to our own record of that
// event. Without any run of ours, or without a record of that event, theirs counts as ahead.
bool GameEventsNode::IsBehind(const GameEventsDataContainer& ours, const GameEventsDataContainer& theirs) {
    const EventRecord ourRun = FurthestRun(ours), theirRun = FurthestRun(theirs);
    if (!theirRun || (ourRun && !IsFurther(*theirRun, *ourRun))) return false;
    const EventRecord* known = Find(ours.eventsData, theirRun->eventName);
    return !known || IsNews(*theirRun, **known);
}

void GameEventsNode::Join(GameEventsDataContainer& ours, const GameEventsDataContainer& theirs) {
    // Asked before the loop, which takes over their progress and would hide the difference.
    const bool isBehind = IsBehind(ours, theirs);
    for (const EventRecord& event : theirs.eventsData) {
        EventRecord* known = Find(ours.eventsData, event->eventName);
        // Looked up anew for each event, since adding a record may move the others.
        if (!known) known = &ours.eventsData.emplace_back(CreateNewEventData(event->eventName));
        JoinEvent(**known, *event);
    }
    if (!isBehind) return;
    ours.currentEventRewardSettings = theirs.currentEventRewardSettings;  // its chest may still wait
    ours.lastActiveEventName = theirs.lastActiveEventName;
    const EventRecord& last = theirs.lastGameEventSavedData;
    if (!last) return;
    // The container is const but the record behind the pointer isn't, so this changes theirs. It
    // has to come before the next check, because EndRun decides whether results wait.
    if (last->eventState == EventState::InProgress && last->runEnd <= TimeHelper::Now()) EndRun(*last);  // since that device was put aside
    if (last->needToShowCompleteWindow) ours.lastGameEventSavedData = last;
}

// The list keeps ownership. The pointer holds only until the record is replaced, as ClearEventData
// does when the event is scheduled again.
GameEventSaveToken* GameEventsNode::GetDataForEvent(GameEventName event) {
    const EventRecord* record = Find(Data().eventsData, event);
    if (!record) Log::Error<GameEventsNode>("No event data for : " + EnumName(event));
    return record ? record->get() : nullptr;
}

// Returns the first scheduled record. ResumeRun and SetGameEventStateWithCheats make another
// scheduled event inactive before they start one, so that there is no second.
GameEventSaveToken* GameEventsNode::CurrentGameEventData() {
    for (const EventRecord& record : Data().eventsData)
        if (IsScheduled(*record)) return record.get();
    return nullptr;
}

GameEventSaveToken* GameEventsNode::LastGameEventData() { return Data().lastGameEventSavedData.get(); }

// Lies after now, so while an event runs it is the start of the next week's.
DateTime GameEventsNode::GetEventStartDate() { return event_calendar::Next(TimeHelper::Now(), Table().eventStartDay, Table().eventStartHours); }

void GameEventsNode::CheckForConfigUpdates() {
    std::vector<EventRecord>& records = Data().eventsData;
    // Events that are new in the config get a record. Those it no longer has keep theirs, and
    // GetNextAvailableEvent passes over them.
    for (const GameEventsConfig::EventConfig& event : Table().EventsConfig)
        if (!Find(records, event.EventName)) records.push_back(CreateNewEventData(event.EventName));
    Save();
}

// A clock that was ahead, here or on another device, may have ended the event too early.
void GameEventsNode::ResumeRun() {
    GameEventsDataContainer& data = Data();
    const DateTime now = TimeHelper::Now(), end = event_calendar::Next(now, Table().eventEndDay, Table().eventEndHours);
    if (!event_calendar::IsSuitableDateToStartEvent(Table(), now)) return;
    // What has ended lies in a record of its own once the next run of the event is awaited.
    EventRecord run = data.lastGameEventSavedData;
    // Takes whichever is further, the event shown last or the furthest of the list.
    if (const EventRecord furthest = FurthestRun(data); !run || (furthest && IsFurther(*furthest, *run))) run = furthest;
    EventRecord* const record = run ? Find(data.eventsData, run->eventName) : nullptr;
    // Only a run that should reach at least this week's end is resumed. If that is Monday at
    // 10:00, a run that ended the Monday before stays over, while one completed although its end
    // is this Monday goes on.
    if (!record || run->runEnd < end || !HasLevelsLeft(*run)) return;
    // The run never stopped, so only its timer is set to the right end.
    if (run->eventState == EventState::InProgress && data.currentActiveEventName == run->eventName) {
        if (data.eventStatesTimer) data.eventStatesTimer->ChangeInvokeTime(end);
        return;
    }
    if (GameEventSaveToken* awaited = CurrentGameEventData()) awaited->eventState = EventState::Inactive;
    // The results no longer wait, as the run goes on. The record has to be back in the list before
    // StartEventInProgress, which looks it up by name.
    run->needToShowCompleteWindow = false;
    *record = run;
    StartEventInProgress(run->eventName);
}

void GameEventsNode::CheckAfterOffline() {
    // Comes first, as it may change which event is the current one.
    ResumeRun();
    const GameEventSaveToken* event = CurrentGameEventData();
    std::shared_ptr<TimerTask>& timer = Data().eventStatesTimer;
    if (event && node_timers::Restart(timer, Bind<&OnEventStateEnded>(event->eventName))) {
        // No state lasts longer than a week, whatever a clock said that was ahead.
        timer->ChangeInvokeTime(std::min(timer->EventInvokeTime, TimeHelper::Now().AddDays(7)));
        Log::Info<GameEventsNode>(EnumName(event->eventName) + " is " + EnumName(event->eventState) + ", state will change at " + timer->EventInvokeTime.ToString());
    }
    // Also schedules an event if no timer is running after the steps above.
    CheckForEventsUnlocked();
}

void GameEventsNode::CheckForEventsUnlocked() {
    const auto* test = BehaviorsManager::GetBehavior<GameEventsBehavior>();
    if (!test) return;
    for (const GameEventsConfig::EventConfig& event : Table().EventsConfig) {
        const EventRecord* record = Find(Data().eventsData, event.EventName);
        // An unlocked event is skipped, so it stays unlocked even if the player later passes its
        // highest level. One still locked opens while the lowest level is reached and the highest
        // isn't.
        if (!record || (*record)->isEventUnlocked || !test->IsEventsAvailable()) continue;
        (*record)->isEventUnlocked = event.minLevelToStart.IsOpenByProgress(false) && !event.maxLevelToStart.IsOpenByProgress(false);
    }
    // After the unlocking, so that an event that has just opened can be chosen at once.
    TryProcessNextEvent();
    Save();
}

void GameEventsNode::TryProcessNextEvent() {
    GameEventsDataContainer& data = Data();
    // A running timer means that an event is already scheduled, and its end leads back here.
    if (node_timers::IsRunning(data.eventStatesTimer)) return;
    const GameEventName event = GetNextAvailableEvent();
    if (event == GameEventName::None) return;

    // Can't be null: GetNextAvailableEvent only names events that have a record.
    EventRecord& record = *Find(data.eventsData, event);
    ClearEventData(record);
    const DateTime now = TimeHelper::Now();
    // After an event was completed the flag is false, so another doesn't start on the same days.
    // It becomes pending until the preparation time before next week's start.
    if (data.canStartEventInCurrentWeekend && event_calendar::IsSuitableDateToStartEvent(Table(), now)) StartEventInProgress(event);
    else if (event_calendar::IsSuitableDateToPrepareEvent(Table(), now)) StartEventPreparation(event);
    else StartEventPending(event);
}

// The first of the order, from where it has come to, that the player may still take part in.
GameEventName GameEventsNode::GetNextAvailableEvent() {
    const std::vector<GameEventName>& order = Table().EventsOrderPool;
    // A reference, so the place where the search stops is kept in the save.
    int& index = Data().currentEventIndex;
    for (std::size_t i = 0; i < order.size(); i++, index++) {
        // CompleteEvent may have moved the index past the end: with 4 events, 4 becomes 0. An
        // empty order never gets here, so there is no division by zero.
        index %= static_cast<int>(order.size());
        const GameEventName name = *At(order, index);
        const EventRecord* record = Find(Data().eventsData, name);
        const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(name);
        // An event that can't be repeated is offered only while its counter is 0.
        if (record && event && (*record)->isEventUnlocked && (event->IsRepeatable || (*record)->eventCounter == 0)) return name;
    }
    return GameEventName::None;
}

void GameEventsNode::StartEventPending(GameEventName event) {
    // With a start on day 5 at 12:00 and 24 hours of preparation, this state ends on day 4 at
    // 12:00.
    EnterState(event, EventState::Pending, GetEventStartDate() - TimeSpan(Table().eventPreparationTimeHours, 0, 0));
}

void GameEventsNode::StartEventPreparation(GameEventName event) { EnterState(event, EventState::Preparing, GetEventStartDate()); }

void GameEventsNode::StartEventInProgress(GameEventName event) {
    GameEventsDataContainer& data = Data();
    data.currentActiveEventName = event;
    if (!IsInsideEvent()) data.lastActiveEventName = event;  // else he plays on in the one that is over
    const GameEventsConfig::EventConfig* config = GameEventsConfigManager::Instance()->GetEventConfig(event);
    const bool isNewHotel = config && config->EventLocation > ProgressNode::CurrentSelectedLocation();
    AnalyticsManager::SendEventGameEventStartInfo("start", isNewHotel ? "future" : "past", data.currentEventIndex);
    EnterState(event, EventState::InProgress, event_calendar::Next(TimeHelper::Now(), Table().eventEndDay, Table().eventEndHours));
}

// The three states above all pass through here: the old timer is replaced, the record updated,
// listeners told and the save written. An event without a record changes nothing.
void GameEventsNode::EnterState(GameEventName event, EventState state, DateTime end) {
    const EventRecord* record = Find(Data().eventsData, event);
    if (!record) return;
    // Results that still wait to be shown aren't overwritten. Otherwise the list and this field
    // share one record, so progress shows in both.
    if (!CanShowEventCompleteWindow()) Data().lastGameEventSavedData = *record;
    // Otherwise the end of the former state could still be reported during the new one.
    node_timers::Cancel(Data().eventStatesTimer);
    Data().eventStatesTimer = node_timers::Start(end, Bind<&OnEventStateEnded>(event));
    if (state == EventState::InProgress) {
        (*record)->runEnd = end;
        // With a last end that lies later than this run's, IsNews would turn down this very run
        // when it comes from another device.
        if ((*record)->lastRunEnd >= end) (*record)->lastRunEnd = {};  // a clock was ahead then
    }
    ChangeState(**record, state);
    EventsController::Fire(GameEventStateChangedEvent{event, state});
    Save();
}

// Whoever has waited takes part while the days last, also if the game was closed when they began. Before them the event is
// passed over, and the next one of the order is announced.
void GameEventsNode::OnEventStateEnded(GameEventName event) {
    const GameEventSaveToken* record = GetDataForEvent(event);
    if (!record) return;
    const bool hasWaited = record->eventState != EventState::InProgress;
    Data().canStartEventInCurrentWeekend |= hasWaited;
    // A pending state that ends before the start day isn't followed by its own run: it is
    // completed, the index moves on, and TryProcessNextEvent prepares the next event of the order.
    if (hasWaited && event_calendar::IsSuitableDateToStartEvent(Table(), TimeHelper::Now())) StartEventInProgress(event);
    else CompleteEvent(event);
}

void GameEventsNode::CompleteEvent(GameEventName event) {
    GameEventsDataContainer& data = Data();
    GameEventSaveToken* record = GetDataForEvent(event);
    if (!record) return;
    // The timer has to be gone before TryProcessNextEvent, which does nothing while one is
    // running.
    node_timers::Cancel(std::exchange(data.eventStatesTimer, nullptr));
    data.currentActiveEventName = GameEventName::None;
    EndRun(*record);
    // Asked after EndRun, which has just settled whether this run's results are to be shown.
    if (!CanShowEventCompleteWindow()) data.lastGameEventSavedData = nullptr;
    // Fired before the next event is scheduled, so listeners hear of this end first.
    EventsController::Fire(GameEventStateChangedEvent{event, EventState::Completed});

    data.currentEventIndex++;
    data.canStartEventInCurrentWeekend = false;
    // This may put a new record in place of the one just completed if the same event comes next,
    // so the pointer above must not be used afterwards.
    TryProcessNextEvent();
    Save();
}

void GameEventsNode::ForceCompleteCurrentTimer() {
    // A copy of the pointer keeps the timer alive while its completion replaces the one in the
    // data.
    const std::shared_ptr<TimerTask> timer = Data().eventStatesTimer;
    if (timer && TimersManager::Instance()) TimersManager::Instance()->ForceComplete(timer->ActionId);
}

void GameEventsNode::SetGameEventStateWithCheats(GameEventName event, EventState state) {
    if (!GetDataForEvent(event)) return;
    // Otherwise two events would be scheduled at once, with one timer between them.
    if (GameEventSaveToken* current = CurrentGameEventData(); current && current->eventName != event) current->eventState = EventState::Inactive;
    switch (state) {
        case EventState::Pending: return StartEventPending(event);
        case EventState::Preparing: return StartEventPreparation(event);
        case EventState::InProgress: return StartEventInProgress(event);
        case EventState::Completed:
            // Without an end the run lies before any end of the calendar, so ResumeRun doesn't
            // take it up again.
            GetDataForEvent(event)->runEnd = {};  // for good
            return CompleteEvent(event);
        case EventState::Inactive: return;
    }
}
