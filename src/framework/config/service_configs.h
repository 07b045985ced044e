/*
 * Declares four tables of settings and art, each with a manager class through which the game
 * reaches it. The structs hold the values, with nested records for what belongs together, and the
 * managers take their access from SheetSingleton. Nearly all of it is plain data: choices are made
 * only by GetActualAdUnitId and GetSpriteFor.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "shared/hotel_name.h"

// The Refs below need only the name; code that uses a picture includes its header.
class Picture;

// Which analytics services hear of the game. Their keys come from the build's settings.
struct AnalyticsConfig : Config {
    // Each value is a bit of its own, so several fit into one int: Adjust | Facebook is 1 | 4 = 5.
    // A further service would take 32.
    enum AnalyticsType { Adjust = 1, Firebase = 2, Facebook = 4, AppsFlyer = 8, DevToDev = 16 };  // flags

    struct AdjustSettings {
        bool startManually = false, eventBuffering = false, sendInBackground = false, launchDeferredDeeplink = false;
        std::string appToken;
        int logLevel = 0;
        bool sandboxEnvironment = false;

        // The fields are named here a second time, so a new one goes into both places.
        DESCRIBE(AdjustSettings, (), (startManually, eventBuffering, sendInBackground, launchDeferredDeeplink, appToken, logLevel, sandboxEnvironment))
    };
    struct AppsflyerSettings {
        std::string appsflyerKey, iosAppId;

        DESCRIBE(AppsflyerSettings, (), (appsflyerKey, iosAppId))
    };

    int UsingAnalytics = 0;
    AdjustSettings AdjustSetting;
    AppsflyerSettings appsflyerSetting;

    DESCRIBE(AnalyticsConfig, (Config), (UsingAnalytics, AdjustSetting, appsflyerSetting))
};

class AnalyticsConfigManager : public SheetSingleton<AnalyticsConfig, AnalyticsConfigManager> {
    // Names SheetParserContainer as the base instead of the SheetSingleton template between them,
    // and lists _localInstance, which is inherited.
    DESCRIBE(AnalyticsConfigManager, (SheetParserContainer), (_localInstance))
};

// Rewarded videos.
struct AdsConfig : Config {
    struct MaxSettingsConfig {
        std::string InitBundle;  // the application that may show videos
        std::string MaxSdkKey;
        std::string MaxSdkRewardedAdUnitId, MaxSdkRewardedAdUnitId_IOS;

        // The result is a reference into this record and lasts no longer than the record does.
        const std::string& GetActualAdUnitId() const;

        DESCRIBE(MaxSettingsConfig, (), (InitBundle, MaxSdkKey, MaxSdkRewardedAdUnitId, MaxSdkRewardedAdUnitId_IOS))
    };
    MaxSettingsConfig MaxSettings;

    DESCRIBE(AdsConfig, (Config), (MaxSettings))
};

class AdsConfigManager : public SheetSingleton<AdsConfig, AdsConfigManager> {
    DESCRIBE(AdsConfigManager, (SheetParserContainer), (_localInstance))
};

// Art that only a split test shows.
struct ABTestReferencesConfig : Config {
    struct AlternativeHotelReferences {
        Ref<Picture> MapSprite;

        DESCRIBE(AlternativeHotelReferences, (), (MapSprite))
    };
    AlternativeHotelReferences AlternativeHotelReference;

    DESCRIBE(ABTestReferencesConfig, (Config), (AlternativeHotelReference))
};

class ABTestReferencesConfigManager : public SheetSingleton<ABTestReferencesConfig, ABTestReferencesConfigManager> {
    DESCRIBE(ABTestReferencesConfigManager, (SheetParserContainer), (_localInstance))
};

// The hotels on the map.
struct LocationSpriteConfig : Config {
    struct SpriteInfo {
        // The key of the row: GetSpriteFor takes the first one that matches. A row that leaves it
        // unset counts as WestRoad.
        HotelName locationName = HotelName::WestRoad;
        Ref<Picture> locationSprite;

        DESCRIBE(SpriteInfo, (), (locationName, locationSprite))
    };
    Ref<Picture> EventGoldBubbleIcon;
    std::vector<SpriteInfo> LocationSprites;

    DESCRIBE(LocationSpriteConfig, (Config), (EventGoldBubbleIcon, LocationSprites))
};

class LocationSpritesConfigManager : public SheetSingleton<LocationSpriteConfig, LocationSpritesConfigManager> {
public:
    static Picture* GetSpriteFor(HotelName hotel);

private:
    DESCRIBE(LocationSpritesConfigManager, (SheetParserContainer), (_localInstance))
};
