/*
 * Fills the window with one pack of gems, starts its purchase and hides when a purchase is
 * reported. Start fills it at once and again when the purchase manager is ready, since price and
 * availability come from there. InitUniversalGemInapp keeps the product id and the gem count,
 * which Buy then uses.
 */
#include "meta/store/in_level_buy_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/inapp_config.h"
#include "framework/config/rows.h"
#include "framework/windows/window_state_controller.h"
#include "meta/purchases_manager.h"
#include "meta/store/old_price.h"
#include "meta/store/products.h"

REGISTER(InLevelBuyWindow);

namespace {
constexpr const char* Product = "offer_1";
constexpr const char* ShopsPack = "gems_prod_1";  // holds as many, for twice the price
constexpr int Gems = 20;
// OldPriceText divides by 1 - 0.5, so a price of 2.49 is shown beside an old one of 4.98. That is
// the "twice the price" of the shop's pack.
constexpr float Discount = 0.5f;
}  // namespace

void InLevelBuyWindow::Start() {
    EventsController::Subscribe<&InLevelBuyWindow::OnInAppPurchase>(this);
    _purchaseButton->Add(Bind<&InLevelBuyWindow::Buy>(this));
    EventsController::Subscribe<PurchaseManagerReady, &InLevelBuyWindow::InitDefaultInGameUniversalGemInapp>(this);
    InitDefaultInGameUniversalGemInapp();
}

void InLevelBuyWindow::InitDefaultInGameUniversalGemInapp() {
    auto* product = UniversalInapp::Find(Product);
    const RealMoneyInapp* pack = FindRow(InappConfigManager::Main().RealInApps, &RealMoneyInapp::ShopId, ShopsPack);
    // Without the product the window stays as it is; without the shop's row only the icon is
    // missing. The empty description hides its label.
    if (product) InitUniversalGemInapp(*product, Discount, pack ? &*pack->Icon : nullptr, Gems, Localization::Get("OfferWindowTab/CallForHelp"), "");
}

void InLevelBuyWindow::InitUniversalGemInapp(UniversalInapp& product, float discount, Picture* icon, int gemCount, const std::string& header,
                                             const std::string& description) {
    _gemreward = gemCount;
    // The id is kept instead of the product, so Buy looks it up afresh.
    _productToBuy = product.ProductId();
    _rewardCount->SetText(std::to_string(gemCount));
    _rewardIcon->sprite = icon;
    _title->SetText(header);
    _titleObject->SetActive(!header.empty());
    _description->SetText(description);
    _description->Object().SetActive(!description.empty());
    _purchaseButton->interactable = PurchasesManager::IsForSale(_productToBuy);
    _priceText->SetText(PurchasesManager::GetPriceString(product));
    _oldPriceLabel->SetText(OldPriceText(product, discount));
    _discountLabel->SetText(DiscountText(discount));
}

void InLevelBuyWindow::Buy() {
    auto* product = UniversalInapp::Find(_productToBuy);
    if (!product) return;
    // The universal product has one target at a time, and another screen may have set a different
    // one. It must be set again before the purchase starts.
    product->SetGemsInapp(static_cast<float>(_gemreward));
    PurchasesManager::BuyProduct(*product);
}

void InLevelBuyWindow::OnInAppPurchase(const InAppPurchaseEvent&) { GetComponent<WindowStateController>()->Hide(); }
