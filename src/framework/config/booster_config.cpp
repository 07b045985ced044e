#include "framework/config/booster_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

REGISTER(BoosterConfig::BoosterInfo);
REGISTER(BoosterConfig);
REGISTER(BoosterConfigManager);
