#pragma once

#include <string>

#include "platform/store.h"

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
