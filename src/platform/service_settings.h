#pragma once

#include <string>

#include "engine/core/describe.h"

// Addresses, keys and accounts of the services that a published game talks to. They are in data/services.json, which is
// in no repository: {"UpdateServer": "https://..."}. What isn't there keeps its default; while that is empty, its
// feature is off.
struct ServiceSettings {
    // The help desk knows the game by these, one of each kind of phone, and players by what is signed with the key.
    struct HelpDeskSettings {
        std::string AndroidApiKey = "7bf0c2e95d4a1836ce07b9f3a52d1e64", IOSApiKey = "e0d5a37f92c4b8160fa3d9e7b2c54a18";
        std::string AndroidAppId = "varnholt_platform_18645790372958036-4bc07a1f3e96d58", IOSAppId = "varnholt_platform_19573064259847302-6ad94f0e2b7c31d";
        std::string DomainName;
        std::string SigningKey;

        DESCRIBE(HelpDeskSettings, (), (AndroidApiKey, IOSApiKey, AndroidAppId, IOSAppId, DomainName, SigningKey))
    };
    // The account from which the game writes to its support.
    struct MailSettings {
        std::string smtpServer;
        int port = 587;
        std::string from, mailto;
        std::string username, password;
        std::string certificates;  // a file of those that are trusted; unless given, the system's

        DESCRIBE(MailSettings, (), (smtpServer, port, from, mailto, username, password, certificates))
    };

    // Who recommends products for offers, and the game's ids at the tracker that hears what became of it.
    struct RecommendationSettings {
        std::string myTrackerIdAndroid, myTrackerIdIos;
        std::string requestUrlForItem, requestUrlForSet;

        DESCRIBE(RecommendationSettings, (), (myTrackerIdAndroid, myTrackerIdIos, requestUrlForItem, requestUrlForSet))
    };

    bool DeveloperBuild = false;  // testers can change everything: see the windows of src/meta/cheats

    std::string UpdateServer;  // says whether a version may still be played; ends with "/"
    std::string GeoService;    // says where the player is: {"country_code": "US", "region": "California"}
#ifdef __ANDROID__
    std::string Store = "market://details?id=";  // where players get our games and rate them; a game's id follows
#else
    std::string Store = "https://quendale.example/games/";  // the same in a browser
#endif
    std::string PrivacyPage = "https://quendale.example/privacy";  // what happens to players' data, and how they object to it

    std::string DeviceFunnel;  // chooses videos by the device; ends with "/"
    std::string StatusService;  // says whether players may be asked for tracking; ends with "/"
    HelpDeskSettings HelpDesk;
    MailSettings Mail;
    RecommendationSettings Recommendations;

    static ServiceSettings& Main();

    DESCRIBE(ServiceSettings, (), (DeveloperBuild, UpdateServer, GeoService, Store, PrivacyPage, DeviceFunnel, StatusService, HelpDesk, Mail, Recommendations))
};
