/*
 * Describes the perks and the strength of the clock, and gives access to them through a manager
 * with static methods.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "profile/at_level_data.h"
#include "shared/passives_type.h"

class Picture;

// Perks, of which the player selects one.
struct PassivesConfig : Config {
    struct PassiveInfo {
        PassivesType PassiveType = PassivesType::None;
        Ref<Picture> ActiveIcon, DeactiveIcon;
        std::string DescriptionKey;
        AtLevelData UnlockLevel;
        bool isAutoUnlock = false;
        AtLevelData AutoUnlockLevel;

        DESCRIBE(PassiveInfo, (), (PassiveType, ActiveIcon, DeactiveIcon, DescriptionKey, UnlockLevel, isAutoUnlock, AutoUnlockLevel))
    };
    // A factor, not a share to add: 20 seconds become 23 with 1.15.
    float ClockPassiveTImeBonus = 1.15f;  // guests wait so much longer with the clock
    std::vector<PassiveInfo> Passives;

    DESCRIBE(PassivesConfig, (Config), (ClockPassiveTImeBonus, Passives))
};

class PassivesConfigManager : public SheetSingleton<PassivesConfig, PassivesConfigManager> {
public:
    // Null if the config has no row for the type.
    static const PassivesConfig::PassiveInfo* Get(PassivesType type);
    // Worked out anew at each call, so a kept result goes stale when the perk or the session
    // changes.
    static float GetClockBonusMultiplier();

private:
    DESCRIBE(PassivesConfigManager, (SheetParserContainer), (_localInstance))
};
