/*
 * Builds the panel of one offer and keeps its price and countdown up to date while it exists.
 * Create makes the object from a template and runs Init, which sets the texts, hooks up the
 * buttons, lays out a card for what the offer holds, and then picks the product and shows its
 * price. The product's id, kept in _productId, is what pricing, buying and reporting work from; it
 * stays empty if no product is found. Later changes come from outside: the store getting ready
 * shows the price again, and timer updates move the countdown.
 */
#include "meta/offers/graphics_offer_panel.h"

#include <algorithm>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/resource_config.h"
#include "framework/config/special_offers_config.h"
#include "framework/core/log.h"
#include "framework/time/timers_manager.h"
#include "meta/offers/offer_countdown.h"
#include "meta/offers/offer_upgrades.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/old_price.h"
#include "meta/store/products.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/purchases_node.h"
#include "profile/recommendations_node.h"
#include "ui/countdown_text.h"
#include "ui/gift_text.h"
#include "ui/outfit_picture.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(OfferItem);
REGISTER(GraphicsOfferPanel);

namespace {

// A thing has a picture; an outfit is shown on whoever will wear it.
struct UniqueRewardLook {
    UniqueRewards reward;
    const char* explanation;
    // Null for an outfit, whose card hides the icon anyway.
    const char* picture;
    // Goes with outfit: ShowOutfit makes strings of both, so a row with an outfit must name a
    // character too.
    const char* character = nullptr;
    const char* outfit = nullptr;
};
// Searched by reward in ShowContents. A reward without a row here, such as ClockPassive, gets no
// card; RecomendedUpgrade is handled apart, as its picture depends on the upgrade.
constexpr UniqueRewardLook uniqueRewards[] = {
    {UniqueRewards::PellarinSkinBlackCostume, "Skins/O_BlackSkinTip", nullptr, "Veruvo", "Black"},
    {UniqueRewards::PellarinSkinGodCostume, "OfferWindowTab/NewLookGodSuit", nullptr, "Veruvo", "Hermes"},
    {UniqueRewards::PellarinSkinGodShoes, "OfferWindowTab/NewLookGodBoots", "art/interface/icons/fast_staff"},
    {UniqueRewards::ChristmasGraphics, "OfferWindowTab/07_DecorDesc2", "art/interface/icons/decorate"},
    {UniqueRewards::GirlSkinBlackCostume, "Skins/W_BlackSkinTip", nullptr, "Hostess", "Black"},
};

// Whatever isn't gold or tokens gets the text for gems, so a new type of resource needs a branch
// of its own.
std::string ResourceText(const ResourceRewardInfo& resource) {
    const char* term = resource.Type == ResourceType::Gold     ? "ChestWindowTab/GoldRewardDesc"
                       : resource.Type == ResourceType::Tokens ? "ChestWindowTab/TokensRewardDesc"
                                                               : "ChestWindowTab/GemsRewardDesc";
    return Localization::Format(term, resource.Value);
}

// Each step is dereferenced, so the grant has to name an upgrade and a level that the hotel's
// asset has.
Picture* PictureOf(const UpgradeGrant& upgrade) {
    return HotelUpgradesAsset::Of(upgrade.hotel)->GetUpgradeConfigByType(upgrade.type, upgrade.number)->GetLevel(upgrade.level).upgradeSpriteUI;
}

// The one that was recommended for this player, if the store has it.
const IProduct* ProductOf(const SpecialOfferConfig& offer, const OfferByRFMInfo& price) {
    const InappSplitTestData* advice = InappRecommendationsManager::TryGetSplitTestDataForOffer(offer.Id);
    // The cast gives null both when the store lacks the advised product and when it is of another
    // kind; either way the product from the price table is taken.
    const auto* advised = advice ? dynamic_cast<const UniversalInapp*>(PurchasesManager::Get(advice->ProductId)) : nullptr;
    return advised ? advised : PurchasesManager::Get(price.InappId);
}

Picture* Icon(const char* path) { return Assets::Load<Picture>(path); }

void Beat(SceneObject& object, float by, float seconds) { Tween::Punch(&object, {by, by}, seconds).Endless().Play(); }

}  // namespace

void OfferItem::Init(Picture* itemSprite, const std::string& rewardCount, const std::string& explanation, bool enableArrow) {
    _itemIcon->sprite = itemSprite;
    _rewardLabel->SetText(rewardCount);
    tooltip->SetText(explanation, true);
    // Templates may leave the arrow out.
    if (_arrowIcon) _arrowIcon->SetActive(enableArrow);
}

