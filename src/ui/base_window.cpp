/*
 * Only registers BaseWindow with the engine; it defines no behaviour.
 */
#include "ui/base_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"

REGISTER(BaseWindow);
