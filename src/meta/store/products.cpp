/*
 * Gives the player what was paid for: each product's OnPurchaseCompleted writes to the profile
 * nodes and sets the purchase marks. A UniversalInapp can sell different goods under one store id,
 * so a Set method has to choose the target before the purchase. SaveTarget turns that choice into
 * text, and WithTarget builds a separate product from the text, so that the right goods can be
 * given later. InappMoneyBox uses the same pair to fix its number of gems.
 */
#include "meta/store/products.h"

#include <nlohmann/json.hpp>

#include "engine/base/numbers.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/inapp_config.h"
#include "framework/config/permanent_hotel_config.h"
#include "framework/config/reward_configs.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "meta/offers/offer_upgrades.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/purchase_marks.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/decorations_node.h"
#include "profile/immortality_node.h"
#include "profile/money_box_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_manager.h"
#include "profile/skins_node.h"
#include "profile/upgrades_node.h"

REGISTER(BasicProduct);
REGISTER(InappResource);
REGISTER(InappInspector);
REGISTER(InappSkin);
REGISTER(InappDecoration);
REGISTER(InappPermanentHotelDecoration);
REGISTER(InappToken);
REGISTER(InappOffer);

namespace {

using namespace purchase_marks;

void AddBoosters(BoosterType type, int count) {
    BoostersNode::AddBooster(type, count, 0);
    AnalyticsNode::AddPurcasedBoostersStat(count);
}

// What a universal product can sell, to be kept as text.
struct TargetKind {
    UniversalInapp::UniversalInappType type;
    // The cast in Kind is unchecked, so the product passed here must really be of the entry's own
    // class.
    void (*write)(const BasicProduct& product, Json& json);
    std::shared_ptr<BasicProduct> (*read)(const Json& json);
};
template <class T>
constexpr TargetKind Kind(UniversalInapp::UniversalInappType type) {
    // The lambdas capture nothing and so convert to plain function pointers, which lets the table
    // be constexpr.
    return {
        type,
        [](const BasicProduct& product, Json& json) { ToJson(static_cast<const T&>(product), json); },
        [](const Json& json) -> std::shared_ptr<BasicProduct> { return std::make_shared<T>(FromJson<T>(json, "a purchase")); },
    };
}
using enum UniversalInapp::UniversalInappType;
// Each type passed to Sell needs an entry here, because SaveTarget uses what FindKind returns
// without testing it. A new kind of target means a new row.
constexpr TargetKind targetKinds[] = {Kind<InappOffer>(SpecialOffer), Kind<InappDecoration>(Decoration), Kind<InappSkin>(Skin),
                                      Kind<InappResource>(Gems),      Kind<InappInspector>(Inspector),   Kind<InappToken>(Token),
                                      Kind<InappPermanentHotelDecoration>(PermanentHotelDecoration)};

const TargetKind* FindKind(UniversalInapp::UniversalInappType type) {
    const auto found = std::ranges::find(targetKinds, type, &TargetKind::type);
    // Null for a type that isn't in the table, which WithTarget relies on when it reads saved
    // text.
    return found == std::end(targetKinds) ? nullptr : &*found;
}

}  // namespace

// Only gems count as a first purchase.
void InappResource::OnPurchaseCompleted(const StoreProduct&, bool) {
    // Other resources go straight to the balance and leave IsMadeFirstPurchase alone.
    if (_resourceToAdd != ResourceType::Gems) {
        BalanceNode::AddResource(_countToAdd, _resourceToAdd);
    } else {
        BalanceNode::Data().IsMadeFirstPurchase = true;
        if (_isNeverDoubled)
            BalanceNode::AddGems(_countToAdd);
        else
            AddPaidGems(_countToAdd);
    }
    MarkForCascade();
}

// Gems sold as gems_prod_1 give "Gems_gems_prod_1".
std::string InappResource::PurchaseKey() const { return EnumName(_resourceToAdd) + "_" + ProductId(); }

// The gem count goes to the base class, which grants it, and is also kept as an int for the
// statistics.
InappBundle::InappBundle(const BundleInApp& bundle)
    : InappResource(bundle.ShopId, static_cast<float>(bundle.Gems), ResourceType::Gems),
      gems(bundle.Gems),
      superBoosters(bundle.ZavivUdivez),
      candies(bundle.Candies),
      wands(bundle.Wand),
      hoursOfLives(bundle.InfintyHearts) {}

