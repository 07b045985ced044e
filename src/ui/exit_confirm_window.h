#pragma once

#include "framework/windows/base_window.h"

// Really leave the game?
class ExitConfirmWindow : public BaseWindow {
public:
    Ref<Button> confirmButton;  // closeButton declines

protected:
    void Start() override;

    DESCRIBE(ExitConfirmWindow, (BaseWindow), (confirmButton))
};
