/*
 * Reads two things from the game-wide table: where this platform's cloud files lie, and how many
 * of a booster a new player gets.
 */
#include "framework/config/global_config.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "framework/services/game_prefs.h"

REGISTER(GlobalConfig::BoostersStartValue);
REGISTER(GlobalConfig);
REGISTER(GlobalConfigManager);

std::string GlobalConfigManager::GetPlatformConfigFilePath(const std::string& filename) {
    const GlobalConfig& config = Main();
    const bool development = GamePrefs::UseDevConfigTests();
    if (Application::GetPlatform() == Platform::Android) return (development ? config.Android_DEVConfigFilepath : config.Android_ConfigFilepath) + filename;
    // Any platform but Android takes the iOS paths. The name is appended as it is, so the
    // configured path must bring its own separator.
    return (development ? config.IOS_DEVConfigFilepath : config.IOS_ConfigFilepath) + filename;
}

int GlobalConfigManager::GetBoosterInitialQuanity(BoosterType type) {
    const auto& amounts = Main().BoosterInitialAmount;
    const auto found = std::ranges::find(amounts, type, &GlobalConfig::BoostersStartValue::boosterType);
    // A booster that isn't listed starts at 0; of duplicates the first counts.
    return found == amounts.end() ? 0 : found->Quanity;
}
