/*
 * Registers what can be bought, opens the store and carries each purchase from the button to the
 * player's profile. BuyProduct notes what is being sold and asks the store; the answer comes back
 * through ProcessPurchase or OnPurchaseFailed, perhaps in a later run. Grant and GrantMissing both
 * end in OnPurchaseSuccess, which gives the goods, records them and tells the rest of the game.
 * The product list and the pending purchase live in file-level variables, while the transaction
 * ids in PurchasesNode keep a purchase from being granted twice.
 */
#include "meta/purchases_manager.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "events/records/startup_events.h"
#include "framework/config/inapp_config.h"
#include "framework/core/log.h"
#include "framework/levels/level_config_loader.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/time_helper.h"
#include "framework/windows/ui_manager.h"
#include "meta/offers/offer_reports.h"
#include "meta/store/products.h"
#include "profile/balance_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/game_events_node.h"
#include "profile/profile_manager.h"
#include "profile/purchases_node.h"
#include "services/analytics_manager.h"
#include "services/inapp_recommendations_manager.h"
#include "ui/pending_window.h"
#include "ui/some_error_window.h"

REGISTER(PurchasesManager);

namespace {

constexpr float UnknownPrice = 5.99f;
constexpr double SecondsBetweenLooks = 1;  // for the connection

// Several entries may share one product id of the store; then Get finds the first, while
// FindBought returns them all.
std::vector<std::shared_ptr<IProduct>> products;
bool isInitialized = false;
bool isPurchasePending = false;             // the player waits for it
std::shared_ptr<IProduct> pendingProduct;  // as it was when the player pressed buy

// These variables belong to no object, so a reset has to empty them by hand. The constant exists
// just to register the callback.
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    products.clear();
    pendingProduct.reset();
    isInitialized = isPurchasePending = false;
});

// The store is not asked before it has answered, so callers get null both then and for an id it
// doesn't know.
const StoreProduct* InStore(const std::string& productId) { return isInitialized ? Store::Find(productId) : nullptr; }

// What a changing product sold when the player pressed buy. The device keeps it until it is granted, as the store's
// account belongs to the device and not to the profile.
std::string TargetKey(const std::string& productId) { return "PurchaseTarget_" + productId; }

// Empty for a product that sells the same thing all the time; BuyProduct then stores no target.
std::string TargetOf(const IProduct& product) {
    const auto* changing = dynamic_cast<const ChangingProduct*>(&product);
    return changing ? changing->SaveTarget() : "";
}

// None if nobody knows any more what was sold.
std::shared_ptr<IProduct> AsBought(const std::shared_ptr<IProduct>& product, const std::string& target) {
    const auto* changing = dynamic_cast<const ChangingProduct*>(product.get());
    return changing ? changing->WithTarget(target) : product;
}

std::vector<std::shared_ptr<IProduct>> FindBought(const std::string& productId, const std::string& target) {
    std::vector<std::shared_ptr<IProduct>> bought;
    for (const auto& product : products)
        if (product->ProductId() == productId) bought.push_back(AsBought(product, target));
    // AsBought gives null where the target is no longer understood, so an empty result means that
    // nothing can be granted.
    std::erase(bought, nullptr);
    return bought;
}

// It was paid, and the store hasn't delivered it yet.
bool IsOnItsWay(const std::string& productId) {
    const StoreProduct* known = InStore(productId);
    return known && known->IsPaid();
}

void SayThatItWillCome() {
    UIManager::Show<SomeErrorWindow>([](SomeErrorWindow& window) {
        window.title->SetKey("SomeErrorWindowTab/PurchaseOnItsWay");
        window.Explain("SomeErrorWindowTab/PurchaseWillCome");
        window.Show();
    });
}

void SayWhyNothingIsSold(const char* reason) {
    UIManager::Show<SomeErrorWindow>([reason](SomeErrorWindow& window) {
        window.Explain(reason);
        window.Show();
    });
}

int Gems() { return BalanceNode::GetResourceCount(ResourceType::Gems); }

void HidePendingWindow() {
    for (PendingWindow* window : Scenes::FindAll<PendingWindow>()) window->ForcedHide();  // the last purchase's may still be fading out
}

}  // namespace

void PurchasesManager::Add(std::shared_ptr<IProduct> product) { products.push_back(std::move(product)); }

// The list keeps ownership; the caller gets a bare pointer.
IProduct* PurchasesManager::Get(const std::string& productId) {
    const auto found = std::ranges::find(products, productId, [](const auto& product) { return product->ProductId(); });
    return found == products.end() ? nullptr : found->get();
}

