#pragma once

#include <string>

#include "engine/core/describe.h"

// Addresses, keys and accounts of the services that a published game talks to. They are in data/services.json, which is
// in no repository: {"UpdateServer": "https://..."}. What isn't there keeps its default; while that is empty, its
// feature is off.
struct ServiceSettings {
    std::string UpdateServer;  // says whether a version may still be played; ends with "/"
    std::string GeoService;    // says where the player is: {"country_code": "US", "region": "California"}
    std::string StorePage = "market://details?id=com.quendale.hotel";  // where players get the game and rate it

    static ServiceSettings& Main();

    DESCRIBE(ServiceSettings, (), (UpdateServer, GeoService, StorePage))
};
