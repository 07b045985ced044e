// How the player gets and chooses the looks of a decoration.

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/layout/text_icons.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "meta/permanent_hotel/permanent_hotel_ui_controller.h"
#include "meta/permanent_hotel/permanent_hotel_rewards_ui.h"
#include "meta/permanent_hotel/permanent_hotel_widgets.h"
#include "meta/purchases_manager.h"
#include "meta/store/products.h"
#include "meta/store/shop_window.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "services/ad_state.h"
#include "services/analytics_manager.h"
#include "services/max_controller.h"

namespace {

using ZoneConfig = PermanentZoneConfig::ZoneConfig;
using DecorationType = PermanentZoneConfig::DecorationType;
using DecorationSet = PermanentZoneConfig::DecorationSet;

// How long each panel takes to grow from nothing to full size.
constexpr float PanelsTime = 0.5f;  // seconds

// Ads and store products are ruled out first because they aren't paid from the balance: an Ads
// look with Price 0 still needs its video, while a Gems look with Price 0 is free.
bool IsFree(const DecorationSet& look) { return look.Resource != ResourceType::Ads && look.Resource != ResourceType::DirectedInapp && look.Price <= 0; }

// The order of the checks matters. Looks that aren't paid from the balance are settled before
// Price is read, and a free look says that it can be claimed instead of showing a zero. A Gems
// look with Price 50 gives the gems icon followed by 50.
std::string PriceText(const DecorationSet& look) {
    if (look.Resource == ResourceType::DirectedInapp) return PurchasesManager::GetPriceString(look.InappId);
    if (look.Resource == ResourceType::Ads) return TextIcons::GetIconCode(ResourceType::Ads) + " " + Localization::Get("DecorationTab/Watch");
    if (IsFree(look)) return Localization::Get("PermanentHotel/ZoneButton_ClaimText");
    return TextIcons::GetIconCode(look.Resource) + " " + std::to_string(look.Price);
}

// Zone 2 with decoration 5 is reported as 2_5. The price is text because a look got by video or
// store product is reported with a fixed "1", and sku is empty unless a store product was bought.
// The look must be a valid index into DecorationSets.
void ReportPurchase(const ZoneConfig& zone, const DecorationType& decoration, int look, const std::string& price, const std::string& sku) {
    AnalyticsManager::SendEventDecorationPurchase("PermanentHotel", std::to_string(zone.Id) + "_" + std::to_string(decoration.Id), std::to_string(look),
                                                  EnumName(decoration.DecorationSets[static_cast<std::size_t>(look)].Resource), price, sku);
}

void ReportGems(const ZoneConfig& zone, const DecorationType& decoration, int look, int price) {
    const std::string item = "Permanent hotel zone " + std::to_string(zone.Id) + " decor " + std::to_string(decoration.Id) + " skin " + std::to_string(look);
    AnalyticsManager::SendEventGemsUsed(item, price);
}

}  // namespace

// Keeps the address of the decoration, so it must outlive the choice. It has to be set before the
// panels are added, since AddStylePanel and IsOwned read it.
void PermanentHotelUIController::ShowStylesScreen(const DecorationType& decorationInZone) {
    _currentState = PermanentHotelStates::DecorationInZone;
    _currentDecoration = &decorationInZone;
    _chooseStyleCollection.clear();
    _stylesPool->ForceResetPool();
    _stylesPool->Object().Rect()->SetAnchoredPosition(decorationInZone.PositionOfChoosePanel);
    ShowStyleButtons(true);
    // Look 0 gets no panel, so the panel of look n stands at index n - 1: four looks give three
    // panels, at 0 to 2. SetupChosenSkin and ShowObtained count on this order.
    for (std::size_t look = 1; look < decorationInZone.DecorationSets.size(); look++) AddStylePanel(static_cast<int>(look));
    _miniRewards->Show(false);
}

void PermanentHotelUIController::AddStylePanel(int look) {
    const DecorationSet& set = _currentDecoration->DecorationSets[static_cast<std::size_t>(look)];
    auto& panel = _stylesPool->Take<PermanentHotelStylePanel>();
    SceneObject& object = panel.Object();
    // Only a store product can be unavailable. A look paid from the balance stays tappable even
    // when the player can't afford it, and TryBuySkin then opens the shop.
    const bool isForSale = set.Resource != ResourceType::DirectedInapp || PurchasesManager::IsForSale(set.InappId);
    // The look number is bound into both actions, so the panel itself never has to know which one
    // it is.
    panel.Init({&set, PriceText(set), Saved(*_currentDecoration).choosedSkin == look, IsOwned(look), isForSale},
               Bind<&PermanentHotelUIController::OnPanelTapped>(this, look), Bind<&PermanentHotelUIController::TryGetSkin>(this, look));
    _chooseStyleCollection.push_back(&panel);
    NameForTutorials(&object, "DecorationChoiceButton", look - 1, "Default");
    NameForTutorials(&panel.CrownsImage(), "DecorationChoiceButton", look - 1, "CrownsImage");
    NameForTutorials(&panel.PurchaseButton(), "DecorationChoiceButton", look - 1, "Purchase");
    // Starts from zero so that the panel grows in.
    object.SetLocalScale({0, 0});
    Tween::Scale(&object, 1, PanelsTime).InGameTime().Play();
}

