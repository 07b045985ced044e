#pragma once

#include <string>

#include "engine/core/ref.h"

// Hears from the attribution service where a player came from. Texts are JSON objects.
class AttributionListener {
public:
    virtual ~AttributionListener() = default;

    virtual void OnConversionDataSuccess(const std::string& data) = 0;
    virtual void OnConversionDataFail(const std::string& error) = 0;
    virtual void OnAppOpenAttribution(const std::string& data) = 0;  // a link opened the game
    virtual void OnAppOpenAttributionFailure(const std::string& error) = 0;
};

// Asks the attribution service about this install. This one stands in for it: the player came by himself, unless the stored
// setting "StandInCampaign" names a campaign. "service attribution fail" keeps it from knowing.
class InstallAttribution {
public:
    static void Ask(Ref<AttributionListener> listener);
    static std::string InstallationId();  // what the service calls it
};
