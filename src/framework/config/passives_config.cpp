#include "framework/config/passives_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

REGISTER(PassivesConfig::PassiveInfo);
REGISTER(PassivesConfig);
REGISTER(PassivesConfigManager);
