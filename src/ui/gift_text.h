#pragma once

#include <string>

struct BoosterGiftSettings;
struct GiftSettings;
struct ResourceRewardInfo;

// What a gift holds, in words and icons.
std::string GiftDurationText(int seconds);                     // with a clock
std::string GiftAmountText(const BoosterGiftSettings& booster);  // how many, or how long it works
ResourceRewardInfo GiftCoins(const GiftSettings& gift);        // live events give gold of their own
std::string GiftContentText(const GiftSettings& gift);         // all of it in one line, or nothing