void PurchasesManager::Start() { Init({}); }

void PurchasesManager::Init(Action<> callback) {
    _initCallback = std::move(callback);
    if (products.empty()) RegisterProducts();
    if (!isInitialized) StartRoutine(StartStore());
}

// The store delivers at once what an earlier run paid for. Paid hours need the right time, and until the cloud was asked,
// its copy may take the place of this profile.
Routine PurchasesManager::StartStore() {
    co_await Until([] { return TimeHelper::IsReady() && CloudSaveController::IsReady(); });
    // Subscribed before the first pass, so that a comparison finishing during or after it starts
    // another one.
    EventsController::Subscribe<&PurchasesManager::OnCloudCompared>(this);
    co_await GrantMissing();
    while (!Application::HasInternet()) co_await RealSeconds(SecondsBetweenLooks);  // a store that has said no stays closed until the next start
    // The store has to be told each id with its type up front, which is why the products are
    // registered before this routine starts.
    std::vector<Store::Offered> offered;
    for (const auto& product : products) offered.push_back({product->ProductId(), product->ProductType()});
    Store::Initialize(offered, this);
}

// The comparison may have brought in purchases recorded by another device.
void PurchasesManager::OnCloudCompared(const CloudInitializationProcessCompleteEvent&) { StartRoutine(GrantMissing()); }

void PurchasesManager::RegisterProducts() {
    InappConfig& table = InappConfigManager::Main();
    const auto add = [](auto& row, auto product) {
        // The config row and the list share one object. The row has to take its copy first, as the
        // move below empties the local pointer.
        row.Product = product;
        Add(std::move(product));
    };
    for (RealMoneyInapp& row : table.RealInApps) {
        switch (row.InappType) {
            case InappType::Resource: add(row, std::make_shared<InappResource>(row.ShopId, row.Reward, row.RewardResourceType)); break;
            case InappType::Universal: add(row, std::make_shared<UniversalInapp>(row.ShopId)); break;
            case InappType::MoneyBox: add(row, std::make_shared<InappMoneyBox>(row.ShopId)); break;
            case InappType::NoAds:
            case InappType::Subscription: break;  // not sold
        }
    }
    for (BundleInApp& row : table.Bundles) add(row, std::make_shared<InappBundle>(row));
    for (HotelServiceInApp& row : table.HotelServiceInApps) add(row, std::make_shared<InappService>(row.ShopId, row.HotelName, row.UpgradeType, row.UpgradeNumber));
}

bool PurchasesManager::IsInitialized() { return isInitialized; }

bool PurchasesManager::IsForSale(const std::string& productId) { return Get(productId) && InStore(productId); }

std::string PurchasesManager::GetPriceString(const IProduct& product) {
    const StoreProduct* known = InStore(product.ProductId());
    return known ? Localization::Number(known->price) + "<nbsp>" + known->currencyCode : Localization::Get("ShopWindowTab/BuyButton");
}

std::string PurchasesManager::GetPriceString(const std::string& productId) {
    const IProduct* product = Get(productId);
    return product ? GetPriceString(*product) : "";
}

float PurchasesManager::GetPrice(const std::string& productId) {
    const StoreProduct* known = InStore(productId);
    return known ? static_cast<float>(known->price) : UnknownPrice;
}

std::string PurchasesManager::GetCurrencyCode(const std::string& productId) {
    const StoreProduct* known = InStore(productId);
    return known ? known->currencyCode : "USD";
}

// Takes the currency of the first product to stand for them all.
std::string PurchasesManager::GetCurrencyCode() { return isInitialized && !Store::Products().empty() ? Store::Products().front().currencyCode : ""; }

