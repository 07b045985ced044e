/*
 * Takes a window from Appear to Shown, then through Disappear to Hidden, where it is destroyed.
 * Show and the hiding methods change the state at once through ChangeState, whose events drive the
 * stack in UIManager; the sequence in _seq later calls FinishShow or FinishHide, unless force does
 * so right away. SoftHide and SoftShow only fade a covered window and leave its state alone. Both
 * kinds of fade move the same alpha, so opening and closing drop whatever still runs.
 */
#include "framework/windows/window_state_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/core/log.h"
#include "framework/services/pause_manager.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/base_window.h"
#include "framework/windows/ui_manager.h"

REGISTER(WindowStateController);

namespace {
constexpr float HideFadeTime = 0.15f, SoftFadeTime = 0.1f;  // seconds
}

WindowsEnum WindowStateController::Type() const { return WindowReference ? WindowReference->Type : WindowsEnum::Unknown; }

void WindowStateController::Wake() {
    Initialize();
    if (Type() == WindowsEnum::Unknown) Log::Warning(this, "WindowController: Unknown window type!");
}

void WindowStateController::Initialize() {
    // Wake and Show both come here, in either order; the flag keeps the close button from being
    // bound twice.
    if (std::exchange(_inited, true)) return;
    if (!WindowReference) WindowReference = GetComponent<BaseWindow>();
    _canvasGroup = GetComponent<CanvasGroup>();
    if (!_canvasGroup) _canvasGroup = &Object().AddComponent<CanvasGroup>();
    if (WindowReference && WindowReference->closeButton) WindowReference->closeButton->Add(Bind<&WindowStateController::HideByButton>(this));
}

// A window may go with its scene without ever being hidden, so the back key and the pause are let
// go here too.
void WindowStateController::Disabled() {
    EventsController::Unsubscribe<&WindowStateController::OnEscape>(this);
    PauseManager::UnpauseBy(this);
}

void WindowStateController::EnablePause(bool enabled) {
    if (enabled) PauseManager::PauseBy(this);
}

void WindowStateController::SetControlState(bool enabled) { _canvasGroup->interactable = enabled; }

void WindowStateController::ChangeState(WindowState state, bool force, bool withLayers) {
    if (_state == state) return;
    // Set before any event, so that listeners see the new state and a change they make in turn is
    // noticed below.
    _state = state;
    SetControlState(IsInteractable());
    switch (state) {
        case WindowState::Hidden:
            // Not at Disappear: the pause lasts until the window has faded out.
            PauseManager::UnpauseBy(this);
            EventsController::Fire(WindowHideEvent{this});
            break;
        case WindowState::Appear:
            Object().SetActive(true);
            if (WithPause) PauseManager::PauseBy(this);
            if (OnShowSFX != SoundType::Unknown) SoundFXController::Play(OnShowSFX);
            EventsController::Fire(WindowAppearEvent{this});
            break;
        case WindowState::Shown:
            EventsController::Fire(WindowShowedEvent{this});
            break;
        case WindowState::Disappear:
            if (OnHideSFX != SoundType::Unknown) SoundFXController::Play(OnHideSFX);
            EventsController::Fire(WindowsDissapearedEvent{this});
            break;
        case WindowState::Suspended:
            break;
    }
    // Whoever heard it may have changed the window again, which has been told already.
    if (_state == state) EventsController::Fire(WindowChangedStateEvent{this, state, force, withLayers});
    // Comes last, as the listeners above are still handed this window.
    if (_state == WindowState::Hidden) Object().Destroy();
}

void WindowStateController::Show(bool force) {
    if (!force && !CanShow()) return;
    Initialize();
    // Goes before PlayShow: the Appear event makes UIManager arrange the stack, which starts a
    // soft fade on this window too. PlayShow then drops that fade and starts from zero.
    ChangeState(WindowState::Appear, force, true);
    PlayShow(force);
}

void WindowStateController::PlayShow(bool force) {
    DropFades();
    _canvasGroup->alpha = 0;
    Object().SetLocalScale({1, 1});
    Sequence show;
    show.Append(Tween::Fade(_canvasGroup, 1, _showFadeTime));
    // By default the window is opaque after 0.063 s but Shown only after 0.125 s, and until then a
    // plain Hide does nothing. With force the call is left out, since FinishShow is called
    // directly below.
    if (!force) show.InsertCall(_showTime, Bind<&WindowStateController::FinishShow>(this));
    show.Play();
    _seq = show;
    if (!force) return;
    _seq.Complete();
    FinishShow();
}

