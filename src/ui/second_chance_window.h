#pragma once

#include "ui/base_window.h"

// Offers more guests, for gems, gold or a video, when a level is lost.
class SecondChanceWindow : public BaseWindow {};
