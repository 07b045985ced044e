// What the player does in a live event.

#include <algorithm>

#include "engine/core/frame.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/rows.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "profile/balance_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

namespace {

// Not a field of the saved container, so a restart forgets it. What survives is cameFromLocation,
// from which BeginOutsideEvent() finds the way back.
bool isInsideEvent = false;
[[maybe_unused]] const bool resets = Frame::OnReset([] { isInsideEvent = false; });

// Session type and flag both change before the event is fired, so a listener that asks
// IsInsideEvent() already gets the new answer.
void SetInsideEvent(bool isInside) {
    GameSessionMediator::CurrentSessionType = isInside ? SessionType::Event : SessionType::Main;
    isInsideEvent = isInside;
    EventsController::Fire(InsideEventStateChanged{});
}

// The other session's level stands ready there, in this hotel or in another.
void GoTo(HotelName hotel) {
    // An event may take place in the very hotel where the player stands. Then there is no location
    // to change, and the three events below are fired here instead.
    if (hotel != ProgressNode::CurrentSelectedLocation()) return ProgressNode::ChangeLocation(hotel, false);
    EventsController::Fire(HotelChangesHands{});
    EventsController::Fire(UpdateEntities{});
    EventsController::Fire(SessionLevelWanted{});
}

// Compares with a copy of the last level's position, so the shift leaves the config alone. If the
// last level is 9 of its chapter, 0 asks for level 9 there, which still has to be won, and 1 asks
// for level 10, where PushLevel() leaves the player after that win. The record must have its
// eventProgress.
bool IsAtOrPastEnd(const GameEventSaveToken& event, int levelsBehindLast) {
    GameProgressStats end = GameEventsConfigManager::Instance()->GetLastLevelInEvent(event.eventName);
    end.LevelInChapter += levelsBehindLast;
    return *event.eventProgress >= end;
}

}  // namespace

bool GameEventsNode::IsInsideEvent() { return isInsideEvent; }

// The event may have ended while its window stood open.
void GameEventsNode::GoToEventLocation() {
    GameEventsDataContainer& data = Data();
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(data.currentActiveEventName);
    GameEventSaveToken* run = LastGameEventData();
    // While results wait to be seen, LastGameEventData() is the run that is over. Entering is
    // refused until SetLastEventUserCompleted() has let go of it.
    if (!event || !run || IsInsideEvent() || CanShowEventCompleteWindow()) return;

    data.lastActiveEventName = event->EventName;
    // Has to be read before GoTo(), which may select another hotel.
    data.cameFromLocation = ProgressNode::CurrentSelectedLocation();
    // Only the first visit of a run counts: a counter of 3 becomes 4 then, and stays 4 on later
    // visits. GetUpgradesOfRun() tells runs apart by this number.
    if (!std::exchange(run->isUserVisitedEventLocation, true)) run->eventCounter++;
    if (const HotelUpgradesAsset* upgrades = HotelUpgradesAsset::Of(event->EventLocation))
        CheckForEventUpgradesConfigUpdate(event->EventLocation, *upgrades);
    // The way back is in the save before the player moves, so a game that stops inside the event
    // can still begin outside it.
    Save();
    SetInsideEvent(true);
    GoTo(event->EventLocation);
}

void GameEventsNode::ReturnToMainLocation() {
    if (!IsInsideEvent()) return;
    // Must come before GoTo(), whose listeners then already find the main session.
    SetInsideEvent(false);
    GoTo(Data().cameFromLocation);
}

void GameEventsNode::BeginOutsideEvent() {
    if (IsInsideEvent()) SetInsideEvent(false);
    // None means that no visit was left open. Otherwise the hotel is put back and the field
    // cleared, so that the next start doesn't repeat the move.
    if (Data().cameFromLocation == HotelName::None) return;
    ProgressNode::SilentlyChangeLocation(Data().cameFromLocation);
    ClearCameFromLocation();
}

void GameEventsNode::ClearCameFromLocation() {
    Data().cameFromLocation = HotelName::None;
    Save();
}

