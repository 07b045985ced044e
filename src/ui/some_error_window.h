#pragma once

#include "engine/core/bind.h"
#include "framework/windows/base_window.h"

class Text;

// Something went wrong, mostly with the network.
class SomeErrorWindow : public BaseWindow {
public:
    Ref<Button> tryAgainButton;  // hidden unless there is something to try
    Ref<Text> description;

    // Shows it with a button that tries again; with the second one there is no other way out.
    void OfferRetry(Action<> tryAgain);
    void SetBlockClose(Action<> tryAgain);
    void Show();
    void Hide();  // also while it still appears

    DESCRIBE(SomeErrorWindow, (BaseWindow), (tryAgainButton, description))
};
