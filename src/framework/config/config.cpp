/*
 * Registers Config, the base that the configuration tables derive from.
 */
#include "framework/config/config.h"

#include "engine/core/register.h"

REGISTER(Config);
