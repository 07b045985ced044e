#pragma once

#include "ui/base_window.h"

// Covers the screen while the store works.
class PendingWindow : public BaseWindow {
public:
    void ForcedHide() {}
};
