/*
 * Registers BubbleState, whose fields are described in its header, with the engine.
 */
#include "shared/bubble_state.h"

#include "engine/core/register.h"

REGISTER(BubbleState);
