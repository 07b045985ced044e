#pragma once

#include "framework/windows/base_window.h"

// A reward for each day on which the player comes.
class DailyLoginWindow : public BaseWindow {};
