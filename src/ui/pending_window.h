#pragma once

#include "framework/windows/base_window.h"

// Covers the screen while the store works. The player can't close it.
class PendingWindow : public BaseWindow {
public:
    void Hide();
    void ForcedHide();

    DESCRIBE(PendingWindow, (BaseWindow), (Hide, ForcedHide))
};
