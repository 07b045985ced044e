#pragma once

#include <optional>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"

// Other numbers for one level of an upgrade. What isn't named stays as it is.
struct UpgradeChange {
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    std::vector<int> upgradeNumbers{0};  // of those of its type, all that change
    int level = 0;                       // 0 is the station as it was built
    std::vector<int> price;              // amounts, in the order of the upgrade's own price
    std::optional<float> deliveryTimeMinutes, productionTime, itemConsumingTime;

    DESCRIBE(UpgradeChange, (), (upgradeType, upgradeNumbers, level, price, deliveryTimeMinutes, productionTime, itemConsumingTime))
};

// The economy that a split test tries out.
struct NewBalanceConfig : Config {
    struct HotelChanges {
        HotelName Name = HotelName::None;
        std::vector<int> DecorationLevels;  // with which the decorations open, by their place in the hotel; 0 changes nothing
        std::vector<UpgradeChange> Upgrades;

        DESCRIBE(HotelChanges, (), (Name, DecorationLevels, Upgrades))
    };
    int WandUnlockLevel = 0;
    std::vector<HotelChanges> Hotels;

    DESCRIBE(NewBalanceConfig, (Config), (WandUnlockLevel, Hotels))
};

class NewBalanceConfigManager : public SheetSingleton<NewBalanceConfig, NewBalanceConfigManager> {
    DESCRIBE(NewBalanceConfigManager, (SheetParserContainer), (_localInstance))
};
