#pragma once

#include <string>

#include "shared/booster_type.h"
#include "shared/resource_type.h"

// Icons that stand in a text among its letters.
class TextIcons {
public:
    static std::string GetIconCode(ResourceType resource);  // empty if it has none
    static std::string GetIconCode(BoosterType booster);
    static std::string GetSkinCode(const std::string& character, const std::string& skin);
    static std::string GetInfLiveCode();
    static std::string GetClockCode();
    static std::string GetPawsCode();
};
