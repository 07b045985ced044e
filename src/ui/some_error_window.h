#pragma once

#include "engine/core/bind.h"
#include "framework/windows/base_window.h"

class Image;
class Picture;
class Text;

// Something went wrong. Asks for the internet only where that is what's missing.
class SomeErrorWindow : public BaseWindow {
public:
    Ref<Button> tryAgainButton;  // hidden unless there is something to try
    Ref<Text> title, description;

    void Explain(const std::string& key);  // what went wrong, if it isn't the connection
    // Shows it with a button that tries again; with the second one there is no other way out.
    void OfferRetry(Action<> tryAgain);
    void SetBlockClose(Action<> tryAgain);
    void Show();
    void Hide();  // also while it still appears

protected:
    void Wake() override;

private:
    Ref<Image> _icon;
    Ref<Picture> _usualIcon, _offlineIcon;

    DESCRIBE(SomeErrorWindow, (BaseWindow), (tryAgainButton, title, description, _icon, _offlineIcon))
};
