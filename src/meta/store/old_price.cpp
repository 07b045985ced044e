#include "meta/store/old_price.h"

#include <cmath>

#include "engine/core/text.h"
#include "meta/purchases_manager.h"

std::string OldPriceText(const IProduct& product, float discount) {
    const double price = std::nearbyint(double{PurchasesManager::GetPrice(product)} / (1 - double{discount}) * 100) / 100;
    return NumberText(price) + " " + PurchasesManager::GetCurrencyCode(product);
}

std::string DiscountText(float discount) { return std::to_string(static_cast<int>(discount * 100)) + "%"; }
