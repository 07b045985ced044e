#pragma once

#include "ui/base_window.h"

// Everything is played: another game to look at meanwhile.
class CrossPromoWindow : public BaseWindow {};
