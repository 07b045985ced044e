#pragma once

#include <string>

enum class ProductType { Consumable, NonConsumable, Subscription };

// What the store knows of a purchase.
struct StoreProduct {
    std::string id, storeSpecificId, localizedPrice, currencyCode, transactionId;
    double price = 0;
    ProductType type = ProductType::Consumable;
};

// Something that is sold for real money.
class IProduct {
public:
    virtual ~IProduct() = default;

    // Gives the player what was bought. Silent: nobody is waiting for it, the store delivers an older purchase.
    virtual void OnPurchaseCompleted(const StoreProduct& product, bool silent) = 0;

    virtual std::string ProductId() const = 0;    // the store's
    virtual std::string PurchaseKey() const = 0;  // says exactly what was bought, for logs and analytics
    virtual ::ProductType ProductType() const { return ::ProductType::Consumable; }
};
