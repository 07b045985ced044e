/*
 * Finds a skin by two linear searches, first for the character and then in that character's own
 * list. A miss in either gives null, and of two equal names the first counts.
 */
#include "framework/config/skins_config.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/text.h"
#include "engine/draw/picture.h"

REGISTER(SkinObtainWayData);
REGISTER(SkinData);
REGISTER(CharacterSkinConfig);
REGISTER(SkinsConfig);

const SkinData* CharacterSkinConfig::GetSkinData(const std::string& skinName) const {
    const auto skin = std::ranges::find(skins, skinName, &SkinData::skinName);
    // The pointer leads into the vector itself, so it holds only while skins isn't changed and the
    // config lives.
    return skin == skins.end() ? nullptr : &*skin;
}

std::string CharacterSkinConfig::PuppetName() const { return ToLower(characterName); }

const CharacterSkinConfig* SkinsConfig::Find(const std::string& characterName) const {
    const auto character = std::ranges::find(characterSkinConfigs, characterName, &CharacterSkinConfig::characterName);
    return character == characterSkinConfigs.end() ? nullptr : &*character;
}

const SkinData* SkinsConfig::GetSkinData(const std::string& characterName, const std::string& skinName) const {
    const CharacterSkinConfig* character = Find(characterName);
    return character ? character->GetSkinData(skinName) : nullptr;
}
