#pragma once

#include "engine/base/random.h"

// How far a flight bends to one side, in units of the world. Nothing flies straight.
inline float RandomBend() { return Random::Share() <= 0.5 ? Random::Range(-2.0f, -1.0f) : Random::Range(1.0f, 2.0f); }
