#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/config/special_offers_config.h"

class OfferBase;
struct OfferInfo;
struct OfferTimer;

// The offers of the session in progress: those of the hotels, or those of the live event that the player is in.
class SpecialOffersMediator {
public:
    // Lets the offers of both tables wait for their conditions, anew.
    static void Init();

    static const SpecialOfferConfig* GetOfferById(const std::string& id);  // or none
    static const SpecialOfferConfig* FindOffer(const std::string& id);     // of any session
    static const std::vector<std::unique_ptr<OfferBase>>& GetSubscribedOffers();
    static bool IsOwned(const SpecialOfferConfig& offer);  // what it brings is there already: some come for free, or from another device

    // Those that run, by the time that they have left.
    static std::vector<OfferTimer> GetActiveOffers();
    static const std::map<std::string, OfferInfo>& GetActiveOffersInfo();
    static bool IsHasActiveOffer();
    // Of the groups in which the player was when the offer began; or none.
    static const OfferByRFMInfo* GetPrice(const SpecialOfferConfig& offer);
    static TimeSpan GetOfferTime(const std::string& id);  // zero if it doesn't run

    // Shown once, after a level.
    static bool HasOneTimeOfferToShow() { return GetOneTimeOfferToShow() != nullptr; }
    static const SpecialOfferConfig* GetOneTimeOfferToShow();
    static void SetOneTimeOfferToShow(const SpecialOfferConfig* offer);

    // Running for a while.
    static bool HasNewTimerOfferToShow() { return GetNewTimeOfferToShow() != nullptr; }
    static const SpecialOfferConfig* GetNewTimeOfferToShow();
    static void SetNewTimeOfferToShow(const SpecialOfferConfig* offer);
};
