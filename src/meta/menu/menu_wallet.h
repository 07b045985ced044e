#pragma once

#include "engine/core/component.h"

class Canvas;
class CanvasGroup;

// The menu's counters together: they come to the front while money moves, and go where the window in front has its own.
class MenuWallet : public Component {
protected:
    void Wake() override;
    void Update() override;

private:
    Ref<Canvas> _canvas;
    Ref<CanvasGroup> _canvasGroup;

    DESCRIBE(MenuWallet, (Component), ())
};
