#include "framework/config/resource_config.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

REGISTER(ResourceConfig::Resource);
REGISTER(ResourceConfig);
REGISTER(ResourceConfigManager);
