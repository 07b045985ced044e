#pragma once

#include <string>

class IProduct;

std::string OldPriceText(const IProduct& product, float discount);  // "4.98 EUR": what it would cost without the discount
std::string DiscountText(float discount);                           // "40%"
