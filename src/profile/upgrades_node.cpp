/*
 * Keeps the level and delivery of upgrades for hotels, and reaches into GameEventsNode for the
 * records of a live event. A bought level travels in steps: StartUpgradeDelivery sets a timer,
 * OnDeliveryEnded removes it, and ReceiveDeliveredUpgrades turns the waiting delivery into a
 * Grant, which raises the level. Grants may also come from elsewhere and overtake a delivery,
 * which is then moved to a later level or paid back. Records are made from the config on demand by
 * FitTo. Pointers to them lead into vectors, so they hold only until a row is added.
 */
#include "profile/upgrades_node.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/time/time_helper.h"
#include "profile/balance_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/game_events_node.h"
#include "profile/join.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"

REGISTER(UpgradeSaveToken);
REGISTER(UpgradeGrant);
REGISTER(HotelUpgradesSaveToken);
REGISTER(UpgradesDataContainer);

namespace {

HotelUpgradesSaveToken* Find(HotelName hotel) { return FindRow(UpgradesNode::Data().UpgradesData, &HotelUpgradesSaveToken::HotelName, hotel); }

HotelUpgradesSaveToken* FindOrSay(HotelName hotel) {
    HotelUpgradesSaveToken* data = Find(hotel);
    if (!data) LogInfo("No hotel data");
    return data;
}

// Type and number together make the key, as a hotel may have several upgrades of one type.
UpgradeSaveToken* FindIn(std::vector<UpgradeSaveToken>& list, HotelUpgradeType type, int number) {
    for (UpgradeSaveToken& upgrade : list)
        if (upgrade.upgradeType == type && upgrade.numberOfSameUpgradeType == number) return &upgrade;
    return nullptr;
}

const HotelUpgradeBase* FindUpgrade(HotelName hotel, HotelUpgradeType type, int number) {
    const HotelUpgradesAsset* upgrades = HotelUpgradesAsset::Of(hotel);
    return upgrades ? upgrades->GetUpgradeConfigByType(type, number) : nullptr;
}

// The player is in a live event that takes place there.
bool IsEventOpenIn(HotelName hotel) {
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetVisitedEvent();
    return event && event->EventLocation == hotel;
}

// The hotel's own, whether or not the player is there or in a live event. Made if it is missing.
UpgradeSaveToken* FindOwn(HotelName hotel, HotelUpgradeType type, int number) {
    HotelUpgradesSaveToken* data = Find(hotel);
    if (UpgradeSaveToken* known = data ? FindIn(data->UpgradesData, type, number) : nullptr) return known;
    // Leaves early for an upgrade that the config doesn't know. Past this line the asset surely
    // exists, so it can be dereferenced below.
    if (!FindUpgrade(hotel, type, number)) return nullptr;
    UpgradesNode::CheckForConfigUpdates(hotel, *HotelUpgradesAsset::Of(hotel));
    // Searched anew, since the row may just have been added; CheckForConfigUpdates guarantees that
    // there is one.
    return FindIn(Find(hotel)->UpgradesData, type, number);
}

UpgradeSaveToken* FindRecord(const UpgradeGrant& grant) {
    if (grant.event == GameEventName::None) return FindOwn(grant.hotel, grant.type, grant.number);
    // The run is part of the key, so that a grant which arrives late doesn't land in another run
    // of the same event.
    std::vector<UpgradeSaveToken>* list = GameEventsNode::GetUpgradesOfRun(grant.event, grant.eventRun);
    const HotelUpgradesAsset* upgrades = HotelUpgradesAsset::Of(grant.hotel);
    if (!list || !upgrades) return nullptr;
    // Adds missing records before the search, so an upgrade of this config is found even in a
    // fresh list.
    UpgradesNode::FitTo(*upgrades, *list);
    return FindIn(*list, grant.type, grant.number);
}

// Another one came first.
bool IsDeliveryOutdated(const UpgradeSaveToken& upgrade) {
    // With level 3 on its way the delivery is outdated once the level is 3 or more, but not at 2.
    // A deliveredLevel of 0 means "the next one" and so can't be overtaken.
    return upgrade.isDelivering && upgrade.deliveredLevel != 0 && upgrade.deliveredLevel <= upgrade.level;
}

void DropDelivery(UpgradeSaveToken& upgrade) {
    upgrade.deliveryTimer = nullptr;
    upgrade.isDelivering = false;
}

// What was on its way has been sold, too: the delivery brings the level after it instead, or else its price comes back.
void ReplaceDelivery(UpgradeSaveToken& upgrade, int nextLevel, const HotelUpgradeBase& kind) {
    // The timer is left running. If 3 was on its way and the level is now 3, the same delivery
    // brings 4; at the top nextLevel equals the level and the price is returned.
    if (nextLevel > upgrade.level) {
        upgrade.deliveredLevel = nextLevel;
        return;
    }
    for (const ResourceRewardInfo& price : kind.GetPrice(upgrade.deliveredLevel, false)) BalanceNode::AddResource(price.Value, price.Type);
    DropDelivery(upgrade);
}

}  // namespace

