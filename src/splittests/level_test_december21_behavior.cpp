/*
 * Tries out easier levels and changed hotel upgrades on new players. Level goals are altered by a
 * catalogue patch, upgrades when a hotel opens, and each kind of change is kept in its own record
 * so that it can be taken back separately.
 */
#include "framework/levels/level_config_manager.h"
#include "shared/hotel_name.h"
#include "splittests/behaviors.h"
#include "splittests/upgrade_changes.h"

void LevelTestDecember21Behavior::CheckForEnable() {
    Enabled = IsNew;
    LevelConfigManager::Instance()->Patch(Bind<&LevelTestDecember21Behavior::ChangeLevels>(this));
}

// Fourteen levels ask for a little less.
void LevelTestDecember21Behavior::ChangeLevels(LevelConfig& catalogue) {
    constexpr std::pair<int, int> Targets[] = {{5, 48},  {7, 58},  {8, 70},  {9, 70},  {10, 70}, {11, 15},  {12, 17},
                                               {13, 75}, {14, 80}, {15, 20}, {17, 20}, {18, 103}, {19, 19}, {20, 115}};
    // Taking back comes before the check, so leaving the group restores the usual goals.
    levels.TakeBack();
    if (!isTesting || !Enabled || GetCurrentGroupType() != GroupType::C_levels) return;
    for (const auto& [number, target] : Targets) {
        LevelSettings* level = FindLevel(catalogue, number);
        if (!level) continue;
        levels.Set(level->GoalTargetValue, target);
        // Numbers below 10 are padded: 5 gives LTDecember21_Level_05, 10 gives
        // LTDecember21_Level_10.
        levels.Set(level->LevelBehavior, "LTDecember21_Level_" + std::string(number < 10 ? "0" : "") + std::to_string(number));
    }
}

void LevelTestDecember21Behavior::OnHotelOpened(HotelName hotel) {
    using enum HotelUpgradeType;
    // At that level: its price, delivery, production and consumption time.
    static const UpgradeChange Changes[] = {
        {Cleaner, {0}, 0, {}, {}, {}, 3.5f},       {DrinkItem, {0}, 1, {300}, {}, {}, {}},      {FoodGenerator, {0}, 1, {}, {}, 5.f, {}},
        {FoodGenerator, {0}, 2, {}, {}, 4.f, {}},  {DrinkGenerator, {0}, 1, {}, {}, 5.f, {}},   {DrinkGenerator, {0}, 2, {}, {}, 4.f, {}},
    };
    // Each opening starts from the usual upgrades, so changes made for the first hotel don't stay
    // when another one opens.
    upgrades.TakeBack();
    if (hotel == HotelName::WestRoad && IsNeedModifyConfigs()) ChangeUpgrades(hotel, Changes, upgrades);
}
