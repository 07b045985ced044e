#pragma once

#include <string>

#include "engine/core/describe.h"

// Addresses, keys and accounts of the services that a published game talks to. They are in data/services.json, which is
// in no repository: {"UpdateServer": "https://..."}. What isn't there is empty, and then its feature is off.
struct ServiceSettings {
    std::string UpdateServer;  // says whether a version may still be played; ends with "/"

    static ServiceSettings& Main();

    DESCRIBE(ServiceSettings, (), (UpdateServer))
};
