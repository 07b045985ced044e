#pragma once

#include <functional>

#include "engine/core/bind.h"
#include "ui/windows_enum.h"

class BaseWindow;
class RectTransform;
class WindowStateController;

// Opens windows and keeps them in a stack: UIManager::Show<ShopWindow>(). There are no windows yet: none opens.
class UIManager {
public:
    // The window, or none while the game is closing. Of each class there is one: if it is open already, that one is
    // returned and `init` isn't called. With `init`, it is for that to show the window.
    template <class T>
    static T* Show(const std::function<void(T&)>& /*init*/ = {}) { return nullptr; }
    template <class T>
    static T* Show(RectTransform* /*parent*/, const std::function<void(T&)>& /*init*/ = {}) { return nullptr; }
    static void Show(const BaseWindow& /*original*/) {}

    static const BaseWindow* GetTypeByWindow(WindowsEnum) { return nullptr; }  // the original of that kind

    // Open ones.
    template <class T>
    static T* GetWindow(WindowsEnum) { return nullptr; }
    static bool IsWindowsOpened(WindowsEnum) { return false; }
    static bool IsAnyWindowOpened() { return false; }
    static WindowStateController* CurrentWindowState() { return nullptr; }  // in front

    // Then calls back, if asked to.
    static void ForceHideAll(const Action<>& callback = {}) { callback(); }
    static void TryToHideAllWindows(const Action<>& callback = {}) { callback(); }
};
