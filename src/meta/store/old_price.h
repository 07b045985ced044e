#pragma once

#include <string>

class IProduct;

float OldPrice(const IProduct& product, float discount);            // what it would cost without the discount
std::string OldPriceText(const IProduct& product, float discount);  // "4.98 EUR"
std::string DiscountText(float discount);                           // "40%"