void InappBundle::OnPurchaseCompleted(const StoreProduct& product, bool silent) {
    // The base call grants the gems and sets the marks, so the bundle only adds the rest.
    InappResource::OnPurchaseCompleted(product, silent);
    AnalyticsNode::AddPurcasedResourseStat(gems, ResourceType::Gems);
    AddBoosters(BoosterType::ZavivUdivez, superBoosters);
    AddBoosters(BoosterType::Candies, candies);
    AddBoosters(BoosterType::Wand, wands);
    // The node takes seconds: 2 hours become 7200. A bundle without lives skips the call.
    if (hoursOfLives > 0) ImmortalityNode::BecomeImmortal(hoursOfLives * 3600);
}

// Once a count is fixed, it is saved again unchanged; otherwise the present contents are taken.
// Gems collected after that don't alter what was sold.
std::string InappMoneyBox::SaveTarget() const { return std::to_string(_gems.value_or(MoneyBoxNode::Data().moneyBoxGemCount)); }

std::shared_ptr<IProduct> InappMoneyBox::WithTarget(const std::string& saved) const {
    // The count goes into a copy, so this product keeps following the current contents of the box.
    auto sold = std::make_shared<InappMoneyBox>(*this);
    sold->_gems = NumberFrom<int>(saved);
    return sold;
}

void InappMoneyBox::OnPurchaseCompleted(const StoreProduct&, bool) {
    MarkFirstPurchase();
    // The count is the one that WithTarget restored. A product without one opens the box for 0
    // gems.
    MoneyBoxNode::OpenMoneyBox(_gems.value_or(0));
    MarkForCascade();
}

void InappService::OnPurchaseCompleted(const StoreProduct&, bool) {
    UpgradesNode::LevelUpUpgrade(hotelName, hotelUpgradeType, upgradeNumber);
    // Fired after the upgrade, so listeners already find the new level.
    EventsController::Fire(ServiceInAppPurchase{hotelName, hotelUpgradeType, upgradeNumber});
    MarkForCascade();
}

// The upgrade number isn't part of the key: all steps of one service in a hotel share it.
std::string InappService::PurchaseKey() const { return "Hotel-" + EnumName(hotelName) + "_" + EnumName(hotelUpgradeType) + "_Service"; }

void InappInspector::OnPurchaseCompleted(const StoreProduct&, bool) {
    MarkFirstPurchase();
    PurchasesNode::PurchaseOffInspector(inspectorLocation);
}

std::string InappInspector::PurchaseKey() const { return "Inspector_" + EnumName(inspectorLocation); }

void InappSkin::OnPurchaseCompleted(const StoreProduct&, bool) {
    // The skin is opened, then put on, and only then announced, because the event carries the
    // character's current skin data.
    SkinsManager::OpenSkin(_characterName, _skinName);
    SkinsNode::SetCharacterSkin(_characterName, _skinName);
    EventsController::Fire(SkinsWindowSkinSelectedEvent{SkinsManager::GetCurrentSkinData(_characterName), true});
    MarkFirstPurchase();
}

void InappDecoration::OnPurchaseCompleted(const StoreProduct&, bool) {
    DecorationsNode::BuySkin(_hotel, _decorationType, _skinNumber);
    DecorationsNode::CountWay(ResourceType::DirectedInapp);
    MarkForCascade();
    MarkFirstPurchase();
}

// Whether or not the screen that sold it is still open.
void InappPermanentHotelDecoration::OnPurchaseCompleted(const StoreProduct&, bool) {
    MarkFirstPurchase();
    // Zone and decoration are looked up from their saved numbers, so nothing of the selling screen
    // is needed. If either is gone from the config, only the first purchase is marked.
    const PermanentHotelConfig& hotel = PermanentHotelConfig::Instance();
    DecorationsNode::UpdatePermanentHotelDataSet(hotel);
    const PermanentZoneConfig* zone = hotel.FindZone(_zone);
    const auto* decoration = zone ? zone->FindDecoration(_decorationType) : nullptr;
    // Counted only when ObtainPermanentHotelSkin reports success.
    if (decoration && DecorationsNode::ObtainPermanentHotelSkin(zone->Zone, *decoration, _skinNumber)) DecorationsNode::CountWay(ResourceType::DirectedInapp);
}