void GameEventsNode::CompleteLevel() {
    const GameEventSaveToken* event = LastGameEventData();
    if (!event) return;
    GameProgressStats& position = *event->eventProgress;
    // CheckReward() has to see the level just won, so it runs before PushLevel() moves the
    // position on. LevelCompletedEvent is fired after the move, and its listeners find the next
    // level.
    ChapterRewardsNode::CheckReward(position);
    position.LocationTotalLevel++;
    position.LevelFirstAttempt = true;
    PushLevel();
    ProgressNode::completionCheckStruct.Set(true);
    EventsController::Fire(LevelCompletedEvent{});
    LivesNode::RestoreEventDroppedLive();
    CloudSaveController::ForceNextSaveToUpload();
    Save();
}

// After the last level of all the position stays behind it, in the last chapter.
void GameEventsNode::PushLevel() {
    const GameEventSaveToken& run = *LastGameEventData();
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(run.eventName);
    GameProgressStats& position = *run.eventProgress;
    const ChapterSettings* chapter = event ? At(event->EventChapters, position.ChapterNumber) : nullptr;
    if (!chapter) return;
    // With 10 levels in a chapter, winning level 9 gives 10. If another chapter follows, that
    // becomes level 0 of the next one; in the last chapter the 10 stays, and IsAtOrPastEnd()
    // recognises the end by it.
    position.LevelInChapter++;
    const bool isLastChapter = chapter == &event->EventChapters.back();
    if (isLastChapter || position.LevelInChapter < static_cast<int>(chapter->Levels.size())) return;
    position.ChapterNumber++;
    position.LevelInChapter = 0;
}

bool GameEventsNode::HasLevelsLeft(const GameEventSaveToken& run) { return !IsAtOrPastEnd(run, 1); }
bool GameEventsNode::IsLevelsEndedInEvent() { return LastGameEventData() && IsAtOrPastEnd(*LastGameEventData(), 1); }
bool GameEventsNode::IsLastEventFullyCompleted() { return LastGameEventData() && IsAtOrPastEnd(*LastGameEventData(), 0); }

bool GameEventsNode::IsLevelsEndedInEventChapter() {
    const GameEventSaveToken* event = LastGameEventData();
    const ChapterSettings* chapter = event ? GameEventsConfigManager::Instance()->FindChapterInfo(event->eventName, *event->eventProgress) : nullptr;
    // No event or no chapter counts as ended. That test comes first, so event is not touched when
    // it is null.
    return !chapter || event->eventProgress->LevelInChapter >= static_cast<int>(chapter->Levels.size());
}

void GameEventsNode::CheckCurrentEventLevelsPassed() {
    const GameEventSaveToken* event = CurrentGameEventData();
    // Asks for the run that the schedule holds, which need not be the one on show. Outside
    // InProgress the timer would be that of the waiting or the announcement, and completing it
    // would cut those short.
    if (event && event->eventState == EventState::InProgress && IsAtOrPastEnd(*event, 1)) ForceCompleteCurrentTimer();
}

// The settings stay in the data after the gift is taken; Active alone says whether it still waits.
bool GameEventsNode::IsEventRewardTime() { return GetEventRewardInfo() && GetEventRewardInfo()->Active; }

int GameEventsNode::GetGoldCoefficientForReward() {
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::GetLastOpenedLocation());
    return hotel ? hotel->EventGoldMultiply : 1;
}

void GameEventsNode::GainReward() {
    if (!IsEventRewardTime()) return;
    // Cleared before anything is paid, so a second call gives nothing.
    Data().currentEventRewardSettings->Active = false;
    GiftSettings gift = *Data().currentEventRewardSettings;
    // Coins of an event gift are paid as event gold: 50 coins with a coefficient of 3 make 150.
    // They are set to 0 in the copy so that ChapterRewardsNode doesn't pay them again as coins.
    if (const int coins = std::exchange(gift.Coins, 0); coins > 0) BalanceNode::AddResource(coins * GetGoldCoefficientForReward(), ResourceType::EventGold);
    ChapterRewardsNode::GainReward(&gift);
    // Sums up the run's winnings. A booster type not seen before starts from 0 in the map; the
    // event gold is not noted here.
    if (const GameEventSaveToken* event = LastGameEventData()) {
        EventCollectedRewards& collected = *event->collectedRewards;
        for (const BoosterGiftSettings& booster : gift.Boosters) collected.collectedBoosters[booster.Type] += booster.Amount;
        collected.collectedGems += gift.Gems;
        collected.collectedInfLives += gift.Immortality;
        collected.collectedInfEventLives += gift.EventImmortality;
    }
    Save();
}