// Nothing is paid until the last line. Each check before it leaves early, so a refused purchase
// sets neither the pending state nor the waiting window.
void PurchasesManager::BuyProduct(const IProduct& product) {
    const std::string id = product.ProductId();
    if (!isInitialized) {
        Log::Info<PurchasesManager>("BuyProduct FAIL. Not initialized.");
        return;
    }
    const std::string target = TargetOf(product);
    if (IsOnItsWay(id)) {
        // While one purchase is unfinished, its stored target must not be overwritten. If the
        // player asks for the same target again, the message says it will come; if a changing
        // product has moved from target A to B meanwhile, B has to wait until A is delivered.
        if (target == StoredSettings::GetString(TargetKey(id))) return SayThatItWillCome();
        return SayWhyNothingIsSold("SomeErrorWindowTab/AnotherPurchaseFirst");  // the same product of the store sells something else, too
    }
    if (!Store::CanBuy(id)) {
        Log::Info<PurchasesManager>("BuyProduct: FAIL. Not purchasing product, either is not found or is not available for purchase");
        return;
    }
    // The same lookup that Grant makes after payment. What can't be resolved now couldn't be
    // granted then, so no money is taken for it.
    const auto bought = FindBought(id, target);
    if (bought.empty()) {
        Log::Error<PurchasesManager>("BuyProduct: nobody said what " + id + " sells");
        return;
    }
    if (!target.empty()) {
        StoredSettings::SetString(TargetKey(id), target);
        // It would be paid, and after a restart nobody could say for what.
        if (!StoredSettings::Flush()) return SayWhyNothingIsSold("SomeErrorWindowTab/NotSaved");
    }
    // Kept for OnPurchaseFailed, which reports it; the granting itself looks the product up again
    // from id and target.
    pendingProduct = bought.front();
    // Must be set before Store::Buy, because OnPurchaseSuccess reads it to decide whether the
    // purchase is delivered silently.
    isPurchasePending = true;
    const Platform platform = Application::GetPlatform();
    if (platform == Platform::Android || platform == Platform::Ios) UIManager::Show<PendingWindow>();
    Store::Buy(id);
}

void PurchasesManager::RestorePurchases() {
    const Platform platform = Application::GetPlatform();
    if (!isInitialized) Log::Info<PurchasesManager>("RestorePurchases FAIL. Not initialized.");
    else if (platform == Platform::Android || platform == Platform::Other)
        Log::Info<PurchasesManager>(std::string("RestorePurchases FAIL. Not supported on this platform. Current = ") +
                                    (platform == Platform::Android ? "Android" : "Other"));
}

void PurchasesManager::OnInitialized() {
    Log::Info(this, "IAP initialized");
    // Comes before the callback and the event, since whoever they reach may ask IsForSale or a
    // price, and those look at this flag.
    isInitialized = true;
    _initCallback();
    EventsController::Fire(PurchaseManagerReady{});
    CheckPurchases();
}

void PurchasesManager::OnInitializeFailed(const std::string& reason) { Log::Info(this, "IAP initialization failed:" + reason); }

// What a player owns for good is given again on each device.
void PurchasesManager::CheckPurchases() {
    for (const StoreProduct& owned : Store::Products()) {
        // Consumables are left to ProcessPurchase; giving them here would repeat them at each
        // start. This path also skips OnPurchaseSuccess, so no money or purchase is recorded
        // again.
        if (!owned.IsPaid() || owned.type != ProductType::NonConsumable) continue;
        for (const auto& product : products)
            if (product->ProductId() == owned.id) product->OnPurchaseCompleted(owned, true);
    }
}

// The store forgets a purchase once it is complete. So that happens only when what was bought is on the disk; otherwise the
// purchase comes again at the next start, and isn't granted a second time if it was saved after all.
PurchaseResult PurchasesManager::ProcessPurchase(const StoreProduct& paid) {
    HidePendingWindow();
    // A known transaction skips Grant altogether and just goes on to be saved and completed, as
    // when an earlier run saved but never got to tell the store.
    const bool isGranted = PurchasesNode::IsTransactionGranted(paid.transactionId) || Grant(paid);
    pendingProduct.reset();
    // Cleared after Grant, not before: OnPurchaseSuccess still needs to know whether the player is
    // waiting.
    isPurchasePending = false;
    if (!isGranted) Log::Error(this, "Nobody knows what " + paid.id + " gives. The purchase " + paid.transactionId + " waits for the next start.");
    // On Pending the stored target stays where it is, because the next start needs it to find out
    // what was sold.
    if (!isGranted || !ProfileManager::SaveAndWait()) return PurchaseResult::Pending;
    StoredSettings::Delete(TargetKey(paid.id));
    return PurchaseResult::Complete;
}

// Reads the target that BuyProduct stored, not pendingProduct, so it works just as well after a
// restart.
bool PurchasesManager::Grant(const StoreProduct& paid) {
    const auto bought = FindBought(paid.id, StoredSettings::GetString(TargetKey(paid.id)));
    if (bought.empty()) return false;
    // Marked once for the whole transaction, before the loop, as several products may be granted
    // under the same id.
    PurchasesNode::SetTransactionGranted(paid.transactionId);
    for (const auto& product : bought) {
        OnPurchaseSuccess(paid, *product, 0);
        ReportOfferPurchase(product.get(), true);
        LogPurchaseSuccess(paid, *product);
    }
    return true;
}

