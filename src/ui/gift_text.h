#pragma once

#include <string>

struct BoosterGiftSettings;
struct GiftSettings;

// What a gift holds, in words and icons.
std::string GiftDurationText(int seconds);                     // with a clock
std::string GiftAmountText(const BoosterGiftSettings& booster);  // how many, or how long it works
std::string GiftContentText(const GiftSettings& gift);         // all of it in one line, or nothing
