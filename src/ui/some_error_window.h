#pragma once

#include "engine/core/bind.h"
#include "ui/base_window.h"

// Something went wrong, mostly with the network.
class SomeErrorWindow : public BaseWindow {
public:
    Ref<Button> tryAgainButton;  // hidden unless it is the only way out

    // Shows it so that the player can't close it, only try again.
    void SetBlockClose(Action<> tryAgain);
    void Show();
    void Hide();  // also while it still appears

    DESCRIBE(SomeErrorWindow, (BaseWindow), (tryAgainButton))
};
