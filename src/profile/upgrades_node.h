#pragma once

#include <vector>

#include "engine/base/date_time.h"
#include "profile/profile_node.h"
#include "profile/upgrade_grant.h"
#include "profile/upgrade_save_token.h"

class HotelUpgradeBase;
class HotelUpgradesAsset;
struct Recommendation;

struct UpgradesDataContainer {
    std::vector<HotelUpgradesSaveToken> UpgradesData;

    DESCRIBE(UpgradesDataContainer, (), (UpgradesData))
};

// The levels of the hotels' upgrades, and their deliveries.
class UpgradesNode : public ProfileNode<UpgradesDataContainer, UpgradesNode> {
public:
    static UpgradesDataContainer GetDefaultData() { return {}; }
    static void Repair(UpgradesDataContainer& data);
    static void Join(UpgradesDataContainer& ours, const UpgradesDataContainer& theirs);
    static void JoinList(std::vector<UpgradeSaveToken>& ours, const std::vector<UpgradeSaveToken>& theirs);  // of a hotel or a live event

    // What is open to the player: inside a live event of this hotel that event's, otherwise the hotel's own. Or none.
    static UpgradeSaveToken* GetDataForUpgrade(HotelName hotel, HotelUpgradeType type, int number);
    static UpgradeSaveToken* GetDataForUpgrade(const HotelUpgradeBase& upgrade);  // in the hotel where he is
    static UpgradeSaveToken* GetDataForUpgradeFromList(std::vector<UpgradeSaveToken>& list, HotelUpgradeType type, int number);
    static HotelUpgradesSaveToken* GetUpgradesDataForHotel(HotelName hotel);  // or none

    static bool IsOpen(const HotelUpgradeBase& upgrade);  // to the player, in the hotel or in its live event
    static bool CanBuyUpgrade(const HotelUpgradeBase& upgrade, const UpgradeSaveToken& data, bool isEvent);

    // The only way in which upgrades rise, whoever sold or gave them. What the player has already stays.
    static void Grant(const UpgradeGrant& grant);
    // The next level of a hotel's own upgrade or of its live event's, as far as it can be bought there.
    static UpgradeGrant NextLevel(HotelName hotel, HotelUpgradeType type, int number, GameEventName event = GameEventName::None);
    static void LevelUpUpgrade(HotelName hotel, HotelUpgradeType type, int number) { Grant(NextLevel(hotel, type, number)); }

    // Deliveries: on the way, arrived, received.
    static void StartUpgradeDelivery(HotelUpgradeType type, int number);
    static void OnDeliveryEnded(HotelName hotel, HotelUpgradeType type, int number);
    static bool HaveAnyReadyDelivery(HotelName hotel);
    static std::vector<UpgradeSaveToken> ReceiveDeliveredUpgrades(HotelName hotel, bool withLevelUp);
    static TimeSpan GetClosestDeliveryTime(bool trackOnlyLastHotel);  // more than a minute away; zero if there is none

    // What the player should buy next in this hotel, or none.
    static const Recommendation* CheckForRecommendation();
    static void IncreaseRecommendationStep(HotelName hotel);

    // Adds what the hotel's set has and the save hasn't.
    static void CheckForConfigUpdates(HotelName hotel, const HotelUpgradesAsset& upgrades);
    static void FitTo(const HotelUpgradesAsset& upgrades, std::vector<UpgradeSaveToken>& list);
    static void CheckAfterOffline();
};
