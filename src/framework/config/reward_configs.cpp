#include "framework/config/reward_configs.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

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
