/*
 * Supplies the clock's half of a hard-level test: HardLevelBehavior handles the level, and the
 * answers given here tell it whether the clock is owned or chosen and whether the pet gum test is
 * running instead. It also raises the clock's time bonus on the level that unlocks the clock.
 */
#include "framework/config/passives_config.h"
#include "framework/levels/game_progress_stats.h"
#include "profile/passives_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"

namespace {
constexpr float BonusOnItsLevel = 1.3f;  // so much longer guests wait where the clock is first offered
}

void ClockBehavior::CheckForEnable() {
    bonus.TakeBack();
    HardLevelBehavior::CheckForEnable();
}

void ClockBehavior::OnLevelLoaded() {
    // The bonus sits in the main passives table, so it is taken back at each level load before the
    // unlock level is checked.
    bonus.TakeBack();
    const PassivesConfig::PassiveInfo* clock = PassivesConfigManager::Get(PassivesType::Clock);
    if (clock && clock->UnlockLevel.IsCurrentLevel()) bonus.Set(PassivesConfigManager::Main().ClockPassiveTImeBonus, BonusOnItsLevel);
}

bool ClockBehavior::IsLevelOfOtherTest() const { return BehaviorsManager::RunningTest<PetGumBehavior>(); }
bool ClockBehavior::IsHelpOwned() const { return PassivesNode::IsPassiveUnlocked(PassivesType::Clock); }
bool ClockBehavior::IsHelpChosen() const { return PassivesNode::CurrentSelectedPassive() == PassivesType::Clock; }

void ClockBehavior::SendConversion(const std::string& payer, const std::string& state) const {
    AnalyticsManager::SendEventClock(Name, Variant(), payer, state, "none");
}

std::string ClockBehavior::GetAdditiveMetrics() const {
    // The first level yields lvl_0 here, so the base metric lvl_1 isn't used for it.
    const bool isFirstLevel = ProgressNode::CurrentSelectedLocation() == HotelName::WestRoad && ProgressNode::GameProgressStats().LocationTotalLevel == 0;
    return isFirstLevel ? "lvl_0" : GetLevelMetrics({7, 8, 9, 25});
}

void ClockBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const { parameters.emplace_back("Conversion State", GetConversionState()); }