// Comes after Init, whose label and tooltip stay in use; only the icon gives way to the figure.
void OfferItem::ShowOutfit(const std::string& characterName, const std::string& outfit) {
    _itemIcon->Object().SetActive(false);
    _outfit->Object().SetAsLastSibling();  // over the card
    _outfit->Show(characterName, outfit);
}

GraphicsOfferPanel& GraphicsOfferPanel::Create(SceneObject& parent, const SpecialOfferConfig& offer, const std::string& placement, Action<> onClose) {
    // The template is found by the name of the enum value, so each graphic set needs a template of
    // that name with a GraphicsOfferPanel on it.
    SceneObject& object = Templates::Build("ui/offer_panel", EnumName(offer.OfferInfo.OfferGraphicSet), &parent);
    GraphicsOfferPanel& panel = *object.GetComponent<GraphicsOfferPanel>();
    panel._placement = placement;
    panel.Init(offer, std::move(onClose));
    return panel;
}

void GraphicsOfferPanel::Init(const SpecialOfferConfig& offer, Action<> onClose) {
    const SpecialOfferConfig::Definition& definition = offer.OfferInfo;
    _offerId = offer.Id;
    _headerLabel->SetText(Localization::Get(definition.LocalizeKeyName));
    _descriptionLabel->SetText(definition.LocalizeKeyDescription.empty() ? "" : Localization::Get(definition.LocalizeKeyDescription));
    const bool isOnce = definition.OfferTime == SpecialOfferConfig::OneTime;
    // Added before onClose, so that the report stands ahead of what the owner does on closing. A
    // one-time offer doesn't report its closing.
    if (!isOnce) _closeButton->Add(Bind<&GraphicsOfferPanel::ReportClosing>(this));
    _closeButton->Add(onClose);
    _buyOfferButton->Add(Bind<&GraphicsOfferPanel::Buy>(this));
    ShowContents(offer);
    ChooseProduct(offer);
    // Must follow ChooseProduct, which sets the id and the discount that are read here.
    ShowPrice();

    // It takes both a positive OfferTime and a timer kept for this offer; otherwise the clock is
    // hidden and no updates are asked for below.
    _timerObject->SetActive(definition.OfferTime > 0 && PurchasesNode::GetOfferTimerInfo(_offerId));
    _uniqOfferInfo->SetActive(isOnce);
    if (isOnce) Beat(_uniqOfferTitleAnimate->Object(), 0.25f, 1);
    if (TimersManager* timers = TimersManager::Instance(); timers && _timerObject->IsActiveSelf()) {
        timers->OnTimerUpdated.Add(Bind<&GraphicsOfferPanel::UpdateTimer>(this));
        // Fills the label at once instead of leaving the template's text until the next update.
        UpdateTimer();
    }
}

void GraphicsOfferPanel::Destroyed() {
    // The binding points to this panel, so it must be gone before the panel is. Panels that never
    // subscribed come through here too.
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Remove(Bind<&GraphicsOfferPanel::UpdateTimer>(this));
}

void GraphicsOfferPanel::ReportClosing() {
    // Without a product _sale was never filled and no showing was reported, so there is no closing
    // to report.
    if (!_productId.empty()) InappRecommendationsManager::HandleOfferShowOrHide(_sale, false);
}

