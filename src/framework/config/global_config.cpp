#include "framework/config/global_config.h"

#include "engine/core/register.h"

REGISTER(GlobalConfig::BoostersStartValue);
REGISTER(GlobalConfig);
REGISTER(GlobalConfigManager);
