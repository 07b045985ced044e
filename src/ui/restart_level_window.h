#pragma once

#include "ui/base_window.h"

// After a level that was given up: once more, or back to the menu.
class RestartLevelWindow : public BaseWindow {};
