#pragma once

#include "engine/core/bind.h"

struct LocationSettings;

// The hotel that follows the one in the scene; none after the last of the catalogue.
const LocationSettings* FindNextHotel();

// Does nothing while it is still being built.
void MoveToNextHotel();
