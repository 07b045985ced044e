/*
 * Registers the component that holds the transform under which windows are placed.
 */
#include "framework/windows/main_game_canvas.h"

#include "engine/core/register.h"
#include "engine/ui/rect_transform.h"

REGISTER(MainGameCanvas);
