#pragma once

#include <map>
#include <string>

#include "profile/profile_node.h"
#include "shared/hotel_position.h"
#include "shared/skin_types.h"

struct SkinsNodeContainer {
    std::map<std::string, std::string> CurrentSkinsByCharacterName;
    std::map<std::string, std::map<std::string, SkinConditionType>> CharactersSkinDataByName;

    DESCRIBE(SkinsNodeContainer, (), (CurrentSkinsByCharacterName, CharactersSkinDataByName))
};

// What the staff wears, and what else it could.
class SkinsNode : public ProfileNode<SkinsNodeContainer, SkinsNode> {
public:
    static constexpr const char* DefaultKey = "Base";  // each character has it from the start

    static SkinsNodeContainer GetDefaultData();
    static void Join(SkinsNodeContainer& ours, const SkinsNodeContainer& theirs);

    static std::string GetCharacterNameForSkinData(HotelPosition position);  // empty for a role without skins
    static std::string GetCurrentSkin(const std::string& characterName);
    static bool IsCurrentSkin(const std::string& characterName, const std::string& skinName) { return GetCurrentSkin(characterName) == skinName; }
    static SkinConditionType GetSkinCondition(const std::string& characterName, const std::string& skinName);

    static void SetCharacterSkin(const std::string& characterName, const std::string& skinName);  // only an unlocked one
    static void UnlockSkin(const std::string& characterName, const std::string& skinName);
    static void SetSkinEnabledForBuy(const std::string& characterName, const std::string& skinName);
    static void SetSkinsCondition(SkinConditionType condition);  // of all but the first
};
