#include "profile/at_level_data.h"

#include "engine/core/register.h"

REGISTER(AtLevelData);
