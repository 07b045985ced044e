#include "framework/config/passives_config.h"
#include "framework/levels/level_config_manager.h"
#include "profile/passives_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"

namespace {
constexpr float BonusOnItsLevel = 1.3f;  // so much longer guests wait where the clock is first offered
constexpr int LikesOfHardLevel = 20;
}  // namespace

void ClockBehavior::CheckForEnable() {
    Enabled = IsNew;
    bonus.TakeBack();
    LevelConfigManager::Instance()->Patch(Bind<&ClockBehavior::MakeLevelHard>(this));
}

void ClockBehavior::MakeLevelHard(LevelConfig& catalogue) {
    level.TakeBack();
    LevelSettings* hard = FindLevel(catalogue, 8);
    if (!hard || !IsTriedOut() || IsLevelOfOtherTest()) return;
    level.Set(hard->LevelBehavior, HardLevelString);
    level.Set(hard->MainGoalType, LevelPossibleMainGoal::GetLikes);
    level.Set(hard->GoalTargetValue, LikesOfHardLevel);
}

void ClockBehavior::OnLevelLoaded() {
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
    const bool isFirstLevel = ProgressNode::CurrentSelectedLocation() == HotelName::WestRoad && ProgressNode::GameProgressStats().LocationTotalLevel == 0;
    return isFirstLevel ? "lvl_0" : GetLevelMetrics({7, 8, 9, 25});
}

void ClockBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const { parameters.emplace_back("Conversion State", GetConversionState()); }
