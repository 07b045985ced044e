#pragma once

#include <string>

class IProduct;
struct StoreProduct;

// Asks a service which price and which offer suits the player. It isn't connected yet: every offer stays as it is.
class InappRecommendationsManager {
public:
    static void HandleOfferStartOrEnd(const std::string& /*offerId*/, bool /*started*/) {}
    static void HandleOfferPurchaseResult(const IProduct* /*product, or none*/, bool /*success*/) {}
    static void HandlePurchaseAnyProduct(const StoreProduct&) {}
};