void WindowStateController::FinishShow() {
    // If the window began to close while it was appearing, a late call must not turn it back to
    // Shown.
    if (_state != WindowState::Appear) return;
    TellFullyVisible();
    ChangeState(WindowState::Shown, false, true);
}

void WindowStateController::WakeUp() {
    if (!IsSuspended()) return;
    ChangeState(WindowState::Shown, false, true);
    PlayShow(false);
}

void WindowStateController::Hide(bool force) {
    // Only a Shown window passes without force, so a second tap on the close button during the
    // fade has no effect.
    if (!force && !CanHide()) return;
    TellStartHiding(false);
    ChangeState(WindowState::Disappear, false, true);
    if (force) FinishHide(true);
    else FadeOut(true);
}

void WindowStateController::ForcedHide() {
    // Read before the state changes to Disappear. A window that wasn't Shown, such as one still
    // appearing, skips the fade and is destroyed at once.
    const bool wasShown = IsVisible();
    TellStartHiding(false);
    ChangeState(WindowState::Disappear, false, true);
    if (wasShown) FadeOut(true);
    else FinishHide(true);
}

void WindowStateController::HideWithoutReorder() {
    if (!CanHide()) return;
    // The last false reaches Pop, which then removes this window without arranging the others.
    ChangeState(WindowState::Disappear, false, false);
    TellStartHiding(false);
    FadeOut(false);
}

void WindowStateController::FadeOut(bool force) {
    DropFades();
    Sequence hide;
    // With the default delay the window is destroyed after 0.063 + 0.15 = 0.213 s.
    hide.AppendInterval(_hideFadeDelay).Append(Tween::Fade(_canvasGroup, 0, HideFadeTime)).AppendCall(Bind<&WindowStateController::FinishHide>(this, force));
    hide.Play();
    _seq = hide;
}

// The state stays Shown and the window stays in the stack; it only gives up the back key and taps.
// Arrange calls this at each change, so the events come again for a window already faded out.
void WindowStateController::SoftHide() {
    TellStartHiding(true);
    _canvasGroup->blocksRaycasts = false;  // the window over it may lie on a canvas further back
    EventsController::Fire(WindowQueuedHideEvent{this});
    SoftFade(Tween::Fade(_canvasGroup, 0, SoftFadeTime));
}

void WindowStateController::SoftShow() {
    _canvasGroup->blocksRaycasts = true;
    EventsController::Fire(WindowQueuedShowEvent{this});
    // The back key returns only when the fade has ended.
    SoftFade(Tween::Fade(_canvasGroup, 1, SoftFadeTime).OnComplete(Bind<&WindowStateController::TellFullyVisible>(this)));
}

// Only the last one counts where a window goes as the next one comes.
void WindowStateController::SoftFade(Tween fade) {
    _softFade.Kill();
    fade.Play();
    _softFade = fade;
}

// A window that opens or closes has its own fade.
void WindowStateController::DropFades() {
    _seq.CompleteSilently();
    _softFade.CompleteSilently();
}

// From now on the back key presses the close button, unless another window opened over this one meanwhile.
void WindowStateController::TellFullyVisible() {
    // A window with IgnoreStackHide counts as in front even behind another, so it takes the back
    // key there too.
    const bool isInFront = IgnoreStackHide || UIManager::CurrentWindowState() == this;
    if (isInFront && WindowReference && WindowReference->closeButton) EventsController::Subscribe<&WindowStateController::OnEscape>(this);
    EventsController::Fire(WindowFullyVisibleEvent{this});
}

void WindowStateController::TellStartHiding(bool isSoft) {
    EventsController::Unsubscribe<&WindowStateController::OnEscape>(this);
    EventsController::Fire(WindowStartHidingEvent{this, isSoft});
}

void WindowStateController::OnEscape(const EscapeButtonClicked&) {
    // WindowReference needs no test, as the subscription is made only where it and its button
    // exist. A button that couldn't be tapped ignores the back key too.
    const Button* button = WindowReference->closeButton;
    if (button && button->IsActiveAndEnabled() && button->IsInteractable()) WindowReference->closeButton->Invoke();
}
