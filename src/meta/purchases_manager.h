#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "framework/core/dont_destroy_singleton.h"
#include "meta/product.h"

struct CloudInitializationProcessCompleteEvent;

// Everything that is bought for real money. A screen looks a product up, shows its price and calls BuyProduct. What it
// sells is fixed at that moment; it is granted when the store says that it was paid, once, whatever is open by then or in
// a later run. InAppPurchaseEvent then tells the screens, which have nothing to give: they only show it.
class PurchasesManager : public DontDestroySingleton<PurchasesManager>, public StoreListener {
public:
    // What is sold, from the start of the game on.
    static void Add(std::shared_ptr<IProduct> product);
    static IProduct* Get(const std::string& productId);  // or none

    static bool IsInitialized();  // the store answers

    // Until the store answers, no button can be pressed that sells for real money. PurchaseManagerReady tells when it does.
    static bool IsForSale(const std::string& productId);

    // As the store has them. Until it answers, the text says "Buy".
    static std::string GetPriceString(const IProduct& product);
    static std::string GetPriceString(const std::string& productId);  // empty if nothing of that name is sold
    static float GetPrice(const std::string& productId);
    static float GetPrice(const IProduct& product) { return GetPrice(product.ProductId()); }
    static std::string GetCurrencyCode(const std::string& productId);
    static std::string GetCurrencyCode(const IProduct& product) { return GetCurrencyCode(product.ProductId()); }
    static std::string GetCurrencyCode();  // empty until the store answers

    static void BuyProduct(const IProduct& product);
    static void RestorePurchases();

    void Init(Action<> callback);  // called once the store answers

protected:
    void Start() override;

private:
    Routine StartStore();
    void OnCloudCompared(const CloudInitializationProcessCompleteEvent& event);
    void OnInitialized() override;
    void OnInitializeFailed(const std::string& reason) override;
    PurchaseResult ProcessPurchase(const StoreProduct& paid) override;
    void OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason) override;

    static void RegisterProducts();
    static void CheckPurchases();
    static bool Grant(const StoreProduct& paid);  // false if nobody knows what it gives
    Routine GrantMissing();
    static void OnPurchaseSuccess(const StoreProduct& paid, IProduct& product, int leastGems);
    static void LogPurchaseSuccess(const StoreProduct& paid, const IProduct& product);

    Action<> _initCallback;

    DESCRIBE(PurchasesManager, (Component), ())
};
