#pragma once

#include <string>

// One special offer, as the table of offers describes it.
struct SpecialOfferConfig {
    std::string Id;
    int LastChanceTime = 300;  // seconds that it gets on top if it ran out while the game was closed
};

// The tables of offers: in the hotels, and in a live event. There are no offers yet.
class SpecialOfferConfigManager {
public:
    static void Init() {}
    static const SpecialOfferConfig* GetById(const std::string& /*id*/) { return nullptr; }
};
class EventSpecialOffersConfigManager {
public:
    static void Init() {}
    static const SpecialOfferConfig* GetById(const std::string& /*id*/) { return nullptr; }
};
