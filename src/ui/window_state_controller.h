#pragma once

#include "engine/core/component.h"
#include "framework/services/sound_type.h"
#include "ui/window_state.h"

class BaseWindow;

// Shows and hides the window beside which it sits, and says so with events.
class WindowStateController : public Component {
public:
    Ref<BaseWindow> WindowReference;
    SoundType OnShowSFX = SoundType::WindowShow, OnHideSFX = SoundType::WindowHide;
    bool ApplyBackgroundFader = true;     // darkens what lies behind while it is in front
    bool CanHideByBackgroundTap = false;
    bool WithPause = false;               // the game stands still meanwhile
    bool IgnoreStackHide = false;         // stays visible behind another window

    WindowState State() const { return _state; }
    bool IsSuspended() const { return _state == WindowState::Suspended; }
    bool IsVisible() const { return _state == WindowState::Shown; }
    bool IsInteractable() const { return _state == WindowState::Appear || _state == WindowState::Shown; }
    bool CanShow() const { return _state == WindowState::Hidden || _state == WindowState::Suspended; }
    bool CanHide() const { return _state == WindowState::Shown; }

    void Show(bool force = false);
    void Hide(bool force = false);
    void ForcedHide();          // from any state
    void HideWithoutReorder();  // the windows below stay as they are
    // Another window covers it for a while.
    void SoftHide();
    void SoftShow();
    void EnablePause(bool enabled);

private:
    WindowState _state = WindowState::Hidden;
};
