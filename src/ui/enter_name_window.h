#pragma once

#include "framework/windows/base_window.h"

class InputField;

// Asks for the player's name, by which the hotel's people speak to them. A tutorial opens it.
class EnterNameWindow : public BaseWindow {
protected:
    void Start() override;

private:
    void OnNameChanged();
    void OnButtonClicked();

    Ref<InputField> nameField;
    Ref<Button> continueButton;
    bool _isQuiting = false;

    DESCRIBE(EnterNameWindow, (BaseWindow), (nameField, continueButton))
};
