/*
 * Lists the states of a window and describes them by name.
 */
#pragma once

#include "engine/core/describe.h"

enum class WindowState { Hidden, Appear, Shown, Disappear, Suspended };
DESCRIBE_ENUM(WindowState, Hidden, Appear, Shown, Disappear, Suspended);
