#pragma once

#include "ui/base_window.h"

// Asks how the player likes the game.
class RateUsWindow : public BaseWindow {};
