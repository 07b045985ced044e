#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/config/self_loading_config.h"
#include "profile/at_level_data.h"
#include "shared/buff_data.h"
#include "shared/hotel_position.h"
#include "shared/skin_types.h"

class Picture;

// How a look is obtained. Only the members of its type count.
struct SkinObtainWayData {
    SkinObtainWayType skinObtainWayType = SkinObtainWayType::None;
    int dailyLoginAmount = 0;
    AtLevelData OpenAtLevel;
    int levelsCompletedCount = 0;
    int crystalsAmount = 0, goldAmount = 0;
    std::vector<std::string> offerNames;
    std::shared_ptr<SkinObtainWayData> wayToBuyWithoutOffer;
    float realMoneyAmountForAnalytics = 0;
    std::string androidProductId, iosProductId;
    HotelName hotelName = HotelName::WestRoad;

    DESCRIBE(SkinObtainWayData, (), (skinObtainWayType, dailyLoginAmount, OpenAtLevel, levelsCompletedCount, crystalsAmount, goldAmount, offerNames,
                                     wayToBuyWithoutOffer, realMoneyAmountForAnalytics, androidProductId, iosProductId, hotelName))
};

// One look of a character.
struct SkinData {
    std::string skinName;  // in the puppet and in the profile
    std::string skinNameLocalizeKey, skinDescLocalizeKey;
    Ref<Picture> skinImage;
    SkinObtainWayData skinObtainWay;
    SkinObtainWayData howToUnlockOffer;       // while no offer of it was ever started
    SkinObtainWayData howGetSkinWithoutOffer;  // once one was, and none is running
    std::vector<BuffData> SkinBuffs;

    DESCRIBE(SkinData, (), (skinName, skinNameLocalizeKey, skinDescLocalizeKey, skinImage, skinObtainWay, howToUnlockOffer,
                            howGetSkinWithoutOffer, SkinBuffs))
};

struct CharacterSkinConfig {
    std::string characterName;
    HotelPosition employee = HotelPosition::Pellarin;
    std::vector<SkinData> skins;

    const SkinData* GetSkinData(const std::string& skinName) const;  // or none
    std::string PuppetName() const;

    DESCRIBE(CharacterSkinConfig, (), (characterName, employee, skins))
};

// The looks of all characters.
class SkinsConfig : public SelfLoadingConfig<SkinsConfig> {
public:
    std::vector<CharacterSkinConfig> characterSkinConfigs;

    const CharacterSkinConfig* Find(const std::string& characterName) const;                           // or none
    const SkinData* GetSkinData(const std::string& characterName, const std::string& skinName) const;  // or none

    DESCRIBE(SkinsConfig, (AbstractGameConfig), (characterSkinConfigs))
};
