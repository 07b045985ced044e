/*
 * Registers CameraAnimationController with the engine; its behaviour is in the header.
 */
#include "ui/menu/camera_animation_controller.h"

#include "engine/core/register.h"

REGISTER(CameraAnimationController);
