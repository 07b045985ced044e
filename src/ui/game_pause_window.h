#pragma once

#include "framework/windows/base_window.h"

// The level stands still: go on, or leave it.
class GamePauseWindow : public BaseWindow {
public:
    Ref<Button> quitButton;  // closeButton goes on

    void OnButtonClicked();
    void Hide();

    // Out of the running level, which counts as lost.
    static void QuitLevel();

protected:
    void Start() override;

private:
    bool isQuiting = false;

    DESCRIBE(GamePauseWindow, (BaseWindow), (quitButton, OnButtonClicked, Hide))
};
