/*
 * Describes what can be bought, as rows in four lists: real money products, hotel upgrades, goods
 * paid with a game resource, and bundles. The row types share a base with one reward and an icon,
 * and add how the thing is paid for. The manager gives access to the one config that holds the
 * lists. The store's product objects aren't part of the described data, so they start out null.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/resource_type.h"

class IProduct;
class Picture;

enum class InappType { Resource, NoAds, Universal, Subscription, MoneyBox };
DESCRIBE_ENUM(InappType, Resource, NoAds, Universal, Subscription, MoneyBox);

// What the shop sells.
struct Inapp {
    float Reward = 0;
    ResourceType RewardResourceType = ResourceType::Gems;
    Ref<Picture> Icon;

    DESCRIBE(Inapp, (), (Reward, RewardResourceType, Icon))
};

struct RealMoneyInapp : Inapp {
    std::string ShopId;  // the store's
    std::string DefaultPrice;
    float FixedDollarPrice = 0;
    ::InappType InappType = ::InappType::Resource;
    // Not in DESCRIBE below, so the config's data can't fill it; it is null until code assigns it.
    std::shared_ptr<IProduct> Product;

    DESCRIBE(RealMoneyInapp, (Inapp), (ShopId, DefaultPrice, FixedDollarPrice, InappType))
};

struct BundleInApp : Inapp {
    std::string Name, ShopId, DefaultPrice;
    float FixedDollarPrice = 0;
    // These amounts come on top of the single Reward that the base already has, as a bundle can
    // give several things.
    int Gems = 0, ZavivUdivez = 0, Candies = 0, Wand = 0;
    int InfintyHearts = 0;  // hours
    bool IsPlayerChoise = false, IsBestOffer = false;
    std::shared_ptr<IProduct> Product;

    DESCRIBE(BundleInApp, (Inapp), (Name, ShopId, DefaultPrice, FixedDollarPrice, Gems, ZavivUdivez, Candies, InfintyHearts, Wand, IsPlayerChoise, IsBestOffer))
};

// An upgrade of a hotel.
struct HotelServiceInApp : Inapp {
    std::string ShopId, DefaultPrice;
    ::HotelName HotelName = ::HotelName::WestRoad;
    // Type and number belong together with the hotel: numbers count within a type, so
    // UpgradeNumber alone doesn't tell which upgrade is meant.
    HotelUpgradeType UpgradeType = HotelUpgradeType::None;
    int UpgradeNumber = 0;
    std::shared_ptr<IProduct> Product;

    DESCRIBE(HotelServiceInApp, (Inapp), (ShopId, DefaultPrice, HotelName, UpgradeType, UpgradeNumber))
};

// Paid with another resource, not in the store.
struct GameResourceInapp : Inapp {
    // What is paid, while the inherited RewardResourceType is what is gained: the defaults trade
    // gold for gems.
    ResourceType PriceResourceType = ResourceType::Gold;
    int Price = 0;

    DESCRIBE(GameResourceInapp, (Inapp), (PriceResourceType, Price))
};

struct InappConfig : Config {
    std::vector<RealMoneyInapp> RealInApps;
    std::vector<HotelServiceInApp> HotelServiceInApps;
    std::vector<GameResourceInapp> ResourceInApps;
    std::vector<BundleInApp> Bundles;

    DESCRIBE(InappConfig, (Config), (RealInApps, HotelServiceInApps, ResourceInApps, Bundles))
};

class InappConfigManager : public SheetSingleton<InappConfig, InappConfigManager> {
public:
    // Searches RealInApps only, so the ShopId of a bundle or a hotel upgrade gives null here.
    static const RealMoneyInapp* GetRealMoneyInappById(const std::string& shopId);  // or none

private:
    DESCRIBE(InappConfigManager, (SheetParserContainer), (_localInstance))
};
