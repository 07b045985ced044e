#pragma once

#include "engine/core/bind.h"
#include "ui/base_window.h"

// Something went wrong, mostly with the network.
class SomeErrorWindow : public BaseWindow {
public:
    // Instead of closing, the player can only try again.
    void SetBlockClose(Action<>) {}
    void Hide() {}
};
