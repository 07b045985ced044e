/*
 * Works back from a discounted price to the full one and writes both it and the discount as text.
 */
#include "meta/store/old_price.h"

#include <cmath>

#include "engine/ui/localization.h"
#include "meta/purchases_manager.h"

float OldPrice(const IProduct& product, float discount) {
    const float price = PurchasesManager::GetPrice(product);
    // This also keeps the division below from dividing by zero.
    if (discount <= 0 || discount >= 1) return price;
    // Rounds to hundredths: 2.99 at 0.4 off is 2.99 / 0.6 = 4.983, so 4.98.
    return static_cast<float>(std::nearbyint(double{price} / (1 - double{discount}) * 100) / 100);
}

std::string OldPriceText(const IProduct& product, float discount) {
    return Localization::Number(OldPrice(product, discount)) + " " + PurchasesManager::GetCurrencyCode(product);
}

std::string DiscountText(float discount) { return std::to_string(static_cast<int>(discount * 100)) + "%"; }