void UpgradesNode::Repair(UpgradesDataContainer& data) {
    for (HotelUpgradesSaveToken& hotel : data.UpgradesData) {
        // CheckForRecommendation turns the step into an unsigned index, where -1 would be past the
        // end of any list and silence the advice.
        hotel.RecommendationStep = std::max(hotel.RecommendationStep, 0);
        for (UpgradeSaveToken& upgrade : hotel.UpgradesData) {
            upgrade.level = std::max(upgrade.level, 0);
            if (IsDeliveryOutdated(upgrade)) DropDelivery(upgrade);  // it has arrived on another device
        }
    }
}

// The highest level that was paid for, then the one that is nearer to it.
void UpgradesNode::JoinList(std::vector<UpgradeSaveToken>& ours, const std::vector<UpgradeSaveToken>& theirs) {
    // A delivery counts as one level. Level 2 with 3 on its way gives 3, which loses to level 2's
    // rival at 4 and also to a plain level 3, as that has arrived. With those equal, a delivery
    // whose timer is gone beats one that is still running.
    const auto rank = [](const UpgradeSaveToken& upgrade) { return std::tuple(upgrade.level + upgrade.isDelivering, upgrade.level, !upgrade.deliveryTimer); };
    for (const UpgradeSaveToken& other : theirs) {
        UpgradeSaveToken* known = FindIn(ours, other.upgradeType, other.numberOfSameUpgradeType);
        // An upgrade that we lack is taken over as it is, its delivery included.
        if (!known) ours.push_back(other);
        else if (rank(*known) < rank(other)) *known = other;
    }
}

void UpgradesNode::Join(UpgradesDataContainer& ours, const UpgradesDataContainer& theirs) {
    join::Rows(ours.UpgradesData, theirs.UpgradesData, &HotelUpgradesSaveToken::HotelName,
               [](HotelUpgradesSaveToken& hotel, const HotelUpgradesSaveToken& other) {
                   JoinList(hotel.UpgradesData, other.UpgradesData);
                   join::Greater(hotel.RecommendationStep, other.RecommendationStep);
               });
}

UpgradeSaveToken* UpgradesNode::GetDataForUpgrade(HotelName hotel, HotelUpgradeType type, int number) {
    // While the player is in an event at this hotel, the event's records stand in for the hotel's
    // own. FindOwn is the way round that.
    if (IsEventOpenIn(hotel)) {
        std::vector<UpgradeSaveToken>* list = GameEventsNode::GetEventUpgradesData(GameEventsNode::Data().lastActiveEventName);
        return list ? GetDataForUpgradeFromList(*list, type, number) : nullptr;
    }
    HotelUpgradesSaveToken* data = GetUpgradesDataForHotel(hotel);
    return data ? GetDataForUpgradeFromList(data->UpgradesData, type, number) : nullptr;
}

UpgradeSaveToken* UpgradesNode::GetDataForUpgrade(const HotelUpgradeBase& upgrade) {
    // The config object doesn't say which hotel is meant, so the selected location decides.
    return GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), upgrade.upgradeType, upgrade.upgradeNumberId);
}

UpgradeSaveToken* UpgradesNode::GetDataForUpgradeFromList(std::vector<UpgradeSaveToken>& list, HotelUpgradeType type, int number) {
    UpgradeSaveToken* upgrade = FindIn(list, type, number);
    if (!upgrade) Log::Error<UpgradesNode>("No upgrade in list, type: " + EnumName(type) + ", number in type " + std::to_string(number));
    return upgrade;
}

