/*
 * Registers ReceptionPart with the engine; its small methods are defined inline.
 */
#include "stations/reception_part.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "stations/upgrades/upgrade_controllers.h"

REGISTER(ReceptionPart);
