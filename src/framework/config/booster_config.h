/*
 * Describes the boosters' table, one row for each booster, and a manager whose static Get finds a
 * row by type, so callers need no instance at hand.
 */
#pragma once

#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "profile/at_level_data.h"
#include "shared/booster_type.h"

// The name is enough for the Ref fields; the source that registers these types includes the full
// definition.
class Picture;

struct BoosterConfig : Config {
    struct BoosterInfo {
        BoosterType Key = BoosterType::None;
        Ref<Picture> HighResIcon, ActiveIcon, DeactiveIcon, RewardIcon;
        int Price = 0;  // gems for a pack
        int PackAmount = 0;
        AtLevelData UnlockLevel;
        bool GetForAds = false;

        // A new field has to be added to this list too, or the description doesn't know it.
        DESCRIBE(BoosterInfo, (), (Key, HighResIcon, ActiveIcon, DeactiveIcon, RewardIcon, Price, PackAmount, UnlockLevel, GetForAds))
    };
    std::vector<BoosterInfo> Boosters;

    DESCRIBE(BoosterConfig, (Config), (Boosters))
};

class BoosterConfigManager : public SheetSingleton<BoosterConfig, BoosterConfigManager> {
public:
    static BoosterConfig::BoosterInfo* Get(BoosterType type);

private:
    DESCRIBE(BoosterConfigManager, (SheetParserContainer), (_localInstance))
};