HotelUpgradesSaveToken* UpgradesNode::GetUpgradesDataForHotel(HotelName hotel) {
    if (HotelUpgradesSaveToken* data = Find(hotel)) return data;
    Log::Warning<UpgradesNode>("No data for such hotel: " + EnumName(hotel) + ", trying to add new");
    const HotelUpgradesAsset* upgrades = HotelUpgradesAsset::Current.Get();
    // The current asset describes one hotel. For another one no row can be filled, so the caller
    // gets null.
    if (!upgrades || upgrades->hotelName != hotel) return nullptr;
    CheckForConfigUpdates(hotel, *upgrades);
    return Find(hotel);
}

// What a live event borrows is open from its first level on: its guests want to be served.
bool UpgradesNode::IsOpen(const HotelUpgradeBase& upgrade) {
    return GameEventsNode::IsInsideEvent() ? upgrade.IsInLiveEvents() : upgrade.unlockAtLevel.IsOpenByProgress(false);
}

bool UpgradesNode::CanBuyUpgrade(const HotelUpgradeBase& upgrade, const UpgradeSaveToken& data, bool isEvent) {
    // Levels count from 0 and the maximum is a number of levels: with 5 of them, level 3 can still
    // go to 4, but 4 is the top. The limit depends on the difficulty at the location.
    return data.level + 1 < upgrade.GetMaxLevelInDifficulty(ProgressNode::CurrentDifficultyOnLocation()) &&
           BalanceNode::IsEnoughResources(upgrade.GetPrice(data.level + 1, isEvent));
}

void UpgradesNode::Grant(const UpgradeGrant& grant) {
    const HotelUpgradeBase* upgrade = FindUpgrade(grant.hotel, grant.type, grant.number);
    UpgradeSaveToken* data = upgrade ? FindRecord(grant) : nullptr;
    if (!data) return Log::Info<UpgradesNode>("Nobody has " + EnumName(grant.type) + " of " + EnumName(grant.hotel) + " any more");
    // Doesn't lower a level and stays within the config: with 5 levels a grant of 7 gives 4, and a
    // grant of 2 leaves level 3 alone. Repeating a grant therefore doesn't raise the level
    // further.
    data->level = std::max(data->level, std::min(grant.level, upgrade->GetMaxLevel() - 1));
    // Has to follow the new level, because both the check and NextLevel read it from the record.
    if (IsDeliveryOutdated(*data)) ReplaceDelivery(*data, NextLevel(grant.hotel, grant.type, grant.number).level, *upgrade);
    EventsController::Fire(UpgradeObtainedEvent{.upgradeType = grant.type, .hotelName = grant.hotel, .upgradeNumber = grant.number});
    // The record belongs to one of two nodes, and the one that holds it must be saved.
    if (grant.event == GameEventName::None) Save();
    else GameEventsNode::Save();
}

// Builds a grant for the level after the present one without applying it. The level stays 0 if
// there is no such upgrade or record.
UpgradeGrant UpgradesNode::NextLevel(HotelName hotel, HotelUpgradeType type, int number, GameEventName event) {
    const GameEventSaveToken* run = event == GameEventName::None ? nullptr : GameEventsNode::GetRunOfEvent(event);
    const LocationsDataContainer* own = run ? nullptr : ProgressNode::GetLocationDataByName(hotel);
    // The hotel's own progress sets the difficulty; for a run of an event, or without progress, it
    // is the starting one.
    const LevelDifficulty difficulty = own && own->LocationProgress ? own->LocationProgress->Difficulty : LevelDifficulty::Starting;
    UpgradeGrant next{hotel, type, number, 0, event, run ? run->eventCounter : 0};
    const HotelUpgradeBase* upgrade = FindUpgrade(hotel, type, number);
    const UpgradeSaveToken* data = upgrade ? FindRecord(next) : nullptr;
    // Capped at the top of the difficulty: with 5 levels, level 4 gives 4 again. A result that
    // isn't above the present level means that there is nothing left to get.
    if (data) next.level = std::min(data->level + 1, upgrade->GetMaxLevelInDifficulty(difficulty) - 1);
    return next;
}

