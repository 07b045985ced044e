#include "framework/config/service_configs.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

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
