#pragma once

#include "framework/windows/base_window.h"

// What a live event is about, and what it has brought.
class GameEventWindow : public BaseWindow {};
