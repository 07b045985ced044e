#pragma once

#include "ui/base_window.h"

// The next hotel can be opened.
class LocationOpenWindow : public BaseWindow {};