// What else can be tapped beside the panels.
void PermanentHotelUIController::ShowStyleButtons(bool isChoosing) {
    _exitFromDecorationChooseButton->Object().SetActive(isChoosing);
    _swapDecorationModeButton->Object().SetActive(!isChoosing);
    _backButton->Object().SetActive(!isChoosing);
}

// Leaves _currentState alone, so the caller has to move on to another mode, as CancelStyleChoose
// does with EnableZoneItemBubbles. The collection also keeps its entries until ShowStylesScreen
// clears it.
void PermanentHotelUIController::HideStyles() {
    _stylesPool->ForceResetPool();
    _miniRewards->Hide(true);
    ShowStyleButtons(false);
}

// Puts the saved look back in the place of one that was only tried.
void PermanentHotelUIController::CancelStyleChoose() {
    // Makes the call harmless in the other states, where no look is being tried and
    // _currentDecoration may be null.
    if (_currentState != PermanentHotelStates::DecorationInZone) return;
    HideStyles();
    EventsController::Fire(DecorationChangedEvent{_currentDecoration->Id, Saved(*_currentDecoration).choosedSkin, false});
    EnableZoneItemBubbles(true);
}

// A look without an entry in the save counts as not owned.
bool PermanentHotelUIController::IsOwned(int look) const {
    const DecorationsSkinData* skin = At(Saved(*_currentDecoration).SkinsData, look);
    return skin && skin->isOwned;
}

// A free look is obtained by tapping the panel itself. One with a price is only tried on by that
// tap, and is bought through the panel's purchase button.
void PermanentHotelUIController::OnPanelTapped(int look) {
    const bool isTaken = IsFree(_currentDecoration->DecorationSets[static_cast<std::size_t>(look)]) && !IsOwned(look);
    if (isTaken) TryBuySkin(look);
    else SetupChosenSkin(look, false);
}

// One that the player doesn't have is shown without being kept.
void PermanentHotelUIController::SetupChosenSkin(int chosenSkinId, bool withAnimation) {
    // Index i holds look i + 1, so choosing look 3 marks the panel at index 2 and clears the
    // others.
    for (std::size_t i = 0; i < _chooseStyleCollection.size(); i++) _chooseStyleCollection[i]->SetChoosedState(static_cast<int>(i) + 1 == chosenSkinId);
    EventsController::Fire(DecorationChangedEvent{_currentDecoration->Id, chosenSkinId, withAnimation});
    // The event above has already changed what the room shows. Only an owned look goes on to be
    // saved and to wipe the dust, which is why a tried one can be undone by CancelStyleChoose.
    if (!IsOwned(chosenSkinId)) return;
    DecorationsNode::ChoosePermanentHotelSkin(_currentZone->Zone, *_currentDecoration, chosenSkinId);
    WipeDust();
}

// The default case takes everything paid from the balance, free looks included.
void PermanentHotelUIController::TryGetSkin(int look) {
    switch (_currentDecoration->DecorationSets[static_cast<std::size_t>(look)].Resource) {
        case ResourceType::Ads:           return TryGetAdsSkin(look);
        case ResourceType::DirectedInapp: return TryGetDirectedInappSkin(look);
        default:                          return TryBuySkin(look);
    }
}

// The order is check, obtain, pay, show. ShowObtained comes after the look is obtained because
// SetupChosenSkin saves the choice only for an owned look.
void PermanentHotelUIController::TryBuySkin(int chosenSkinId) {
    const ZoneConfig& zone = _currentZone->Zone;
    const auto& [resource, inappId, price, crowns, icon, sprites] = _currentDecoration->DecorationSets[static_cast<std::size_t>(chosenSkinId)];
    if (IsOwned(chosenSkinId)) return;
    // The look stays unbought when the shop opens; the player has to tap again afterwards. Show
    // may give no window, hence the check before scrolling.
    if (!BalanceNode::CanSpend(price, resource)) {
        ShopWindow* shop = UIManager::Show<ShopWindow>();
        if (shop && resource == ResourceType::Gold) shop->SetScrollToCenterByResourceType(resource);
        return;
    }
    // Comes before the payment, so a look that couldn't be obtained costs nothing.
    if (!DecorationsNode::ObtainPermanentHotelSkin(zone, *_currentDecoration, chosenSkinId)) return;
    BalanceNode::RemoveResource(price, resource);
    // A gem look with Price 0 is not a gem purchase: it is reported as free and spends no gems.
    const bool isPaidInGems = resource == ResourceType::Gems && price > 0;
    AnalyticsManager::SendEventPermanentHotel(zone.ZoneName, std::to_string(_currentDecoration->Id), std::to_string(chosenSkinId), isPaidInGems ? "hard" : "free");
    ShowObtained(zone.Id, _currentDecoration->Id, chosenSkinId, true);
    if (price > 0) DecorationsNode::CountWay(resource);
    if (isPaidInGems) ReportGems(zone, *_currentDecoration, chosenSkinId, price);
    ReportPurchase(zone, *_currentDecoration, chosenSkinId, std::to_string(price), "");
}

