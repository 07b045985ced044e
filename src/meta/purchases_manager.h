#pragma once

#include <string>

class IProduct;

// The store for real money. It isn't connected yet: there are no products, and nothing can be bought.
class PurchasesManager {
public:
    static bool IsInitialized() { return false; }
    static IProduct* Get(const std::string& /*productId*/) { return nullptr; }
    static std::string GetPriceString(const IProduct&) { return {}; }  // as the store writes it
    static void BuyProduct(IProduct&) {}
};
