#pragma once

#include "engine/core/open_enum.h"

// How a bubble looks that shows no patience: a notice of a station, or a special wish.
enum class CustomBubble { None, ServiceRequest, OrangeBubble, TurquoiseBubble, PinkBubble, YellowBubble };
DESCRIBE_OPEN_ENUM(CustomBubble, None, ServiceRequest, OrangeBubble, TurquoiseBubble, PinkBubble, YellowBubble)