bool GameEventsNode::CanShowEventCompleteWindow() { return LastGameEventData() && LastGameEventData()->needToShowCompleteWindow; }

int GameEventsNode::GetConvertedAmountFromEvent() {
    const GameEventSaveToken* last = LastGameEventData();
    const GameEventsConfig::EventConfig* event = last ? GameEventsConfigManager::Instance()->GetEventConfig(last->eventName) : nullptr;
    // The cast drops the fraction: 57 event gold at 0.5 is 28.5 and gives 28.
    return event ? static_cast<int>(event->EventGoldConvertCoeff * static_cast<float>(BalanceNode::GetResourceCount(ResourceType::EventGold))) : 0;
}

void GameEventsNode::SetLastEventUserCompleted() {
    if (!CanShowEventCompleteWindow()) return;
    // Both amounts are taken first, because the conversion reads the config of the last event,
    // which is let go below.
    const int eventGold = BalanceNode::GetResourceCount(ResourceType::EventGold), gold = GetConvertedAmountFromEvent();
    GameEventsDataContainer& data = Data();
    data.lastGameEventSavedData->needToShowCompleteWindow = false;
    data.lastGameEventSavedData = nullptr;
    // CurrentGameEventData() gives a bare pointer, so the list is searched for the shared one that
    // owns the record. If no run is current, the field stays null.
    for (const auto& record : data.eventsData)
        if (record.get() == CurrentGameEventData()) data.lastGameEventSavedData = record;
    Save();
    // All event gold goes, even when it converts to nothing, so none is carried into the next run.
    if (eventGold > 0) BalanceNode::RemoveResource(eventGold, ResourceType::EventGold);
    if (gold > 0) BalanceNode::AddResource(gold, ResourceType::Gold);
}

GameEventSaveToken* GameEventsNode::GetRunOfEvent(GameEventName event) {
    // The run on show counts only while the player is inside and only for its own event; in other
    // cases the event's record answers.
    GameEventSaveToken* played = IsInsideEvent() ? LastGameEventData() : nullptr;
    return played && played->eventName == event ? played : GetDataForEvent(event);
}

std::vector<UpgradeSaveToken>* GameEventsNode::GetEventUpgradesData(GameEventName event) {
    GameEventSaveToken* run = GetRunOfEvent(event);
    return run ? &run->upgradesData : nullptr;
}

void GameEventsNode::CheckForEventUpgradesConfigUpdate(HotelName hotel, const HotelUpgradesAsset& upgrades) {
    // Events may share a hotel while each keeps its own upgrade list, so the search goes on after
    // a match.
    for (const GameEventsConfig::EventConfig& event : GameEventsConfigManager::Main().EventsConfig) {
        if (event.EventLocation != hotel) continue;
        if (std::vector<UpgradeSaveToken>* list = GetEventUpgradesData(event.EventName)) UpgradesNode::FitTo(upgrades, *list);
    }
}

// The run that is shown may be over, and its record no longer the event's.
std::vector<UpgradeSaveToken>* GameEventsNode::GetUpgradesOfRun(GameEventName event, int run) {
    // The visited flag is needed beside the number: until the first visit of a new run,
    // eventCounter still bears the number of the run before, and the wrong list would match.
    for (GameEventSaveToken* record : {LastGameEventData(), GetDataForEvent(event)})
        if (record && record->eventName == event && record->eventCounter == run && record->isUserVisitedEventLocation) return &record->upgradesData;
    return nullptr;
}

void GameEventsNode::LevelUpEventUpgrade(GameEventName event, HotelUpgradeType type, int number) {
    if (const GameEventsConfig::EventConfig* config = GameEventsConfigManager::Instance()->GetEventConfig(event))
        UpgradesNode::Grant(UpgradesNode::NextLevel(config->EventLocation, type, number, event));
}
