/*
 * Ties three tests to the opening of hotels and to the course of a level. The upgrade tests act
 * only on the hotels they know, and the clock test gives way to the pet test when setting up a
 * level.
 */
#include "splittests/behaviors.h"

#include "framework/levels/level_config.h"
#include "shared/hotel_name.h"
#include "splittests/hard_level_test.h"

void NewBalanceBehavior::OnHotelOpened(HotelName hotel) {
    // An inactive test still makes the call, with true, asking for the default upgrades.
    const bool toDefault = !IsNeedModifyConfigs();
    if (hotel == HotelName::WestRoad) ModifyFirstLocationUpgrades(toDefault);
    if (hotel == HotelName::Island) ModifySecondLocationUpgrades(toDefault);
    if (hotel == HotelName::ForestLake) ModifyThirdLocationUpgrades(toDefault);
}

void LevelTestDecember21Behavior::OnHotelOpened(HotelName hotel) {
    if (hotel == HotelName::WestRoad) ModifyUpgradeConfigs(!IsNeedModifyConfigs());
}

void ClockBehavior::OnLevelSetUp(TreeVariables& director) {
    if (!BehaviorsManager::RunningTest<PetGumBehavior>()) SetLevelRequestsForTest(director);
}

bool ClockBehavior::LengthensLine(const LevelSettings& level) const {
    // The checks run in this order, and the level's own behaviour must be the hard one too.
    return !BehaviorsManager::RunningTest<PetGumBehavior>() && HardLevelTest<ClockBehavior>() && level.LevelBehavior == HardLevelString;
}

bool ClockBehavior::OnLevelLost(TreeVariables& /*director*/) {
    // True is returned only when the clock's own logic has run.
    if (!HardLevelTest<ClockBehavior>()) return false;
    ClockBehaviorTreeLogic();
    return true;
}
