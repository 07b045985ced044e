#pragma once

#include <string>

// Asks a service which price and which offer suits the player. It isn't connected yet: every offer stays as it is.
class InappRecommendationsManager {
public:
    static void HandleOfferStartOrEnd(const std::string& /*offerId*/, bool /*started*/) {}
};
