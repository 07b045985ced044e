#pragma once

#include <string>

#include "shared/window_state.h"

class WindowStateController;

// Windows and other signals of the screen.

// What a window has just become.
struct WindowAppearEvent {
    WindowStateController* windowState = nullptr;
};
struct WindowShowedEvent {
    WindowStateController* windowState = nullptr;
};
struct WindowsDissapearedEvent {
    WindowStateController* windowState = nullptr;
};
struct WindowHideEvent {
    WindowStateController* windowState = nullptr;
};
// Right after one of the above, unless its handlers have changed the window again.
struct WindowChangedStateEvent {
    WindowStateController* windowState = nullptr;
    WindowState State = WindowState::Hidden;
    bool Force = false;
    bool WithLayers = false;
};

// How a window's animations go.
struct WindowQueuedShowEvent {
    WindowStateController* windowState = nullptr;
};
struct WindowFullyVisibleEvent {
    WindowStateController* windowState = nullptr;
};
struct WindowStartHidingEvent {
    WindowStateController* windowState = nullptr;
    bool isSoftHidding = false;
};
struct WindowQueuedHideEvent {
    WindowStateController* windowState = nullptr;
};

// The window in front.
struct TopStackWindowChangeEvent {
    WindowStateController* windowState = nullptr;
};
struct UIHideByBackground {
    WindowStateController* windowState = nullptr;  // the background was tapped, whether or not that hides it
};

struct ShopWindowClosed {};
struct ButtonShouldAnimate {};
struct EscapeButtonClicked {};  // the back key
struct ChangeLanguage {};       // the player picked another one
struct LanguageSwitchEvent {
    std::string Language;
};