void GraphicsOfferPanel::ShowContents(const SpecialOfferConfig& offer) {
    const SpecialOfferConfig::Definition& definition = offer.OfferInfo;
    // Both must hold: the player's gem bonus is still unclaimed, and the offer has at least one
    // entry of gems.
    const bool isDoubled =
        !BalanceNode::Data().IsClaimedGemMultiplyPurchase && std::ranges::count(definition.Resources, ResourceType::Gems, &ResourceRewardInfo::Type);
    _firstPurchaseLabel->SetActive(isDoubled);
    if (isDoubled) Beat(_firstPurchaseAnimateBonus->Object(), 0.5f, 0.7f);

    for (const ResourceRewardInfo& resource : definition.Resources) AddResource(resource);
    for (const BoosterGiftSettings& booster : definition.Boosters)
        AddItem(BoostersNode::GetSprite(booster.Type, "big"), GiftAmountText(booster),
                Localization::Get("AdditionalWindowTab/Description" + EnumName(booster.Type)));
    for (const UniqueRewards reward : definition.UniqueRewards) {
        if (reward == UniqueRewards::RecomendedUpgrade) {
            // No card is made when there is nothing to recommend.
            if (const auto next = RecommendedUpgrade()) AddItem(PictureOf(*next), "", Localization::Get("TooltipTab/RecomendedUpgrade"), true);
        } else if (const auto look = std::ranges::find(uniqueRewards, reward, &UniqueRewardLook::reward); look != std::end(uniqueRewards)) {
            OfferItem& item = AddItem(look->picture ? Icon(look->picture) : nullptr, "", Localization::Get(look->explanation));
            if (look->outfit) item.ShowOutfit(look->character, look->outfit);
        }
    }
    // An upgrade for which EventUpgrade finds nothing gets no card.
    for (const UpgradeRewardInfo& upgrade : definition.UpgradeRewards)
        if (EventUpgrade(upgrade)) AddItem(upgrade.ImageOfUpgrade, "", Localization::Get("TooltipTab/RecomendedUpgrade"));
    if (definition.ImmortalTime > 0)
        AddItem(Icon("art/interface/icons/infinite_lives"), GiftDurationText(definition.ImmortalTime),
                Localization::Get("ChestWindowTab/InfLiveRewardDesc"));

    // Counts the entries of the offer and not the cards made, so a reward that got no card still
    // counts, while endless lives don't.
    const std::size_t entries = definition.Resources.size() + definition.Boosters.size() + definition.UniqueRewards.size() + definition.UpgradeRewards.size();
    // The count is the index, held to the last size: with three sizes, one entry takes index 1,
    // and four entries take min(4, 2) = 2. An empty list is ruled out first, as its size less one
    // would wrap round to a huge number.
    if (!_cellSizesForItems.empty()) _layout->cellSize = _cellSizesForItems[std::min(entries, _cellSizesForItems.size() - 1)];
}

void GraphicsOfferPanel::AddResource(const ResourceRewardInfo& resource) {
    const OfferItem& item = AddItem(ResourceConfigManager::GetSprite(resource.Type), std::to_string(resource.Value), ResourceText(resource));
    // With several entries of gems, the label ends up on the last one's card.
    if (resource.Type == ResourceType::Gems) _firstPurchaseLabel->SetParent(&item.Object(), false);  // it speaks of them
}

OfferItem& GraphicsOfferPanel::AddItem(Picture* picture, const std::string& amount, const std::string& explanation, bool enableArrow) {
    OfferItem& item = Instantiate(*_shopItemPrefab, &_layout->Object());
    item.Init(picture, amount, explanation, enableArrow);
    // Switched on only after Init has filled it, so the prefab itself may be kept inactive.
    item.Object().SetActive(true);
    return item;
}

void GraphicsOfferPanel::ChooseProduct(const SpecialOfferConfig& offer) {
    const OfferByRFMInfo* price = SpecialOffersMediator::GetPrice(offer);
    if (!price) return Log::Error(this, offer.Id + " has no price for this player");
    const IProduct* product = ProductOf(offer, *price);
    // The id stays empty here too, and neither a showing nor a later closing is reported.
    if (!product) return;
    _productId = product->ProductId();
    _discount = price->Discount;
    // Kept, because ReportClosing sends the same sale again.
    _sale = SaleOf(offer, *product);
    InappRecommendationsManager::HandleOfferShowOrHide(_sale, true);
    // The panel may open before the store is ready; the price is then shown anew once it is.
    EventsController::Subscribe<PurchaseManagerReady, &GraphicsOfferPanel::ShowPrice>(this);
}

void GraphicsOfferPanel::ShowPrice() {
    const bool isForSale = PurchasesManager::IsForSale(_productId);
    _buyOfferButton->interactable = isForSale;
    _priceLabel->SetText(PurchasesManager::GetPriceString(_productId));
    // An offer with a discount of 0 shows its price alone.
    for (const Ref<SceneObject>& object : _discountObjects) object->SetActive(isForSale && _discount > 0);
    // The old price needs the product itself, which is dereferenced below.
    if (!isForSale) return;
    _oldPriceLabel->SetText(OldPriceText(*PurchasesManager::Get(_productId), _discount));
    _discountLabel->SetText(DiscountText(_discount));
}

void GraphicsOfferPanel::Buy() {
    auto* product = UniversalInapp::Find(_productId);
    if (!product) return;
    // Has to come before BuyProduct, so that the purchase knows which offer it is for and where it
    // was made.
    product->SetOfferInapp(_offerId, _placement);
    PurchasesManager::BuyProduct(*product);
}

// Can switch the button off, but not on while the product isn't for sale. The next ShowPrice sets
// it afresh.
void GraphicsOfferPanel::SetBuyButtonState(bool isInteractive) { _buyOfferButton->interactable = isInteractive && PurchasesManager::IsForSale(_productId); }

void GraphicsOfferPanel::UpdateTimer() { BeatOfferCountdown(_offerId, *_timerLabel, *_animParent); }
