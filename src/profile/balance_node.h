#pragma once

#include <map>
#include <vector>

#include "profile/profile_node.h"
#include "shared/resource_type.h"

struct ResourceRewardInfo;

// What came in and went out of one resource.
struct ResourceAccount {
    ::ResourceType ResourceType = ::ResourceType::Unknown;
    int CurrentValue = 0;
    int IncreaseTotal = 0, IncreaseTimes = 0;
    int DecreaseTotal = 0, DecreaseTimes = 0;

    void Change(int delta);

    DESCRIBE(ResourceAccount, (), (ResourceType, CurrentValue, IncreaseTotal, IncreaseTimes, DecreaseTotal, DecreaseTimes))
};

struct ResourcesAccountant {
    std::map<ResourceType, ResourceAccount> ResourceAccountsByType;

    ResourceAccount& GetAccount(ResourceType type);  // a new one if missing
    void Change(ResourceType type, int delta) { GetAccount(type).Change(delta); }
    std::vector<ResourceAccount> GetAccountsList() const;

    DESCRIBE(ResourcesAccountant, (), (ResourceAccountsByType))
};

struct BalanceDataContainer {
    static constexpr int Unknown = -1;  // a save without this amount

    int Coins = Unknown;
    int EventCoins = 0;
    int SilverCoins = 0;
    int Gems = Unknown;
    int Likes = 0;
    int Keys = 0;    // of the permanent hotel
    int Tokens = 0;  // of the lift game
    bool IsClaimedGemMultiplyPurchase = false;  // the first gems came double
    bool IsMadeFirstPurchase = false;
    int IsMadePurchaseBefore30Level = -1;  // -1: unknown, from a save that is older than this field
    int GemsSpend = 0;
    ::ResourcesAccountant ResourcesAccountant;

    DESCRIBE(BalanceDataContainer, (), (Coins, EventCoins, SilverCoins, Gems, Likes, Keys, Tokens, IsClaimedGemMultiplyPurchase,
                                        IsMadeFirstPurchase, IsMadePurchaseBefore30Level, GemsSpend, ResourcesAccountant))
};

// The wallet. Gold, gems, event gold, silver, keys and tokens can be added, removed and spent; other resources are
// ignored. Who removes has asked CanSpend before: a wallet can go below zero.
class BalanceNode : public ProfileNode<BalanceDataContainer, BalanceNode> {
public:
    static BalanceDataContainer GetDefaultData();
    static void Join(BalanceDataContainer& ours, const BalanceDataContainer& theirs);

    static int GetResourceCount(ResourceType type);
    static bool CanSpend(int value, ResourceType type);  // a video can be paid with whenever there is internet
    static bool IsEnoughResources(const std::vector<ResourceRewardInfo>& price);

    static void AddResource(int value, ResourceType type);
    static void RemoveResource(int value, ResourceType type);
    static void AddGems(int value);
    static void RemoveGems(int value, bool forceUpload);

    // Brings the books in line with the amounts, after each load.
    static void Init();

    // Whether the player paid before the cascade reward opened.
    static void CheckForCascadeReward();
    static void ChangePurchaseForCascade(int state);
};
