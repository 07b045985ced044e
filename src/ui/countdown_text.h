#pragma once

#include <string>

#include "engine/base/date_time.h"

// The two largest units of what is left, in the player's language: "45s", "4m 20s", "1 h 15m", "3 d 4h".
std::string CountdownText(TimeSpan left);

// All that is left, to the second: "1 h 5 min 0 s", "8 min 40 s". Days don't count.
std::string FullCountdownText(TimeSpan left);

// How long something lasts, in hours and minutes: "30 min", "1 h 30 min", "2 h". Days don't count.
std::string DurationText(TimeSpan duration);
