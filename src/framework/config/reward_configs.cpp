/*
 * Answers what the reward tables mean for the player's present state: whether a daily login reward
 * is due, which wheel sectors belong to the selected location, and which pig suits a number of
 * gems. Rows are handed out as pointers or references into the loaded tables, so callers don't own
 * them.
 */
#include "framework/config/reward_configs.h"

#include <algorithm>
#include <array>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/global_config.h"
#include "framework/config/rows.h"
#include "framework/time/time_helper.h"
#include "profile/daily_login_node.h"
#include "profile/progress_node.h"

REGISTER(DailyLoginConfig::DailyLoginInfo);
REGISTER(DailyLoginConfig);
REGISTER(DailyLoginConfigManager);
REGISTER(FortuneWheelConfig::RewardInfo);
REGISTER(FortuneWheelConfig::LocationReward);
REGISTER(FortuneWheelConfig);
REGISTER(FortuneWheelConfigManager);
REGISTER(CascadeRewardConfig::CascadeRewardStep);
REGISTER(CascadeRewardConfig);
REGISTER(CascadeRewardConfigManager);
REGISTER(MoneyBoxConfig);
REGISTER(MoneyBoxConfigManager);

const DailyLoginConfig::DailyLoginInfo* DailyLoginConfigManager::Get(int day) { return FindRow(Main().DailyLogins, &DailyLoginConfig::DailyLoginInfo::Day, day); }

bool DailyLoginConfigManager::ReadyToReceive() {
    const AtLevelData& unlock = GlobalConfigManager::Main().DailyLoginUnlockLevel;
    if (!unlock.MayBeUnlocked() || !unlock.IsOpenByProgress(false)) return false;
    // A CurrentDay of 0 is ready whatever LastLoginDate says; otherwise at least one day must have
    // passed.
    return (TimeHelper::Now() - DailyLoginNode::Data().LastLoginDate).TotalDays() >= 1 || DailyLoginNode::Data().CurrentDay == 0;
}

const std::vector<FortuneWheelConfig::RewardInfo>& FortuneWheelConfigManager::GetFull() {
    const std::vector<FortuneWheelConfig::LocationReward>& locations = Main().LocationsRewards;
    // Clamps the location to the list: with three entries, location 5 gives min(5, 2) = 2. An
    // empty list leads to 0, where at() throws.
    const int hotel = std::max(0, std::min(static_cast<int>(ProgressNode::CurrentSelectedLocation()), static_cast<int>(locations.size()) - 1));
    return locations.at(static_cast<std::size_t>(hotel)).Rewards;
}

const FortuneWheelConfig::RewardInfo* FortuneWheelConfigManager::Get(int reward) {
    const std::vector<FortuneWheelConfig::RewardInfo>& sectors = GetFull();
    return reward >= 0 && reward < static_cast<int>(sectors.size()) ? &sectors[static_cast<std::size_t>(reward)] : nullptr;
}

int MoneyBoxConfig::FillStage(int gems) const {
    // With a maximum of 300 a third is 100, so 100 gems are stage 0, 101 to 200 stage 1, and 201
    // or more stage 2.
    const int third = maxGemsAmount / 3;
    return gems > 2 * third ? 2 : gems > third ? 1 : 0;
}

Picture* MoneyBoxConfig::PigFor(int gems) const {
    // The order must match FillStage, whose 0 to 2 is the index.
    const std::array<Picture*, 3> pigs{pigSmall, pigNormal, pigBig};
    return pigs.at(static_cast<std::size_t>(FillStage(gems)));
}
