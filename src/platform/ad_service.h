#pragma once

#include <string>

#include "engine/core/bind.h"

// Hears what becomes of advertisements.
class AdListener {
public:
    virtual ~AdListener() = default;

    virtual void OnSdkInitialized() = 0;
    virtual void OnRewardedLoaded() = 0;
    virtual void OnRewardedLoadFailed(int errorCode) = 0;
    virtual void OnRewardedAdDisplayed() = 0;
    virtual void OnRewardedAdFailed(int errorCode) = 0;  // it couldn't be displayed
    virtual void OnRewardedAdRewarded(const std::string& reward) = 0;
    virtual void OnRewardedAdDismissed() = 0;
};

// The service that finds and shows advertisements for which the player is rewarded. This one stands in for it: it has one,
// which pays when it is watched to its end. "service videos fail" keeps it from finding or showing it.
class AdService {
public:
    static void Initialize(const std::string& key, Ref<AdListener> listener);  // answers later
    static bool IsInitialized();
    static void SetHasUserConsent(bool hasConsent);

    // Advertisements are told apart by units, each of which has one ready at most.
    static void LoadRewardedAd(const std::string& unit);
    static bool IsRewardedAdReady(const std::string& unit);
    static void ShowRewardedAd(const std::string& unit);  // ends with its dismissal or a failure

    static void ShowDebugger();  // for testers: how the service stands

    // What advertisers call this device. False if the phone doesn't say.
    static bool RequestAdvertisingId(Action<const std::string&> done);
};
