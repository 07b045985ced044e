#pragma once

#include <string>

#include "engine/core/ref.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/resource_type.h"

class IProduct;
class SceneObject;

// Offers and purchases for real money.

struct OfferReadyEvent {
    std::string OfferId;
    bool IsReady = false;  // became active, or was disabled
};
struct OfferEndedEvent {
    std::string OfferId;  // its time is up
};
struct OfferPurchasedEvent {
    std::string OfferId;
};
struct OfferReasonCooldownEvent {
    std::string TimerId;
};

struct PurchaseManagerReady {};  // the store answers
struct InAppPurchaseEvent {
    IProduct* product = nullptr;  // bought, and its contents granted
};
struct InGamePurchaseForAnimation {
    SceneObject* ShopItemPos = nullptr;
    ResourceType Resource = ResourceType::Gold;
    int RewardValue = 0;
};
struct InspectorPurchasedEvent {
    HotelName hotelName = HotelName::None;
};
struct ServiceInAppPurchase {
    HotelName hotelName = HotelName::None;
    HotelUpgradeType hotelUpgradeType = HotelUpgradeType::None;
    int upgradeNumber = 0;
};
