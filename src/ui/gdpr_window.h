#pragma once

#include "framework/windows/base_window.h"

class Text;

// Asks for consent to the processing of data. The game goes no further without it.
class GdrpWindow : public BaseWindow {
public:
    Ref<Button> agreeButton;
    Ref<Text> descriptionText;

protected:
    void Start() override;

private:
    void OnButtonClick();

    DESCRIBE(GdrpWindow, (BaseWindow), (agreeButton, descriptionText))
};
