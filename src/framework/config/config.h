#pragma once

#include <string>

#include "engine/core/describe.h"

// One record of a configuration table.
struct Config {
    std::string Id;
    DESCRIBE(Config, (), (Id))
};
