#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "profile/at_level_data.h"
#include "shared/buff_stat.h"
#include "shared/game_event_type.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/level_difficulty.h"
#include "shared/param_image.h"
#include "shared/resource_reward_info.h"
#include "shared/upgrade_entity.h"

class Picture;

// One level of an upgrade: what all kinds have in common.
struct HotelUpgradeLevel {
    LevelDifficulty showUpgradeAtDifficulty = LevelDifficulty::Starting;  // from this difficulty on it can be bought
    Ref<Picture> upgradeSpriteUI;
    std::string upgradeOverrideDescription;  // instead of the upgrade's, unless empty
    int starsCount = 0;
    bool inAppUpgrade = false;  // sold for real money
    std::string inAppId;
    std::string uniqDescription;
    std::string linkedOfferId;
    std::vector<ResourceRewardInfo> defaultPrice, eventPrice;
    float deliveryTimeMinutes = 0;
    bool freeDelivery = false;  // need not be waited for

    DESCRIBE(HotelUpgradeLevel, (), (showUpgradeAtDifficulty, upgradeSpriteUI, upgradeOverrideDescription, starsCount, inAppUpgrade, inAppId,
                                     uniqDescription, linkedOfferId, defaultPrice, eventPrice, deliveryTimeMinutes, freeDelivery))
};

// A row of the upgrades window: a number now, and after the next level.
struct UpgradeDiffParamsSetup {
    ParamImage paramImage = ParamImage::Gold;
    int upgradeParamId = 0;
    std::string paramName;
    float paramOldValue = 0, paramNewValue = 0;
    std::string paramMeasureString;
};

struct UniqParamsInfo {
    ParamImage image = ParamImage::Gold;
    int id = 0;

    DESCRIBE(UniqParamsInfo, (), (image, id))
};

// Something in a hotel that gets better level by level, counted from 0. Whoever needs a number asks for it at that
// moment: live events put others in place of the gold, and skins change them all.
class HotelUpgradeBase : public Asset {
public:
    UpgradeEntity upgradeEntity = UpgradeEntity::Item;
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumberId = 0;         // among those of its type in the hotel
    std::string upgradeName;         // keys of texts
    std::string upgradeDescription;
    AtLevelData unlockAtLevel;       // of what is upgraded
    AtLevelData retiresAtLevel{._locationName = HotelName::None};  // from there on it would help nobody, and isn't sold
    std::vector<UniqParamsInfo> paramsInfo;

    virtual int GetMaxLevel() const = 0;  // how many there are
    virtual const HotelUpgradeLevel& GetLevel(int level) const = 0;
    virtual std::vector<UpgradeDiffParamsSetup> GetUpgradeParamsInfo(int currentLevel) const = 0;

    int GetMaxLevelInDifficulty(LevelDifficulty difficulty) const;
    const std::vector<ResourceRewardInfo>& GetPrice(int level, bool isEventPrice) const;
    bool IsInLiveEvents() const { return GetMaxLevel() > 1 && !GetPrice(1, true).empty(); }  // they borrow what they have prices for
    float GetDeliveryTime(int level) const { return GetLevel(level).deliveryTimeMinutes; }
    bool IsFreeDelivery(int level) const { return GetLevel(level).freeDelivery; }
    std::string GetDescription(int level) const;
    int GetParamUniqId(ParamImage image) const;  // 0 if it has none

protected:
    UpgradeDiffParamsSetup Param(ParamImage image, const std::string& key, float oldValue, float newValue) const;

private:
    DESCRIBE(HotelUpgradeBase, (Asset),
             (upgradeEntity, upgradeType, upgradeNumberId, upgradeName, upgradeDescription, unlockAtLevel, retiresAtLevel, paramsInfo))
};