void UpgradesNode::StartUpgradeDelivery(HotelUpgradeType type, int number) {
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    // The hotel's own record even while an event is open there, since the timer's callback will
    // look for it in the same place.
    UpgradeSaveToken* data = FindOwn(hotel, type, number);
    const HotelUpgradeBase* upgrade = FindUpgrade(hotel, type, number);
    // The last level has no successor to deliver: with 5 levels it stops at 4.
    if (!data || !upgrade || data->level + 1 >= upgrade->GetMaxLevel()) return;
    const TimeSpan delivery = TimeSpan::FromMinutes(upgrade->GetDeliveryTime(data->level + 1));
    // The callback gets the key and not the pointer, because the record may move in its vector
    // before the time is up.
    data->deliveryTimer = node_timers::Start(TimeHelper::Now() + delivery, Bind<&OnDeliveryEnded>(hotel, type, number));
    data->isDelivering = true;
    // Remembers the target, so that Grant can tell when another source has already brought this
    // level.
    data->deliveredLevel = data->level + 1;
    EventsController::Fire(UpgradeDeliveryStartedEvent{.upgradeType = type, .hotelName = hotel, .upgradeNumber = number});
    // Asked for before Save, since it is the next save that it concerns.
    CloudSaveController::ForceNextSaveToUpload();
    Save();
}

void UpgradesNode::OnDeliveryEnded(HotelName hotel, HotelUpgradeType type, int number) {
    UpgradeSaveToken* data = FindOwn(hotel, type, number);
    // The record is looked up anew, and a call for a timer that isn't ready changes nothing.
    if (!data || !node_timers::IsReady(data->deliveryTimer)) return;
    // Without the timer but still marked as delivering, the upgrade is ready to receive. Its level
    // doesn't rise until the player takes it.
    data->deliveryTimer = nullptr;
    EventsController::Fire(UpgradeDeliveryCompletedEvent{.hotelName = hotel, .upgradeType = type, .upgradeNumber = number});
    CloudSaveController::ForceNextSaveToUpload();
    Save();
}

bool UpgradesNode::HaveAnyReadyDelivery(HotelName hotel) {
    const HotelUpgradesSaveToken* data = FindOrSay(hotel);
    if (!data) return false;
    for (const UpgradeSaveToken& upgrade : data->UpgradesData) {
        if (!upgrade.IsReadyToReceive()) continue;
        LogInfo(EnumName(hotel) + ", " + EnumName(upgrade.upgradeType) + ", " + std::to_string(upgrade.numberOfSameUpgradeType) +
                " === upgrade ready");
        return true;
    }
    return false;
}

// Returns copies. Without withLevelUp it is a mere question: the records stay ready and can be
// asked for again.
std::vector<UpgradeSaveToken> UpgradesNode::ReceiveDeliveredUpgrades(HotelName hotel, bool withLevelUp) {
    std::vector<UpgradeSaveToken> received;
    if (const HotelUpgradesSaveToken* data = FindOrSay(hotel))
        std::ranges::copy_if(data->UpgradesData, std::back_inserter(received), &UpgradeSaveToken::IsReadyToReceive);
    if (!withLevelUp) return received;
    for (UpgradeSaveToken& upgrade : received) {
        // Older saves don't say which level was on its way, so for them it is the one after the
        // present.
        const int level = upgrade.deliveredLevel > 0 ? upgrade.deliveredLevel : upgrade.level + 1;
        const UpgradeGrant delivered{hotel, upgrade.upgradeType, upgrade.numberOfSameUpgradeType, level};
        // Cleared before the grant. Otherwise the raised level would make this very delivery look
        // outdated, and Grant would replace it or pay it back. The record surely exists, as it was
        // copied from this hotel's list a moment ago.
        FindRecord(delivered)->isDelivering = false;
        Grant(delivered);
        // The copy dates from before the grant, so it is refreshed for the caller to see the new
        // level.
        upgrade = *FindRecord(delivered);
    }
    return received;
}

// Zero if no delivery qualifies, which covers both no timers and timers with a minute or less to
// go.
TimeSpan UpgradesNode::GetClosestDeliveryTime(bool trackOnlyLastHotel) {
    const UpgradeSaveToken* closest = nullptr;
    for (const HotelUpgradesSaveToken& hotel : Data().UpgradesData) {
        if (trackOnlyLastHotel && hotel.HotelName != ProgressNode::GetLastOpenedLocation()) continue;
        for (const UpgradeSaveToken& upgrade : hotel.UpgradesData) {
            // A delivery with exactly one minute left is skipped as well; the next closest one is
            // reported instead.
            if (!upgrade.deliveryTimer || upgrade.deliveryTimer->LeftTime() <= TimeSpan(0, 1, 0)) continue;
            if (!closest || upgrade.deliveryTimer->EventInvokeTime < closest->deliveryTimer->EventInvokeTime) closest = &upgrade;
        }
    }
    if (!closest) return {};
    const TimeSpan left = closest->deliveryTimer->LeftTime();
    LogInfo("Closest upgrade delivery, that more than 1 minute, in " + left.ToString() + ". Info: " + EnumName(closest->upgradeType) + ", " +
            std::to_string(closest->numberOfSameUpgradeType));
    return left;
}

