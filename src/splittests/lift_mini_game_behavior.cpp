/*
 * Two tables are adjusted for the mini game test: the first resource given on day 7 of the daily
 * login, and the tutorial named by level 12. Both follow IsMiniGameOffered, the level through
 * PutTutorial, which goes to LevelConfigManager as a patch.
 */
#include "framework/config/reward_configs.h"
#include "framework/config/rows.h"
#include "framework/levels/level_config_manager.h"
#include "splittests/behaviors.h"

namespace {

constexpr int DayOfToken = 7;

void SetDailyReward(ResourceRewardInfo reward) {
    DailyLoginConfig::DailyLoginInfo* day = FindRow(DailyLoginConfigManager::Main().DailyLogins, &DailyLoginConfig::DailyLoginInfo::Day, DayOfToken);
    if (day && !day->Resources.empty()) day->Resources.front() = reward;
}

}  // namespace

void LiftMiniGameBehavior::CheckForEnable() {
    Enabled = IsNew;
    // Either answer writes a reward, so a second call with the opposite answer replaces the first
    // one's.
    SetDailyReward(IsMiniGameOffered() ? ResourceRewardInfo{ResourceType::Tokens, 1} : ResourceRewardInfo{ResourceType::Gems, 5});
    LevelConfigManager::Instance()->Patch(Bind<&LiftMiniGameBehavior::PutTutorial>(this));
}

void LiftMiniGameBehavior::PutTutorial(LevelConfig& catalogue) {
    if (LevelSettings* level = FindLevel(catalogue, 12)) level->BetweenLevelTutorBehavior = IsMiniGameOffered() ? "Tutor_11_12_LiftMiniGameTutor" : "";
}
