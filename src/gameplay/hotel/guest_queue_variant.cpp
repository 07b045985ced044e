/*
 * Registers the component with a line's places by level, and its nested struct.
 */
#include "gameplay/hotel/guest_queue_variant.h"

#include "engine/core/register.h"

REGISTER(GuestQueueVariant::PointCollection);
REGISTER(GuestQueueVariant);
