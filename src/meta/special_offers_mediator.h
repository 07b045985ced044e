#pragma once

#include "framework/config/special_offers_config.h"

// The offers of the session in progress. There are none yet, and none waits to be shown.
class SpecialOffersMediator {
public:
    static const SpecialOfferConfig* GetOfferById(const std::string& /*id*/) { return nullptr; }

    // Shown once, after a level.
    static bool HasOneTimeOfferToShow() { return false; }
    static const SpecialOfferConfig* GetOneTimeOfferToShow() { return nullptr; }
    static void SetOneTimeOfferToShow(const SpecialOfferConfig*) {}

    // Running for a while.
    static bool HasNewTimerOfferToShow() { return false; }
    static const SpecialOfferConfig* GetNewTimeOfferToShow() { return nullptr; }
    static void SetNewTimeOfferToShow(const SpecialOfferConfig*) {}
};
