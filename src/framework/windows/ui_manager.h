#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "framework/core/dont_destroy_singleton.h"
#include "framework/windows/base_window.h"

class RectTransform;
class UIInteractiveBackground;
class WindowStateController;
struct WindowChangedStateEvent;

// Opens windows and keeps the open ones in a stack. The one in front is bright, those behind it fade out meanwhile.
//
//     UIManager::Show<ShopWindow>();
//     UIManager::Show<PendingWindow>([&](PendingWindow& window) { window.Show(product); });
//
// The template of LevelStartWindow is data/templates/windows/level_start.json: its layout, and at its top
// "components": {"LevelStartWindow": {"Type": "PlayWindow"}, "WindowStateController": {}}. A button that spends something,
// or gives it up, gets "components": {"Costly": {}}.
class UIManager : public DontDestroySingleton<UIManager> {
public:
    // The window, or none while the game is closing. Of each class there is one: if it is open already, that one is
    // returned and `init` isn't called. With `init`, it is for that to show the window.
    template <class T>
    static T* Show(const std::function<void(T&)>& init = {}) { return Show<T>(nullptr, init); }
    template <class T>
    static T* Show(RectTransform* parent, const std::function<void(T&)>& init = {}) {
        if (!CanOpen(TypeOf<T>())) return nullptr;
        if (BaseWindow* open = FindStaying(TypeOf<T>())) return static_cast<T*>(open);
        BaseWindow& window = Create(TypeOf<T>(), parent);
        if (init) init(static_cast<T&>(window));
        else ShowWindow(window);
        return static_cast<T*>(&window);
    }
    static void Show(WindowsEnum type);            // for those who don't know its class
    static void Show(const BaseWindow& original);  // another one, even if one is open

    static const BaseWindow* GetTypeByWindow(WindowsEnum type);  // the original of that kind, or none

    // Open ones.
    template <class T>
    static T* GetWindow(WindowsEnum type) { return dynamic_cast<T*>(FindOpen(type)); }
    static bool IsWindowsOpened(WindowsEnum type);
    static bool IsAnyWindowOpened() { return Instance() && !Instance()->_windows.empty(); }
    static int HowManyActiveWindows();                 // those that can be tapped
    static WindowStateController* CurrentWindowState();  // in front

    // Then calls back, if asked to.
    static void ForceHideAll(const Action<>& callback = {});
    static void TryToHideAllWindows(const Action<>& callback = {});

    static void TryToHideByBackgroundClick();
    static RectTransform* CurrentCanvasParent();  // where windows lie, unless told otherwise

protected:
    void Wake() override;
    void Destroyed() override;

private:
    static bool CanOpen(const Type& window, const char* how = "ShowWindowDirect: ");
    static BaseWindow* FindStaying(const Type& window);  // an open one that isn't on its way out
    static BaseWindow& Create(const Type& window, RectTransform* parent);
    static void ShowWindow(BaseWindow& window);
    static BaseWindow* FindOpen(WindowsEnum type);

    void OnWindowChanged(const WindowChangedStateEvent& event);
    void Push(WindowStateController& window, bool force);
    void Pop(WindowStateController& window, bool withLayers);
    void Arrange(WindowStateController& top, bool force);
    UIInteractiveBackground* Background();

    std::vector<Ref<WindowStateController>> _windows;  // the last one is in front
    Ref<UIInteractiveBackground> _background;
    Ref<RectTransform> _currentUIParent;

    DESCRIBE(UIManager, (Component), ())
};
