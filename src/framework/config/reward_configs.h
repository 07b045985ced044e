#pragma once

#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "framework/levels/level_config.h"
#include "shared/resource_reward_info.h"

class Picture;

// What the player gets for coming back each day.
struct DailyLoginConfig : Config {
    struct DailyLoginInfo {
        int Day = 0;
        std::vector<BoosterGiftSettings> Boosters;
        std::vector<ResourceRewardInfo> Resources;

        DESCRIBE(DailyLoginInfo, (), (Day, Boosters, Resources))
    };
    std::vector<DailyLoginInfo> DailyLogins;

    DESCRIBE(DailyLoginConfig, (Config), (DailyLogins))
};

class DailyLoginConfigManager : public SheetSingleton<DailyLoginConfig, DailyLoginConfigManager> {
public:
    static const DailyLoginConfig::DailyLoginInfo* Get(int day);
    // Is there a reward to claim?
    static bool ReadyToReceive();

private:
    DESCRIBE(DailyLoginConfigManager, (SheetParserContainer), (_localInstance))
};

struct FortuneWheelConfig : Config {
    enum class AnimationVariants { None, GoldSmall, GoldMiddle, GoldBig, GemSmall, GemMiddle, GemBig };

    struct RewardInfo {
        bool IsJackpot = false;
        std::vector<BoosterGiftSettings> Boosters;
        std::vector<ResourceRewardInfo> Resources;
        int Weight = 0;  // chance, against the other sectors
        AnimationVariants ExtraResourceAnimation = AnimationVariants::None;

        DESCRIBE(RewardInfo, (), (IsJackpot, Boosters, Resources, Weight, ExtraResourceAnimation))
    };
    struct LocationReward {
        std::vector<RewardInfo> Rewards;  // one per sector

        DESCRIBE(LocationReward, (), (Rewards))
    };

    std::vector<LocationReward> LocationsRewards;  // by the hotel's number; later hotels use the last one
    int MaxFreeSpins = 3;
    int FreeSpinGetTimeSeconds = 0;
    int GemsToJackpotPerSpin = 2;
    int MinimumLevelJackpot = 20;  // after so many spins the jackpot can be won
    int MaximumLevelJackpot = 25;  // and after so many it is
    int MaxAdSpins = 5;

    DESCRIBE_NESTED_ENUM(AnimationVariants, None, GoldSmall, GoldMiddle, GoldBig, GemSmall, GemMiddle, GemBig)
    DESCRIBE(FortuneWheelConfig, (Config), (LocationsRewards, MaxFreeSpins, FreeSpinGetTimeSeconds, GemsToJackpotPerSpin, MinimumLevelJackpot,
                                            MaximumLevelJackpot, MaxAdSpins))
};

class FortuneWheelConfigManager : public SheetSingleton<FortuneWheelConfig, FortuneWheelConfigManager> {
public:
    // The sectors of the player's hotel, and one of them: none after the last.
    static const std::vector<FortuneWheelConfig::RewardInfo>& GetFull();
    static const FortuneWheelConfig::RewardInfo* Get(int reward);

private:
    DESCRIBE(FortuneWheelConfigManager, (SheetParserContainer), (_localInstance))
};

// A row of rewards, some of them free, the next one only after the one before it.
struct CascadeRewardConfig : Config {
    struct CascadeRewardStep {
        ResourceType rewardType = ResourceType::Gold;
        int rewardAmount = 0;
        float coefficient = 0;  // gold: times the screen's base amount

        DESCRIBE(CascadeRewardStep, (), (rewardType, rewardAmount, coefficient))
    };
    int CascadeUnlockLevel = 0;
    std::vector<CascadeRewardStep> CascadeSteps;

    DESCRIBE(CascadeRewardConfig, (Config), (CascadeUnlockLevel, CascadeSteps))
};

class CascadeRewardConfigManager : public SheetSingleton<CascadeRewardConfig, CascadeRewardConfigManager> {
    DESCRIBE(CascadeRewardConfigManager, (SheetParserContainer), (_localInstance))
};

// The piggy bank: won levels fill it with gems, real money opens it.
struct MoneyBoxConfig : Config {
    int unlockLevel = 0;
    std::string inAppId;
    int gemAddCount = 10, gemHardAddCount = 15;
    int maxGemsAmount = 300;
    Ref<Picture> pigSmall, pigNormal, pigBig;

    int FillStage(int gems) const;  // 0 to 2: a new one with each third
    Picture* PigFor(int gems) const;

    DESCRIBE(MoneyBoxConfig, (Config), (unlockLevel, inAppId, gemAddCount, gemHardAddCount, maxGemsAmount, pigSmall, pigNormal, pigBig))
};

class MoneyBoxConfigManager : public SheetSingleton<MoneyBoxConfig, MoneyBoxConfigManager> {
    DESCRIBE(MoneyBoxConfigManager, (SheetParserContainer), (_localInstance))
};