void PermanentHotelUIController::TryGetAdsSkin(int choosedSkinId) const {
    if (!MaxController::Instance().IsRewardedVideoAvailable()) return;
    // Captures the zone, the decoration and the look instead of the controller, because the player
    // may have opened another decoration or left the hotel before the video ends.
    const auto onWatched = [zone = _currentZone, decoration = _currentDecoration, choosedSkinId](AdState state) {
        OnVideoWatched(*zone, *decoration, choosedSkinId, state);
    };
    MaxController::Instance().TryShowRewardedVideo("DecorationOpen", Bind(nullptr, onWatched));
}

// A video may need some seconds to begin. What it has earned is given wherever the player is by then.
void PermanentHotelUIController::OnVideoWatched(const PermanentZoneConfig& zone, const DecorationType& decoration, int look, AdState state) {
    // The look is obtained only once the reward has been received. If that fails, nothing is
    // counted, reported or shown.
    if (state != AdState::RewardReceived || !DecorationsNode::ObtainPermanentHotelSkin(zone.Zone, decoration, look)) return;
    DecorationsNode::CountWay(ResourceType::Ads);
    ReportPurchase(zone.Zone, decoration, look, "1", "");
    // There may be no hotel screen any more. The look is already obtained by now, so only the
    // display is skipped.
    if (PermanentHotelUIController* screen = Instance()) screen->ShowObtained(zone.Zone.Id, decoration.Id, look, false);
}

// The product itself gives the look.
void PermanentHotelUIController::TryGetDirectedInappSkin(int choosedSkinId) const {
    const std::string& id = _currentDecoration->DecorationSets[static_cast<std::size_t>(choosedSkinId)].InappId;
    auto* product = UniversalInapp::Find(id);
    if (!product) return;
    // Must come before the purchase starts: OnInAppPurchase learns the zone, decoration and look
    // from the product, not from what is open on the screen.
    product->SetPermanentHotelDecorationInapp(_currentZone->Zone.Id, _currentDecoration->Id, choosedSkinId, id);
    PurchasesManager::BuyProduct(*product);
}

// Hears of other purchases too. Each step of the chain yields null when the product isn't a hotel
// decoration or its zone or decoration isn't found, and one check at the end covers them all.
void PermanentHotelUIController::OnInAppPurchase(const InAppPurchaseEvent& event) {
    const auto* universal = dynamic_cast<const UniversalInapp*>(event.product);
    const auto* bought = universal ? dynamic_cast<const InappPermanentHotelDecoration*>(universal->CurrentProduct()) : nullptr;
    const PermanentZoneConfig* zone = bought ? PermanentHotelConfig::Instance().FindZone(bought->ZoneId()) : nullptr;
    const DecorationType* decoration = zone ? zone->FindDecoration(bought->DecorationId()) : nullptr;
    if (!decoration || !At(decoration->DecorationSets, bought->SkinNumber())) return;
    AnalyticsManager::SendEventPermanentHotel(zone->Zone.ZoneName, std::to_string(decoration->Id), std::to_string(bought->SkinNumber()), "iap");
    ReportPurchase(zone->Zone, *decoration, bought->SkinNumber(), "1", bought->ProductId());
    ShowObtained(zone->Zone.Id, decoration->Id, bought->SkinNumber(), true);
}

// If the player still looks at it.
void PermanentHotelUIController::ShowObtained(int zoneId, int decorationId, int look, bool withAnimation) {
    // The state is tested first because _currentZone may still be null on the main screen.
    if (_currentState == PermanentHotelStates::MainScreen || _currentZone->Zone.Id != zoneId) return;
    // In the right zone but without this decoration's panels open, the room just takes on the new
    // look. There is no panel to update and no crowns fly.
    if (_currentState != PermanentHotelStates::DecorationInZone || _currentDecoration->Id != decorationId) {
        EventsController::Fire(DecorationChangedEvent{decorationId, look, withAnimation});
        return WipeDust();
    }
    // Look 1 is the first panel, so look must be at least 1 here.
    PermanentHotelStylePanel& panel = *_chooseStyleCollection[static_cast<std::size_t>(look - 1)];
    panel.SetEnableForPurchaseState(false);
    if (withAnimation) panel.AnimateCrowns(_currentDecoration->DecorationSets[static_cast<std::size_t>(look)].Crowns, _miniRewards->CrownsPositions());
    // Marks the panel and saves the choice, which relies on the look being owned already.
    SetupChosenSkin(look, withAnimation);
}
