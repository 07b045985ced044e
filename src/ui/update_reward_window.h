#pragma once

#include "ui/base_window.h"

// There is a newer game, or the reward for having updated.
class UpdateRewardWindow : public BaseWindow {};
