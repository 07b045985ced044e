#pragma once

#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/ref.h"

enum class ProductType { Consumable, NonConsumable, Subscription };

// What the store knows of a product and, once it was paid, of its purchase.
struct StoreProduct {
    std::string id;
    ::ProductType type = ::ProductType::Consumable;
    double price = 0;
    std::string currencyCode;    // "USD"
    std::string transactionId;   // of a purchase that was paid and hasn't been handed over yet; otherwise empty

    bool IsPaid() const { return !transactionId.empty(); }
};

enum class PurchaseResult { Complete, Pending };  // handed over, or to be delivered again at the next start
enum class PurchaseFailure { UserCancelled, PaymentDeclined, NoAnswer };
DESCRIBE_ENUM(PurchaseFailure, UserCancelled, PaymentDeclined, NoAnswer)

// Hears what becomes of purchases.
class StoreListener {
public:
    virtual ~StoreListener() = default;

    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(const std::string& reason) = 0;
    virtual PurchaseResult ProcessPurchase(const StoreProduct& product) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason) = 0;
};

// The phone's store, where things are bought for real money. This one stands in for it and takes none: it asks the player
// to confirm, and keeps what was paid until the game has handed it over, also when the game ends before that.
class Store {
public:
    struct Offered {
        std::string id;
        ProductType type;
    };
    // Later calls the listener once, and then delivers what earlier runs paid for.
    static void Initialize(const std::vector<Offered>& products, Ref<StoreListener> listener);

    static const std::vector<StoreProduct>& Products();       // none until it is initialised
    static const StoreProduct* Find(const std::string& id);   // or none
    static bool CanBuy(const std::string& id);                // not while an earlier purchase of it waits
    static void Buy(const std::string& id);                   // ends in a call of the listener
};