// A station that makes items.
class HotelGeneratorUpgrade : public HotelUpgradeBase {
public:
    struct EventGeneratorUpgradeInfo {
        int linkedItemGold = 0, itemAsIngredientBonus = 0;
        DESCRIBE(EventGeneratorUpgradeInfo, (), (linkedItemGold, itemAsIngredientBonus))
    };
    struct GeneratorUpgradeLevel : HotelUpgradeLevel {
        Ref<Picture> generatorSprite;
        int linkedItemGold = 0;         // gold of an item that it made
        int itemAsIngredientBonus = 0;  // more gold if the item goes into another
        float patienceBonusSeconds = 0;
        float productionTime = 0, productionTime_2 = 0;  // seconds, as all that follow
        float ingredientForProductionConsumeTime = 0;
        float storageTime = 0, itemConsumingTime = 0, itemReloadTime = 0;
        int itemsCapacity = 0;
        std::map<GameEventName, EventGeneratorUpgradeInfo> infoForEvents;

        int GetLinkedItemGold() const;
        int GetItemAsIngredientBonus() const;

        DESCRIBE(GeneratorUpgradeLevel, (HotelUpgradeLevel),
                 (generatorSprite, linkedItemGold, itemAsIngredientBonus, patienceBonusSeconds, productionTime, productionTime_2,
                  ingredientForProductionConsumeTime, storageTime, itemConsumingTime, itemReloadTime, itemsCapacity, infoForEvents))
    };

    std::vector<GeneratorUpgradeLevel> upgradeLevels;
    struct {
        BuffStat linkedItemGold, itemAsIngredientBonus, patienceBonusSeconds, productionTime, productionTime_2, ingredientForProductionConsumeTime,
            storageTime, itemConsumingTime, itemReloadTime, itemsCapacity;
    } generatorBuffs;

    int GetMaxLevel() const override { return static_cast<int>(upgradeLevels.size()); }
    const GeneratorUpgradeLevel& GetLevel(int level) const override { return upgradeLevels.at(static_cast<std::size_t>(level)); }
    std::vector<UpgradeDiffParamsSetup> GetUpgradeParamsInfo(int currentLevel) const override;

    float GetPatienceTime(int level) const;
    float GetProductionTime(int level) const;
    float GetItemConsumingTimeTime(int level) const;

private:
    DESCRIBE(HotelGeneratorUpgrade, (HotelUpgradeBase), (upgradeLevels))
};

// A dish or a drink that guests pay for.
class HotelItemUpgrade : public HotelUpgradeBase {
public:
    struct EventItemUpgradeInfo {
        int goldValue = 0, itemAsIngredientBonus = 0;
        DESCRIBE(EventItemUpgradeInfo, (), (goldValue, itemAsIngredientBonus))
    };
    struct ItemUpgradeLevel : HotelUpgradeLevel {
        int goldValue = 0;
        int itemAsIngredientBonus = 0;
        float patienceBonusSeconds = 0;
        std::map<GameEventName, EventItemUpgradeInfo> infoForEvents;

        int GetItemAsIngredientBonus() const;

        DESCRIBE(ItemUpgradeLevel, (HotelUpgradeLevel), (goldValue, itemAsIngredientBonus, patienceBonusSeconds, infoForEvents))
    };

    std::vector<ItemUpgradeLevel> upgradeLevels;
    struct {
        BuffStat goldValue, itemAsIngredientBonus, patienceBonusSeconds;
    } itemBuffs;

    int GetMaxLevel() const override { return static_cast<int>(upgradeLevels.size()); }
    const ItemUpgradeLevel& GetLevel(int level) const override { return upgradeLevels.at(static_cast<std::size_t>(level)); }
    std::vector<UpgradeDiffParamsSetup> GetUpgradeParamsInfo(int currentLevel) const override;

    int GetGoldValue(int level) const;
    float GetPatienceTime(int level) const;

private:
    DESCRIBE(HotelItemUpgrade, (HotelUpgradeBase), (upgradeLevels))
};

