#pragma once

#include "ui/base_window.h"

// Really leave the game?
class ExitConfirmWindow : public BaseWindow {};