// Walks on from the saved step and returns the first advice that is reached and not yet followed,
// or null. It isn't a pure question: steps that turn out to be fulfilled are saved as passed.
const Recommendation* UpgradesNode::CheckForRecommendation() {
    if (GameEventsNode::IsInsideEvent()) return nullptr;  // it is about the hotel's own upgrades
    const HotelName hotel = ProgressNode::CurrentSelectedLocation();
    const HotelUpgradesAsset* upgrades = HotelUpgradesAsset::Current.Get();
    HotelUpgradesSaveToken* data = GetUpgradesDataForHotel(hotel);
    if (!upgrades || !data) return nullptr;
    const int passed = ProgressNode::GameProgressStats().LocationTotalLevel;
    const std::vector<Recommendation>& advice = upgrades->upgradeRecommendations;
    for (std::size_t step = static_cast<std::size_t>(data->RecommendationStep); step < advice.size(); step++) {
        // Ends the search at the first advice that is too early, so the list has to be in order of
        // progress.
        if (passed < advice[step].locationProgress) return nullptr;
        const UpgradeSaveToken* upgrade = GetDataForUpgrade(hotel, advice[step].upgradeType, advice[step].upgradeNumber);
        // Passes over it without moving the saved step, so that it is looked at again next time.
        if (upgrade && upgrade->isDelivering) continue;  // nothing more can be done about it now
        if (upgrade && upgrade->level < advice[step].recommendedLevel) return &advice[step];
        // The saved step moves only while there is no gap. With steps 0 and 1 fulfilled it goes to
        // 2; with 0 still being delivered and 1 fulfilled it stays at 0. An upgrade without a
        // record counts as fulfilled.
        if (step == static_cast<std::size_t>(data->RecommendationStep)) IncreaseRecommendationStep(hotel);
    }
    return nullptr;
}

void UpgradesNode::IncreaseRecommendationStep(HotelName hotel) {
    if (HotelUpgradesSaveToken* data = Find(hotel)) data->RecommendationStep++;
    Save();
}

void UpgradesNode::CheckForConfigUpdates(HotelName hotel, const HotelUpgradesAsset& upgrades) {
    if (!Find(hotel)) {
        LogInfo("*** New hotel data for " + EnumName(hotel) + " was created! ***");
        // May move the other hotels in memory, so pointers to rows taken before this call are no
        // longer valid.
        Data().UpgradesData.push_back({hotel, {}, 0});
    }
    FitTo(upgrades, Find(hotel)->UpgradesData);
    Save();
}

// Each upgrade has its record, at a level that there is.
void UpgradesNode::FitTo(const HotelUpgradesAsset& upgrades, std::vector<UpgradeSaveToken>& list) {
    for (const HotelUpgradeBase* upgrade : upgrades.setOfUpgradesForHotel) {
        if (!upgrade) continue;
        if (UpgradeSaveToken* saved = FindIn(list, upgrade->upgradeType, upgrade->upgradeNumberId)) {
            // If the config now has 4 levels, a saved level of 5 becomes 3, the highest that still
            // has data.
            saved->level = std::min(saved->level, upgrade->GetMaxLevel() - 1);
            continue;
        }
        // Can move the records of this list, so a pointer to one has to be fetched after this
        // call.
        list.push_back({upgrade->upgradeType, upgrade->upgradeNumberId, 0, nullptr, false});
        LogInfo("*** upgrade data: " + EnumName(upgrade->upgradeType) + " of " + EnumName(upgrades.hotelName) + " was created! ***");
    }
}

void UpgradesNode::CheckAfterOffline() {
    // Timers get their handler bound again, with the key taken from the record, just as
    // StartUpgradeDelivery bound it.
    for (HotelUpgradesSaveToken& hotel : Data().UpgradesData)
        for (UpgradeSaveToken& upgrade : hotel.UpgradesData)
            node_timers::Restart(upgrade.deliveryTimer,
                                 Bind<&OnDeliveryEnded>(hotel.HotelName, upgrade.upgradeType, upgrade.numberOfSameUpgradeType));
}