// A station or a room that serves guests.
class HotelServiceUpgrade : public HotelUpgradeBase {
public:
    struct EventServiceUpgradeInfo {
        int serviceGoldValue = 0, goldCheckInPrice = 0, goldCheckInNeededColorPrice = 0, goldCheckOutPrice = 0;
        DESCRIBE(EventServiceUpgradeInfo, (), (serviceGoldValue, goldCheckInPrice, goldCheckInNeededColorPrice, goldCheckOutPrice))
    };
    struct ServiceUpgradeLevel : HotelUpgradeLevel {
        Ref<Picture> serviceSprite;
        int goldCheckInPrice = 0;
        int goldCheckInNeededColorPrice = 0;  // into a room of the colour that the guest wished
        int goldCheckOutPrice = 0;
        int serviceGoldValue = 0;
        int goldYellowZonePenalty = 0, goldRedZonePenalty = 0;
        float patienceBonusSeconds = 0;
        int serviceOperationTime = 0;  // seconds
        int serviceCapacity = 0;
        std::map<GameEventName, EventServiceUpgradeInfo> infoForEvents;

        DESCRIBE(ServiceUpgradeLevel, (HotelUpgradeLevel), (serviceSprite, goldCheckInPrice, goldCheckInNeededColorPrice, goldCheckOutPrice,
                                                            serviceGoldValue, goldYellowZonePenalty, goldRedZonePenalty, patienceBonusSeconds,
                                                            serviceOperationTime, serviceCapacity, infoForEvents))
    };

    std::vector<ServiceUpgradeLevel> upgradeLevels;
    struct {
        BuffStat goldCheckInPrice, goldCheckInNeededColorPrice, goldCheckOutPrice, serviceGoldValue, goldYellowZonePenalty, goldRedZonePenalty,
            patienceBonusSeconds, serviceOperationTime, serviceCapacity;
    } serviceBuffs;

    int GetMaxLevel() const override { return static_cast<int>(upgradeLevels.size()); }
    const ServiceUpgradeLevel& GetLevel(int level) const override { return upgradeLevels.at(static_cast<std::size_t>(level)); }
    std::vector<UpgradeDiffParamsSetup> GetUpgradeParamsInfo(int currentLevel) const override;

    int GetServiceGold(int level) const;
    int GetGoldCheckIn(int level) const;
    int GetGoldCheckInNeededColor(int level) const;
    int GetGoldCheckOut(int level) const;
    float GetPatienceTime(int level) const;
    float GetOperationTime(int level) const;

private:
    DESCRIBE(HotelServiceUpgrade, (HotelUpgradeBase), (upgradeLevels))
};

// What the player should buy, from so many won levels in the hotel on.
struct Recommendation {
    int locationProgress = 0;
    int upgradeNumber = 0;
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int recommendedLevel = 0;

    DESCRIBE(Recommendation, (), (locationProgress, upgradeNumber, upgradeType, recommendedLevel))
};

// All upgrades of one hotel.
class HotelUpgradesAsset : public Asset {
public:
    ::HotelName hotelName = HotelName::None;
    std::vector<Ref<HotelUpgradeBase>> setOfUpgradesForHotel;
    std::vector<Recommendation> upgradeRecommendations;

    // In the set's order.
    std::vector<HotelItemUpgrade*> GetItemUpgrades() const;
    std::vector<HotelGeneratorUpgrade*> GetGeneratorUpgrades() const;
    std::vector<HotelServiceUpgrade*> GetServiceUpgrade() const;
    HotelUpgradeBase* GetUpgradeConfigByType(HotelUpgradeType type, int number) const;  // or none

    static Ref<HotelUpgradesAsset> Current;       // of the hotel where the player is; none outside a hotel
    static HotelUpgradesAsset* Of(HotelName hotel);  // wherever the player is; none if the hotel has none

private:
    DESCRIBE(HotelUpgradesAsset, (Asset), (hotelName, setOfUpgradesForHotel, upgradeRecommendations))
};
