/*
 * Holds the player's wallet and is the way through which its amounts change. Adding and removing
 * both end in one function, which books the change in the accountant, moves the amount, tells
 * listeners and saves. A table ties each resource to its field and event; a type without a row
 * can't be changed or spent. Init fills in unknown amounts after loading and brings the accounts
 * in line with the wallet. Spent gems are also summed up, for events about new players.
 */
#include "profile/balance_node.h"

#include <algorithm>
#include <limits>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/global_config.h"
#include "framework/config/rows.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/time/timer_task.h"
#include "profile/analytics_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/join.h"
#include "profile/profile_manager.h"
#include "services/analytics_manager.h"
#include "shared/resource_reward_info.h"

REGISTER(ResourceAccount);
REGISTER(ResourcesAccountant);
REGISTER(BalanceDataContainer);

namespace {

// Where the amount of a resource lies, and which event tells the new one. Likes can't be changed here.
struct Resource {
    ResourceType type;
    int BalanceDataContainer::*amount;
    void (*tell)(int amount);
};
// A new resource needs a row here, or Change ignores it, GetResourceCount returns 0 and CanSpend
// refuses it.
const Resource resources[] = {
    {ResourceType::Gold, &BalanceDataContainer::Coins, [](int amount) { EventsController::Fire(GoldAmountChangedEvent{amount}); }},
    {ResourceType::Gems, &BalanceDataContainer::Gems, [](int amount) { EventsController::Fire(GemsCountChangedEvent{amount}); }},
    {ResourceType::EventGold, &BalanceDataContainer::EventCoins, [](int amount) { EventsController::Fire(EventGoldAmountChanged{amount}); }},
    {ResourceType::Silver, &BalanceDataContainer::SilverCoins, [](int amount) { EventsController::Fire(SilverAmountChangedEvent{amount}); }},
    {ResourceType::Keys, &BalanceDataContainer::Keys, [](int amount) { EventsController::Fire(KeysAmountChangedEvent{amount}); }},
    {ResourceType::Tokens, &BalanceDataContainer::Tokens, [](int amount) { EventsController::Fire(TokensAmountChangedEvent{amount}); }},
};

const Resource* Find(ResourceType type) { return FindRow(resources, &Resource::type, type); }

// An edited save can hold any amount.
int Add(int amount, int change) {
    // The sum is made in a wider type, since int overflow is undefined. 2147483647 plus 1 stays
    // 2147483647 instead of turning negative.
    const long long sum = static_cast<long long>(amount) + change;
    return static_cast<int>(std::clamp<long long>(sum, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// The order matters to listeners: account and amount are already new when the events fire, and the
// save comes last. A change of 0 fires nothing and saves nothing.
void Change(ResourceType type, int delta) {
    const Resource* resource = Find(type);
    if (!resource || delta == 0) return;
    BalanceDataContainer& wallet = BalanceNode::Data();
    wallet.ResourcesAccountant.Change(type, delta);
    wallet.*resource->amount = Add(wallet.*resource->amount, delta);
    resource->tell(wallet.*resource->amount);
    EventsController::Fire(BalanceChangedEvent{});
    BalanceNode::Save();
}

// Analytics that a new player's spending sends, once per device each.
struct HardSpend {
    const char* mark;
    int gems;
    int hours;  // since the first start
};
constexpr HardSpend hardSpends[] = {{"hardspend_20_h3", 20, 3}, {"hardspend_80_h3", 80, 3}, {"hardspend_30_h6", 30, 6}};

void CheckForHardSpend() {
    const std::shared_ptr<TimerTask> counter = AnalyticsNode::Data().NewUserPlayCounter;
    // The timer is gone once a new player's window is over, and then no spending counts here.
    if (!counter) return;
    const TimeSpan passed = counter->TimePassed();
    LogInfo("Passed time from game first start " + passed.ToString());
    for (const HardSpend& spend : hardSpends) {
        // Both limits must hold. 35 gems spent after 5 hours reach only the third row; 85 gems
        // after 2 hours reach all three.
        const bool isReached = BalanceNode::Data().GemsSpend >= spend.gems && passed.TotalHours() < spend.hours;
        // The mark is asked about only when the goal is reached, so an early check can't use it
        // up.
        if (isReached && AnalyticsManager::IsFirstTime(spend.mark)) AnalyticsManager::SendEventHardSpendDuringTimer(spend.mark);
    }
}

}  // namespace

void ResourceAccount::Change(int delta) {
    CurrentValue = Add(CurrentValue, delta);
    if (delta > 0) {
        IncreaseTotal = Add(IncreaseTotal, delta);
        IncreaseTimes++;
    } else if (delta < 0) {
        // The lowest int has no positive counterpart, so it is raised by one before the sign is
        // turned. A delta of -5 simply adds 5.
        DecreaseTotal = Add(DecreaseTotal, -std::max(delta, -std::numeric_limits<int>::max()));
        DecreaseTimes++;
    }
}

ResourceAccount& ResourcesAccountant::GetAccount(ResourceType type) {
    // An account that exists is returned untouched; a missing one is created with just its type
    // set.
    return ResourceAccountsByType.try_emplace(type, ResourceAccount{type}).first->second;
}

std::vector<ResourceAccount> ResourcesAccountant::GetAccountsList() const {
    std::vector<ResourceAccount> accounts;
    for (const auto& [type, account] : ResourceAccountsByType) accounts.push_back(account);
    return accounts;
}

// Amounts are never added up: theirs count only where ours are still unknown.
void BalanceNode::Join(BalanceDataContainer& ours, const BalanceDataContainer& theirs) {
    if (ours.Coins == BalanceDataContainer::Unknown) ours.Coins = theirs.Coins;
    if (ours.Gems == BalanceDataContainer::Unknown) ours.Gems = theirs.Gems;
    join::Any(ours.IsClaimedGemMultiplyPurchase, theirs.IsClaimedGemMultiplyPurchase);
    join::Any(ours.IsMadeFirstPurchase, theirs.IsMadeFirstPurchase);
    join::Greater(ours.IsMadePurchaseBefore30Level, theirs.IsMadePurchaseBefore30Level);
}

BalanceDataContainer BalanceNode::GetDefaultData() {
    const GlobalConfig& config = GlobalConfigManager::Main();
    BalanceDataContainer wallet;
    wallet.Coins = config.InitialCoins;
    wallet.Gems = config.InitialGems;
    wallet.Likes = config.InitialLikes;
    wallet.Tokens = 1;
    // Already known for a new wallet; -1 is the value that CheckForCascadeReward still has to
    // settle.
    wallet.IsMadePurchaseBefore30Level = 0;
    return wallet;
}

int BalanceNode::GetResourceCount(ResourceType type) {
    const Resource* resource = Find(type);
    return resource ? Data().*resource->amount : 0;
}

bool BalanceNode::CanSpend(int value, ResourceType type) {
    // Here the value plays no part: being online is enough.
    if (type == ResourceType::Ads) return Application::HasInternet();
    // A type without a row fails even for a price of 0, which the count alone would let pass.
    return Find(type) && GetResourceCount(type) >= value;
}

bool BalanceNode::IsEnoughResources(const std::vector<ResourceRewardInfo>& price) {
    // An empty price is always affordable.
    return std::all_of(price.begin(), price.end(), [](const ResourceRewardInfo& part) { return CanSpend(part.Value, part.Type); });
}

void BalanceNode::AddResource(int value, ResourceType type) { Change(type, value); }
void BalanceNode::RemoveResource(int value, ResourceType type) {
    // Only a real payment makes the sound; taking away 0 stays silent.
    if (value > 0) SoundFXController::Play(SoundType::ButtonBuy);
    Change(type, -value);
}

void BalanceNode::AddGems(int value) {
    if (value == 0) return;
    // Must come before the change, because the change itself saves, and that is the save meant to
    // be uploaded.
    CloudSaveController::ForceNextSaveToUpload();
    AddResource(value, ResourceType::Gems);
}

void BalanceNode::RemoveGems(int value, bool forceUpload) {
    if (value == 0) return;
    if (forceUpload) CloudSaveController::ForceNextSaveToUpload();
    // Raised before the removal, so that its save covers the new sum, and before the check below,
    // which reads it. Gems taken straight through RemoveResource don't enter this sum.
    Data().GemsSpend = Add(Data().GemsSpend, value);
    RemoveResource(value, ResourceType::Gems);
    CheckForHardSpend();
}

void BalanceNode::Init() {
    BalanceDataContainer& wallet = Data();
    // Unknown amounts have to be replaced first, or the loop below would copy the placeholder into
    // the accounts.
    if (wallet.Coins == BalanceDataContainer::Unknown) wallet.Coins = GlobalConfigManager::Main().InitialCoins;
    if (wallet.Gems == BalanceDataContainer::Unknown) wallet.Gems = GlobalConfigManager::Main().InitialGems;
    // Sets the values directly instead of through Change, so loading doesn't count as income or
    // spending.
    for (const Resource& resource : resources) wallet.ResourcesAccountant.GetAccount(resource.type).CurrentValue = wallet.*resource.amount;
    // Likes have no row in the table and need their own line.
    wallet.ResourcesAccountant.GetAccount(ResourceType::Likes).CurrentValue = wallet.Likes;
}

// A new profile is set to 0. For others only -1 is settled, from whether a first purchase was
// made; a known 0 or 1 stays.
void BalanceNode::CheckForCascadeReward() {
    const int known = Data().IsMadePurchaseBefore30Level;
    if (ProfileManager::Data().IsNew) {
        if (known != 0) ChangePurchaseForCascade(0);
    } else if (known == -1) {
        ChangePurchaseForCascade(Data().IsMadeFirstPurchase ? 1 : 0);
    }
}

void BalanceNode::ChangePurchaseForCascade(int state) {
    Data().IsMadePurchaseBefore30Level = state;
    Save();
}
