#pragma once

#include "ui/base_window.h"

// The level stands still: go on, or leave it.
class GamePauseWindow : public BaseWindow {};
