/*
 * Registers BuffData, whose fields are described in its header, with the engine.
 */
#include "shared/buff_data.h"

#include "engine/core/register.h"

REGISTER(BuffData);