// What the store delivered to another device of the player, whose profile has met this one since.
Routine PurchasesManager::GrantMissing() {
    co_await Until([] { return TimeHelper::IsReady(); });
    // Walks a copy, because OnPurchaseSuccess adds purchases to the same node while the loop runs.
    for (const GrantedPurchase& missing : std::vector(PurchasesNode::Data().GrantedPurchases)) {
        const auto bought = FindBought(missing.Product, missing.Target);  // none: a newer version may know it
        // The id is checked within the loop, so a second record of the same transaction is passed
        // over too.
        if (bought.empty() || PurchasesNode::IsTransactionGranted(missing.Transaction)) continue;
        Log::Info(this, "Bought on another device: " + missing.Product);
        PurchasesNode::SetTransactionGranted(missing.Transaction);
        // The store of this device knows nothing of the purchase, so its details are rebuilt from
        // the record.
        const StoreProduct paid{missing.Product, bought.front()->ProductType(), missing.Price, missing.Currency, missing.Transaction};
        // Passes on the gems the other device counted, and leaves out the analytics and offer
        // reports that Grant sends.
        for (const auto& product : bought) OnPurchaseSuccess(paid, *product, missing.Gems);
    }
}

// There are at least so many gems in it: the first ones come double, and a money box fills.
void PurchasesManager::OnPurchaseSuccess(const StoreProduct& paid, IProduct& product, int leastGems) {
    // Both counts must be taken before the product gives anything, as the record below stores the
    // differences.
    const int gemsBefore = Gems(), eventGoldBefore = BalanceNode::GetResourceCount(ResourceType::EventGold);
    product.OnPurchaseCompleted(paid, !isPurchasePending);
    // Tops up to the least amount. With 50 gems before, 200 recorded elsewhere and 100 given here,
    // 50 + 200 - 150 adds 100 more. Had the product given 300, the result would be negative and
    // nothing is added.
    BalanceNode::AddGems(std::max(gemsBefore + leastGems - Gems(), 0));
    // Written after the top-up, so the gems in the record include it. The target goes along so
    // that another device can resolve what was sold.
    PurchasesNode::AddPurchase({paid.transactionId, paid.id, TargetOf(product), paid.price, paid.currencyCode, Gems() - gemsBefore,
                                BalanceNode::GetResourceCount(ResourceType::EventGold) - eventGoldBefore});
    PurchasesNode::StoreMoneySpent(paid.price, paid.currencyCode);
    ProfileManager::Save(false);  // before anybody else has a chance to fail
    Log::Info<PurchasesManager>("PurchaseKey: " + product.PurchaseKey());
    // Sent last, when balance and record are already in place. The product is a bare pointer into
    // the caller's local list, so a listener shouldn't hold on to it.
    EventsController::Fire(InAppPurchaseEvent{&product});
}

void PurchasesManager::LogPurchaseSuccess(const StoreProduct& paid, const IProduct& product) {
    // Outside an event both event fields are sent empty, even if data of the last event is still
    // there.
    const bool isInEvent = GameEventsNode::IsInsideEvent();
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    AnalyticsManager::SendEventRealPurchase(paid.id, paid.transactionId, paid.currencyCode, paid.price, GameSessionMediator::GetCurrentSessionLevelPassed(),
                                            product.PurchaseKey(), LevelConfigLoader::Instance().currentActiveConfig, isInEvent ? "event" : "",
                                            isInEvent && event ? EnumName(event->eventName) : "");
    InappRecommendationsManager::HandlePurchaseAnyProduct(paid);
}

void PurchasesManager::OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason) {
    isPurchasePending = false;
    HidePendingWindow();
    // Without an answer the purchase may still be paid, so the player is told to wait instead of
    // being shown an error. A cancelled one needs no message. The stored target is not deleted
    // here, since a late delivery would need it.
    if (reason == PurchaseFailure::NoAnswer) SayThatItWillCome();
    else if (reason != PurchaseFailure::UserCancelled) UIManager::Show<SomeErrorWindow>();
    Log::Info(this, "OnPurchaseFailed: FAIL. Product: '" + product.id + "', PurchaseFailureReason: " + EnumName(reason));
    // The report needs the product, so pendingProduct is released after it.
    ReportOfferPurchase(pendingProduct.get(), false);
    pendingProduct.reset();
}
