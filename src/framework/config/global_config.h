#pragma once

#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "profile/at_level_data.h"
#include "shared/booster_type.h"

// The balance and the switches of the whole game.
struct GlobalConfig : Config {
    struct BoostersStartValue {
        BoosterType boosterType = BoosterType::None;
        int Quanity = 0;
        DESCRIBE(BoostersStartValue, (), (boosterType, Quanity))
    };

    // Lives
    int LivePrice = 300;  // gems for one
    int LiveRestoreAmount = 1;
    int MaxLives = 5;
    int LiveRestoreTime = 1800;  // seconds for one
    int RewardLivesLimit = 5;    // so many lives may be earned by videos

    // What a new player has
    int InitialCoins = 100, InitialGems = 0, InitialLikes = 0;
    std::vector<BoostersStartValue> BoosterInitialAmount;

    // The second chance after a lost level
    int SecondChanceGemPrice = 149;
    int SecondChanceGuestsForAdditionalGoal = 1, SecondChanceGuestsForGold = 3;
    int SecondChanceRequests = 3;
    int SecondChanceSecondsForTime = 30;

    // Rewards
    int DoubleRewardLevel = 8;  // from this level on a video may double the reward
    int DoubleRewardOftennessForPayers = 1;
    int FreeGemsAmount = 2;
    int WatchAdDelay = 60, WatchAdDelayForPayers = 60;  // seconds between two videos for gems
    int KeysPerLevel = 0;
    int facebookLoginReward = 0;  // gems for the first sign-in

    // When something opens
    AtLevelData PlayWindowUnlockLevel;  // until then levels start at once
    AtLevelData RestartWindowUnlockLevel, LocationsUnlockLevel, GemsUnlockLevel, FortuneWheelUnlockLevel, UpgradesUnlockLevel, PiggyBankUnlockLevel,
        DailyLoginUnlockLevel, SkinsUnlockLevel, DecorationsUnlockLevel, InstantCleaningUnlockLevel, PermanentHotelUnlockLevel;
    AtLevelData WithoutFortuneRateLevel, WithFortuneRateLevel;  // when the player is asked for a rating

    // The cloud
    std::string Android_ConfigFilepath, Android_DEVConfigFilepath, IOS_ConfigFilepath, IOS_DEVConfigFilepath;
    std::string TimeServer;       // any web site, if not StorageUrl's server: its answers carry the time
    std::string StorageUrl;       // a server's address or a folder
    std::string userSandboxPath;  // of a player's save; holds "{UserId}"
    std::vector<int> CloudSynchronizationLevels;  // after so many levels, whoever is no longer signed in is invited again

    bool IsRecomendationsEnabled = false;
    bool OverrideTestUsage = false, SimulateTestsRandom = false;  // of split tests, for debugging
    int UsedTests = 0;

    DESCRIBE(GlobalConfig, (Config),
             (LivePrice, LiveRestoreAmount, MaxLives, LiveRestoreTime, RewardLivesLimit, InitialCoins, InitialGems, InitialLikes, BoosterInitialAmount,
              SecondChanceGemPrice, SecondChanceGuestsForAdditionalGoal, SecondChanceGuestsForGold, SecondChanceRequests, SecondChanceSecondsForTime,
              DoubleRewardLevel, DoubleRewardOftennessForPayers, FreeGemsAmount, WatchAdDelay, WatchAdDelayForPayers, KeysPerLevel, facebookLoginReward,
              PlayWindowUnlockLevel, RestartWindowUnlockLevel, LocationsUnlockLevel, GemsUnlockLevel, FortuneWheelUnlockLevel, UpgradesUnlockLevel,
              PiggyBankUnlockLevel, DailyLoginUnlockLevel, SkinsUnlockLevel, DecorationsUnlockLevel, InstantCleaningUnlockLevel,
              PermanentHotelUnlockLevel, WithoutFortuneRateLevel, WithFortuneRateLevel, Android_ConfigFilepath, Android_DEVConfigFilepath,
              IOS_ConfigFilepath, IOS_DEVConfigFilepath, TimeServer, StorageUrl, userSandboxPath, CloudSynchronizationLevels, IsRecomendationsEnabled,
              OverrideTestUsage, SimulateTestsRandom, UsedTests))
};

class GlobalConfigManager : public SheetSingleton<GlobalConfig, GlobalConfigManager> {
public:
    // Where this platform's files lie in the cloud, followed by the file's name.
    static std::string GetPlatformConfigFilePath(const std::string& filename);
    static int GetBoosterInitialQuanity(BoosterType type);

private:
    DESCRIBE(GlobalConfigManager, (SheetParserContainer), (_localInstance))
};
