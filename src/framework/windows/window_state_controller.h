#pragma once

#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "framework/services/sound_type.h"
#include "shared/window_state.h"
#include "shared/windows_enum.h"

class BaseWindow;
class CanvasGroup;
struct EscapeButtonClicked;

// Shows and hides the window beside which it sits, and says so with events. A hidden window is destroyed.
class WindowStateController : public Component {
public:
    Ref<BaseWindow> WindowReference;  // found if the template leaves it out
    SoundType OnShowSFX = SoundType::WindowShow, OnHideSFX = SoundType::WindowHide;
    bool ApplyBackgroundFader = true;     // darkens what lies behind while it is in front
    bool CanHideByBackgroundTap = false;
    bool WithPause = false;               // the game stands still meanwhile
    bool IgnoreStackHide = false;         // stays visible behind another window
    float _showFadeTime = 0.063f, _showTime = 0.125f;  // seconds until it is opaque, and until it counts as shown
    float _hideFadeDelay = 0.063f;

    WindowsEnum Type() const;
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
    void WakeUp();  // if it was suspended
    void EnablePause(bool enabled);
    void SetControlState(bool enabled);

protected:
    void Wake() override;
    void Disabled() override;

private:
    void Initialize();
    void HideByButton() { Hide(); }
    void ChangeState(WindowState state, bool force, bool withLayers);
    void PlayShow(bool force);
    void FinishShow();
    void FadeOut(bool force);
    void FinishHide(bool force) { ChangeState(WindowState::Hidden, force, true); }
    void SoftFade(Tween fade);
    void DropFades();

    void TellFullyVisible();
    void TellStartHiding(bool isSoft);
    void OnEscape(const EscapeButtonClicked& event);

    WindowState _state = WindowState::Hidden;
    Ref<CanvasGroup> _canvasGroup;
    Tween _seq, _softFade;
    bool _inited = false;

    DESCRIBE(WindowStateController, (Component), (WindowReference, OnShowSFX, OnHideSFX, ApplyBackgroundFader, CanHideByBackgroundTap, WithPause, IgnoreStackHide,
                                                  _showFadeTime, _showTime, _hideFadeDelay, Hide, ForcedHide))
};
