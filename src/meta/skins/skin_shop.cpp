/*
 * Works out how a skin can be had now, puts that into words and carries out the purchase.
 * GetActualObtainWayData picks one of the ways in the skin's config, and the price, the currency
 * and the availability are then all read from that way, so a caller should pick once and pass the
 * same way to each function. BuySkin ends in one of three places: the offer's window, a store
 * purchase, or a payment from the balance that unlocks the skin.
 */
#include "meta/skins/skin_shop.h"

#include "engine/base/application.h"
#include "engine/core/enums.h"
#include "engine/ui/localization.h"
#include "framework/config/skins_config.h"
#include "framework/windows/ui_manager.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/purchases_manager.h"
#include "meta/store/products.h"
#include "meta/store/shop_window.h"
#include "profile/balance_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_manager.h"

namespace {

// In the store that this device buys from.
const std::string& ProductId(const SkinObtainWayData& way) {
    return Application::GetPlatform() == Platform::Android ? way.androidProductId : way.iosProductId;
}

bool IsOffered(const SkinData& skin) { return PurchasesNode::GetOfferTimerInfo(skin.skinObtainWay.offerNames); }

void BuyForMoney(const SkinObtainWayData& way, const std::string& characterName, const SkinData& skin) {
    auto* product = UniversalInapp::Find(ProductId(way));
    if (!product) return;
    // The product has to know its skin before the purchase starts, because BuySkin returns right
    // after this and doesn't unlock anything on this path.
    product->SetSkinInapp(characterName, skin.skinName);
    PurchasesManager::BuyProduct(*product);
}

}  // namespace

// For a skin that comes with an offer, the result changes over time: howToUnlockOffer before any
// of its offers was activated, skinObtainWay while one is running, and howGetSkinWithoutOffer once
// they have ended. Any other skin has just skinObtainWay.
const SkinObtainWayData& GetActualObtainWayData(const SkinData& skin) {
    if (skin.skinObtainWay.skinObtainWayType != SkinObtainWayType::BuyOffer || IsOffered(skin)) return skin.skinObtainWay;
    return PurchasesNode::IsOneOfOffersOnceActivated(skin.skinObtainWay.offerNames) ? skin.howGetSkinWithoutOffer : skin.howToUnlockOffer;
}

ResourceType GetSellResourceType(const SkinObtainWayData& way) {
    switch (way.skinObtainWayType) {
        case SkinObtainWayType::BuyForGold: return ResourceType::Gold;
        case SkinObtainWayType::BuyForGems: return ResourceType::Gems;
        case SkinObtainWayType::BuyForReal: return ResourceType::DirectedInapp;
        default:                            return ResourceType::Unknown;
    }
}

bool IsForSale(const SkinObtainWayData& way) {
    // Only real money depends on the store, so every other way passes. Whether the player has
    // enough gold or gems is left to BuySkin.
    return way.skinObtainWayType != SkinObtainWayType::BuyForReal || PurchasesManager::IsForSale(ProductId(way));
}

// Gives the bare value; the sentence around it comes from GetObtainText. A way that isn't listed
// gives an empty string.
std::string GetTargetString(const SkinObtainWayData& way) {
    switch (way.skinObtainWayType) {
        case SkinObtainWayType::BuyForGold:      return std::to_string(way.goldAmount);
        case SkinObtainWayType::BuyForGems:      return std::to_string(way.crystalsAmount);
        case SkinObtainWayType::BuyForReal:      return PurchasesManager::GetPriceString(ProductId(way));
        case SkinObtainWayType::BuyOffer:        return Localization::Get("SkinsWindow/OpenOffer");
        case SkinObtainWayType::WinLevel:        return std::to_string(way.OpenAtLevel.LevelInHardness());
        case SkinObtainWayType::UnlockLocation:  return Localization::Get("LocationsTab/" + EnumName(way.hotelName));
        case SkinObtainWayType::DailyLogin:      return std::to_string(way.dailyLoginAmount);
        case SkinObtainWayType::LevelsCompleted: return std::to_string(way.levelsCompletedCount);
        default:                                 return "";
    }
}

std::string GetObtainText(const SkinData& skin) {
    const bool isForOffer = skin.skinObtainWay.skinObtainWayType == SkinObtainWayType::BuyOffer;
    // Doesn't look at the timers, unlike GetActualObtainWayData: a skin that comes with an offer
    // is always explained by how to reach the offer, even while it is running.
    const SkinObtainWayData& way = isForOffer ? skin.howToUnlockOffer : skin.skinObtainWay;
    if (way.skinObtainWayType == SkinObtainWayType::None) return "";  // it is there from the start
    // The name of the type is part of the key: WinLevel leads to "SkinsWindow/WinLevelObtainText",
    // with the level as its parameter.
    return Localization::Format("SkinsWindow/" + EnumName(way.skinObtainWayType) + "ObtainText", GetTargetString(way));
}

void BuySkin(const std::string& characterName, const SkinData& skin) {
    const SkinObtainWayData& way = GetActualObtainWayData(skin);
    if (way.skinObtainWayType == SkinObtainWayType::BuyOffer) {
        MenuUIController* menu = MenuUIController::Instance();
        // Without a menu or a running offer the press has no effect.
        if (menu && IsOffered(skin)) menu->OnOffersButtonClicked(PurchasesNode::GetAvailableOfferId(skin.skinObtainWay.offerNames));
        return;
    }
    const ResourceType money = GetSellResourceType(way);
    if (money == ResourceType::DirectedInapp) return BuyForMoney(way, characterName, skin);
    // A skin that is won, by a level or by logging in for instance, has no price, so nothing
    // happens.
    if (money == ResourceType::Unknown) return;
    // Only gold and gems get this far, so two cases are enough.
    const int price = money == ResourceType::Gold ? way.goldAmount : way.crystalsAmount;
    // Nothing is taken unless the whole price is covered. Otherwise the shop opens at the currency
    // that is short, and the player has to press buy again afterwards.
    if (!BalanceNode::CanSpend(price, money)) {
        if (ShopWindow* shop = UIManager::Show<ShopWindow>()) shop->SetScrollToCenterByResourceType(money);
        return;
    }
    BalanceNode::RemoveResource(price, money);
    SkinsManager::OpenSkin(characterName, skin.skinName);
}
