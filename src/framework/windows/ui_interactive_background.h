#pragma once

#include "engine/motion/tween.h"
#include "framework/windows/base_window.h"

class CanvasGroup;

// Darkens what lies behind the window in front. A tap on it may close that window.
class UIInteractiveBackground : public BaseWindow {
public:
    float hideDuration = 0.1f;  // seconds

    void Init();
    void Show(bool force);
    void Hide(bool force);
    void Resetup();  // gone at once

private:
    void OnClick();
    void OnHidden();

    Ref<CanvasGroup> _canvasGroup;
    Tween _tweener;
    bool _shown = false;

    DESCRIBE(UIInteractiveBackground, (BaseWindow), (hideDuration))
};
