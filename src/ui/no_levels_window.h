#pragma once

#include "ui/base_window.h"

// All levels of this hotel are played, and the next ones wait elsewhere.
class NoLevelsWindow : public BaseWindow {};
