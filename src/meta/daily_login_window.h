#pragma once

#include "ui/base_window.h"

// A reward for each day on which the player comes.
class DailyLoginWindow : public BaseWindow {};
