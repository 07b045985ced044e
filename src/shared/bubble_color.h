#pragma once

#include "engine/core/describe.h"

// The colours of a bubble over a guest or a station.
enum class BubbleColor { Red, Yellow, Green, Purple, White, Orange, Pink, Turquoise, LightYellow };
DESCRIBE_ENUM(BubbleColor, Red, Yellow, Green, Purple, White, Orange, Pink, Turquoise, LightYellow);
