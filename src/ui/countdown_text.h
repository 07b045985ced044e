#pragma once

#include <string>

#include "engine/base/date_time.h"

// The two largest units of what is left, in the player's language: "45s", "4m 20s", "1 h 15m", "3 d 4h".
std::string CountdownText(TimeSpan left);

// How long something lasts, in hours and minutes: "30 min", "1 h 30 min", "2 h". Days don't count.
std::string DurationText(TimeSpan duration);
