#pragma once

#include "engine/core/open_enum.h"

// The colours of a bubble over a guest or a station.
enum class BubbleColor { Red, Yellow, Green, Purple, White, Orange, Pink, Turquoise, LightYellow };
DESCRIBE_OPEN_ENUM(BubbleColor, Red, Yellow, Green, Purple, White, Orange, Pink, Turquoise, LightYellow);