void InappToken::OnPurchaseCompleted(const StoreProduct&, bool) {
    MarkFirstPurchase();
    BalanceNode::AddResource(1, ResourceType::Tokens);
}

UniversalInapp* UniversalInapp::Find(const std::string& productId) {
    auto* product = dynamic_cast<UniversalInapp*>(PurchasesManager::Get(productId));
    // A missing config row is only logged; the product is returned all the same. Callers must
    // expect null for an id that is unknown or belongs to another class of product.
    if (!FindRow(InappConfigManager::Main().RealInApps, &RealMoneyInapp::ShopId, productId))
        Log::Error<PurchasesManager>("data/configs/InappConfigManager.json has no product \"" + productId + "\"");
    return product;
}

std::string UniversalInapp::OfferId() const {
    // The cast gives null both without a target and for a target of another kind, so either yields
    // an empty id.
    const auto* offer = dynamic_cast<const InappOffer*>(_currentProduct.get());
    return offer ? offer->OfferId() : "";
}

void UniversalInapp::SetOfferInapp(const std::string& offer, const std::string& placement) {
    const SpecialOfferConfig* config = SpecialOffersMediator::FindOffer(offer);
    // The upgrades are worked out now, when the offer is chosen, and travel with the target. An
    // unknown offer gets an empty list.
    Sell<InappOffer>(SpecialOffer, offer, placement, config ? UpgradesOf(config->OfferInfo) : std::vector<UpgradeGrant>());
}
void UniversalInapp::SetDecorationInapp(HotelName hotel, int decorationType, int skinNumber, const std::string& productKey) {
    Sell<InappDecoration>(Decoration, hotel, decorationType, skinNumber, EnumName(hotel) + "_" + productKey);
}
void UniversalInapp::SetSkinInapp(const std::string& characterName, const std::string& skinName) { Sell<InappSkin>(Skin, characterName, skinName); }
// The true asks for gems that are never doubled, so they are added exactly as counted.
void UniversalInapp::SetGemsInapp(float gems) { Sell<InappResource>(Gems, gems, ResourceType::Gems, true); }
void UniversalInapp::SetInspectorInapp(HotelName hotel) { Sell<InappInspector>(Inspector, hotel); }
void UniversalInapp::SetPermanentHotelDecorationInapp(int zoneType, int decorationType, int skinNumber, const std::string& productKey) {
    Sell<InappPermanentHotelDecoration>(PermanentHotelDecoration, zoneType, decorationType, skinNumber, "PermanentHotel_" + productKey);
}
void UniversalInapp::SetTokenInapp() { Sell<InappToken>(Token); }

void UniversalInapp::OnPurchaseCompleted(const StoreProduct& product, bool silent) {
    // Without a chosen target nothing is given.
    if (_currentProduct) _currentProduct->OnPurchaseCompleted(product, silent);
}

std::string UniversalInapp::SaveTarget() const {
    // The empty text for "nothing chosen" is answered with null by WithTarget.
    if (!_currentProduct) return {};
    Json json;
    json["type"] = InappType;
    // InappType picks the writer and must therefore always match the class of _currentProduct;
    // change the two together.
    FindKind(InappType)->write(*_currentProduct, json["product"]);
    return json.dump();
}

std::shared_ptr<IProduct> UniversalInapp::WithTarget(const std::string& saved) const {
    if (saved.empty()) return nullptr;
    try {
        const Json json = ParseJson(saved, "a purchase");
        // A missing key or a wrong JSON type throws here and ends as null in the catch below.
        const TargetKind* kind = FindKind(json.at("type").get<UniversalInappType>());
        if (!kind) return nullptr;
        // Works on a copy: the product in the shop may have another target by now, and that must
        // stay as it is.
        auto product = std::make_shared<UniversalInapp>(*this);
        product->InappType = kind->type;
        product->_currentProduct = kind->read(json.at("product"));
        const std::string offer = product->OfferId();
        if (!offer.empty() && !SpecialOffersMediator::FindOffer(offer)) return nullptr;  // another version's table may have it
        return product;
    } catch (const std::exception&) {  // written by another version, or changed by hand
        return nullptr;
    }
}
