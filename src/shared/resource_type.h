#pragma once

#include "engine/core/describe.h"

// What the player can own, earn and pay with. Ads: a rewarded video pays; DirectedInapp: real money does.
enum class ResourceType { Unknown = -1, Gold, Gems, Likes, Ads, DirectedInapp, EventGold, Silver, Keys, Tokens, Crowns = 100 };
DESCRIBE_ENUM(ResourceType, Unknown, Gold, Gems, Likes, Ads, DirectedInapp, EventGold, Silver, Keys, Tokens, Crowns);
