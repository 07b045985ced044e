/*
 * Holds the settings of the mini game: when it opens, its tries and extra unlocks, and what can be
 * won. Rewards are grouped by hotel, and one reward can combine boosters, resources and a special
 * kind. Rules for a special kind are kept apart from the rewards, in SpecialRewardSettings, and
 * both sides name it with the same enum.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/config/self_loading_config.h"
#include "framework/levels/level_config.h"
#include "shared/resource_reward_info.h"

// The game with the lift, between levels.
class MiniGameConfig : public SelfLoadingConfig<MiniGameConfig> {
public:
    enum class ExtraUnlockType { Ad, Gems, InApp };
    enum class SpecialRewardType { None, Pet };

    struct GameRewardInfo {
        std::vector<BoosterGiftSettings> Boosters;
        std::vector<ResourceRewardInfo> Resources;
        // The field has the name of its type and hides it inside this struct, so the type has to
        // be written with MiniGameConfig:: in front.
        MiniGameConfig::SpecialRewardType SpecialRewardType = MiniGameConfig::SpecialRewardType::None;
        int Weight = 0;

        // Goes by the special kind alone; boosters and resources in the same reward make no
        // difference.
        bool IsPaw() const { return SpecialRewardType == MiniGameConfig::SpecialRewardType::Pet; }

        DESCRIBE(GameRewardInfo, (), (Boosters, Resources, SpecialRewardType, Weight))
    };
    struct LocationGameRewardInfo {
        HotelName LocationName = HotelName::WestRoad;
        std::vector<GameRewardInfo> GameRewards;

        DESCRIBE(LocationGameRewardInfo, (), (LocationName, GameRewards))
    };
    struct SpecialRewardSetup {
        SpecialRewardType RewardType = SpecialRewardType::None;
        int RewardPartsAmount = 0;  // that the game holds for sure
        int Weight = 0;
        std::vector<int> ForcedRewardOnGameTries;  // after so many games it is this rule
        int AdditionalTryChance = 0;  // in a hundred, that bought tries bring one part more
        int AdditionalTryLockedUntilLevel = 0;
        int LockedUntilTries = 0;

        DESCRIBE(SpecialRewardSetup, (), (RewardType, RewardPartsAmount, Weight, ForcedRewardOnGameTries, AdditionalTryChance,
                                          AdditionalTryLockedUntilLevel, LockedUntilTries))
    };

    AtLevelData unlockLevel;
    int GameTries = 0, GameTriesPerExtra = 0;
    int ExtraUnlocksPerGame = 1;
    // 480 minutes are 8 hours.
    float TokenPartsForAdRestoreTimeMinutes = 480;
    std::string inAppId;
    // Chooses how extras are unlocked; gemsPrice goes with Gems and extraInAppId with InApp, while
    // inAppId is an id of its own.
    ExtraUnlockType extraType = ExtraUnlockType::Ad;
    std::string extraInAppId;
    int gemsPrice = 0;
    std::vector<LocationGameRewardInfo> LocationGameRewards;
    std::vector<SpecialRewardSetup> SpecialRewardSettings;

private:
    DESCRIBE_NESTED_ENUM(ExtraUnlockType, Ad, Gems, InApp)
    DESCRIBE_NESTED_ENUM(SpecialRewardType, None, Pet)
    DESCRIBE(MiniGameConfig, (AbstractGameConfig), (unlockLevel, GameTries, GameTriesPerExtra, ExtraUnlocksPerGame, TokenPartsForAdRestoreTimeMinutes, inAppId,
                                                    extraType, extraInAppId, gemsPrice, LocationGameRewards, SpecialRewardSettings))
};
