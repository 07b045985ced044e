/*
 * Registers the records and managers of the service tables, and chooses among their values: the ad
 * unit by platform, the map picture by hotel.
 */
#include "framework/config/service_configs.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/rows.h"

REGISTER(AnalyticsConfig::AdjustSettings);
REGISTER(AnalyticsConfig::AppsflyerSettings);
REGISTER(AnalyticsConfig);
REGISTER(AnalyticsConfigManager);
REGISTER(AdsConfig::MaxSettingsConfig);
REGISTER(AdsConfig);
REGISTER(AdsConfigManager);
REGISTER(ABTestReferencesConfig::AlternativeHotelReferences);
REGISTER(ABTestReferencesConfig);
REGISTER(ABTestReferencesConfigManager);
REGISTER(LocationSpriteConfig::SpriteInfo);
REGISTER(LocationSpriteConfig);
REGISTER(LocationSpritesConfigManager);

const std::string& AdsConfig::MaxSettingsConfig::GetActualAdUnitId() const {
    // Every platform other than Android gets the _IOS id.
    return Application::GetPlatform() == Platform::Android ? MaxSdkRewardedAdUnitId : MaxSdkRewardedAdUnitId_IOS;
}

Picture* LocationSpritesConfigManager::GetSpriteFor(HotelName hotel) {
    const LocationSpriteConfig::SpriteInfo* row = FindRow(Main().LocationSprites, &LocationSpriteConfig::SpriteInfo::locationName, hotel);
    // A hotel without a row gives null, so callers need a check of their own.
    return row ? row->locationSprite.Get() : nullptr;
}
