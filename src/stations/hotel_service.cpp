/*
 * Registers HotelService and HotelServiceOverTime as components, and does nothing else.
 */
#include "stations/hotel_service.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "stations/upgrades/upgrade_controllers.h"
#include "ui/hud/perform_timer.h"

REGISTER(HotelService);
REGISTER(HotelServiceOverTime);
