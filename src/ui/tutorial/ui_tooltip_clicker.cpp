#include "ui/tutorial/ui_tooltip_clicker.h"

#include "engine/core/register.h"

REGISTER(UITooltipClicker);
