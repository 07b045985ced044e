/*
 * Writes the sprite tags by which a rich text shows an icon, with names taken from a config, an
 * enum or fixed words.
 */
#include "framework/layout/text_icons.h"

#include "engine/core/enums.h"
#include "framework/config/resource_config.h"

namespace {
std::string Tag(const std::string& icon) { return "<sprite name=\"" + icon + "\">"; }
}  // namespace

std::string TextIcons::GetIconCode(ResourceType resource) {
    const std::string key = ResourceConfigManager::GetTMPKey(resource);
    // An empty key is passed on bare, as a tag around it would name no sprite.
    return key.empty() ? key : Tag(key);
}

// The sprite bears the name of the enum value, so renaming one means renaming the other.
std::string TextIcons::GetIconCode(BoosterType booster) { return Tag(EnumName(booster)); }
// Joined without a separator: "Anna" and "Winter" ask for the sprite "AnnaWinter".
std::string TextIcons::GetSkinCode(const std::string& character, const std::string& skin) { return Tag(character + skin); }
std::string TextIcons::GetInfLiveCode() { return Tag("infLives"); }
std::string TextIcons::GetClockCode() { return Tag("clock"); }
std::string TextIcons::GetPawsCode() { return "<sprite name = \"paws\">"; }
