/*
 * Opens windows from templates named after their classes and keeps the open ones in a stack.
 * Showing a window only starts its WindowStateController; the stack follows from the events which
 * that fires, Appear pushing the window and Disappear popping it. Push, and Pop while windows
 * remain, hand over to Arrange, which lays the shared background beneath the front window and
 * fades the rest. A reference in the stack goes empty when a scene takes its window along, so such
 * entries are tested for or swept out.
 */
#include "framework/windows/ui_manager.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/core/log.h"
#include "framework/services/pause_manager.h"
#include "framework/windows/button_sound.h"
#include "framework/windows/main_game_canvas.h"
#include "framework/windows/ui_interactive_background.h"
#include "framework/windows/window_state_controller.h"
#include "profile/profile_manager.h"

REGISTER(UIManager);

namespace {
// "windows/level_start" for LevelStartWindow, "windows/special_offer_one_time" for SpecialOfferWindowOneTime.
std::string TemplatePath(const std::string& window) {
    std::string path = "windows/";
    for (const char c : ReplaceAll(window, "Window", "")) {
        const bool isCapital = c >= 'A' && c <= 'Z';
        // The slash check spares the first letter: ShopWindow gives windows/shop, not
        // windows/_shop. Capitals in a row are split one by one, so UIWindow would give
        // windows/u_i.
        if (isCapital && path.back() != '/') path += '_';
        path += isCapital ? static_cast<char>(c - 'A' + 'a') : c;
    }
    return path;
}

const BaseWindow* FindOriginal(const std::string& window) {
    const std::string path = TemplatePath(window);
    return Templates::Exists(path) ? Templates::Original(path).GetComponent<BaseWindow>() : nullptr;
}
}  // namespace

void UIManager::Wake() {
    DontDestroySingleton::Wake();
    // Called for its side effect: the canvas is made now, not when the first window opens.
    CurrentCanvasParent();
    EventsController::Subscribe<&UIManager::OnWindowChanged>(this);
    Pointing::Tapping().Add(Bind<&ButtonSound::PlayFor>());
    // Some windows go with the scene in which they lay.
    Scenes::Loaded().Add(Bind(this, [this](const std::string&) { std::erase_if(_windows, [](const auto& window) { return !window; }); }));
}

void UIManager::Destroyed() {
    EventsController::Unsubscribe<&UIManager::OnWindowChanged>(this);
    Pointing::Tapping().Remove(Bind<&ButtonSound::PlayFor>());
    PauseManager::UnpauseBy(this);
}

// Makes the canvas on first need, or again if the reference has gone empty. It uses Instance() as
// it is, so whoever opens a window makes sure beforehand that there is a manager.
RectTransform* UIManager::CurrentCanvasParent() {
    UIManager* manager = Instance();
    if (!manager->_currentUIParent) {
        SceneObject& canvas = Instantiate("ui/MainGameCanvas");
        canvas.KeepOverScenes();
        manager->_currentUIParent = canvas.GetComponentInChildren<MainGameCanvas>()->mainUiTransform;
    }
    return manager->_currentUIParent;
}

// Refuses while the game quits or without a manager. The request is logged even if Show then
// returns a window that is already open.
bool UIManager::CanOpen(const Type& window, const char* how) {
    if (Application::IsQuitting() || !Instance()) return false;
    Log::Info<UIManager>(how + window.name);
    return true;
}

// Searches the scenes and not the stack, so it can also find a window whose `init` hasn't shown it
// yet and which therefore was never pushed.
BaseWindow* UIManager::FindStaying(const ::Type& type) {
    for (BaseWindow* window : Scenes::FindAll<BaseWindow>())
        if (window->GetType().Is(type) && !window->IsLeaving()) return window;
    return nullptr;
}

BaseWindow& UIManager::Create(const Type& type, RectTransform* parent) {
    const std::string path = TemplatePath(type.name);
    if (!Templates::Exists(path)) throw std::logic_error("the window " + type.name + " has no template " + path);
    Log::Info<UIManager>("Show: " + type.name);
    SceneObject& object = Instantiate(path, &(parent ? parent : CurrentCanvasParent())->Object());
    auto* window = object.GetComponent<BaseWindow>();
    // Show<T> casts the result without a test of its own, so a template with the wrong window must
    // not get past here.
    if (!window || !window->GetType().Is(type)) throw std::logic_error(path + " is no " + type.name);
    return *window;
}

void UIManager::ShowWindow(BaseWindow& window) {
    if (auto* state = window.GetComponent<WindowStateController>()) state->Show();
    else Log::Error(&window, "the template has no WindowStateController");
}

// A window that is fading out has left the stack already, so it doesn't keep a new one of its type
// from opening.
void UIManager::Show(WindowsEnum type) {
    if (const BaseWindow* original = GetTypeByWindow(type); original && !IsWindowsOpened(type)) Show(*original);
}

void UIManager::Show(const BaseWindow& original) {
    if (Application::IsQuitting() || !Instance()) return;
    // A window that is a plain BaseWindow has no class name that leads to its template, so the
    // original itself is copied. The others are created by class, as in Show<T>.
    const bool isDataAlone = &original.GetType() == &TypeOf<BaseWindow>();
    if (isDataAlone) ShowWindow(Instantiate(original, &CurrentCanvasParent()->Object()));
    else if (CanOpen(original.GetType(), "ShowWindowDirect by Action: ")) ShowWindow(Create(original.GetType(), nullptr));
}

const BaseWindow* UIManager::GetTypeByWindow(WindowsEnum type) {
    // The name of a class needn't match its type, as LevelStartWindow has the type PlayWindow. So
    // each window class is tried, and the Type in its template decides.
    for (const ::Type* window : ::Type::All()) {
        if (!window->Is(TypeOf<BaseWindow>())) continue;
        if (const BaseWindow* original = FindOriginal(window->name); original && original->Type == type) return original;
    }
    // One that has no class of its own.
    const BaseWindow* original = FindOriginal(EnumName(type));
    // NewsWindow leads to windows/news, which counts only if its own Type says NewsWindow too.
    return original && original->Type == type ? original : nullptr;
}

// Goes from the front backwards: of several windows of one type, the one nearest the front is
// returned.
BaseWindow* UIManager::FindOpen(WindowsEnum type) {
    if (UIManager* manager = Instance())
        for (auto window = manager->_windows.rbegin(); window != manager->_windows.rend(); ++window)
            if (*window && (*window)->Type() == type) return (*window)->GetComponent<BaseWindow>();
    Log::Warning<UIManager>("No opened window of type " + EnumName(type));
    return nullptr;
}

bool UIManager::IsWindowsOpened(WindowsEnum type) {
    const UIManager* manager = Instance();
    return manager && std::any_of(manager->_windows.begin(), manager->_windows.end(), [&](const auto& window) { return window && window->Type() == type; });
}

// Goes by the state alone: a window faded out behind another is still Shown and is counted too.
int UIManager::HowManyActiveWindows() {
    const UIManager* manager = Instance();
    return manager ? static_cast<int>(std::count_if(manager->_windows.begin(), manager->_windows.end(),
                                                    [](const auto& window) { return window && window->IsInteractable(); }))
                   : 0;
}

// Null also when the last entry has gone empty, so the loops below ask IsAnyWindowOpened whether
// anything is left.
WindowStateController* UIManager::CurrentWindowState() { return IsAnyWindowOpened() ? Instance()->_windows.back().Get() : nullptr; }

// The loop ends because hiding fires Disappear at once, and OnWindowChanged pops the window within
// the same call. So the callback runs while windows may still be fading out.
void UIManager::ForceHideAll(const Action<>& callback) {
    while (IsAnyWindowOpened()) {
        WindowStateController* top = CurrentWindowState();
        if (!top) Instance()->_windows.pop_back();
        else if (top->CanHide()) top->Hide();
        else top->ForcedHide();  // still appearing
    }
    callback();
}

void UIManager::TryToHideAllWindows(const Action<>& callback) {
    while (IsAnyWindowOpened()) {
        // HideWithoutReorder keeps Pop from bringing up the window beneath, which is about to
        // close as well. A window that isn't Shown takes ForcedHide, which does rearrange the
        // rest.
        WindowStateController* top = CurrentWindowState();
        if (!top) Instance()->_windows.pop_back();
        else if (top->CanHide()) top->HideWithoutReorder();
        else top->ForcedHide();
    }
    callback();
}

void UIManager::TryToHideByBackgroundClick() {
    WindowStateController* top = CurrentWindowState();
    if (!top) return;
    if (top->CanHideByBackgroundTap) top->Hide();
    // Fired whether or not the tap closes the window. The pointer still holds, since Hide only
    // starts a fade and the window is destroyed after it.
    EventsController::Fire(UIHideByBackground{top});
}

void UIManager::OnWindowChanged(const WindowChangedStateEvent& event) {
    const bool isOpen = std::find(_windows.begin(), _windows.end(), event.windowState) != _windows.end();
    switch (event.State) {
        case WindowState::Appear:
            Push(*event.windowState, event.Force);
            break;
        case WindowState::Disappear:
            Pop(*event.windowState, event.WithLayers);
            break;
        case WindowState::Hidden:
            // Disappear has usually popped the window already; without this test a second Pop
            // would warn about it and arrange the stack once more.
            if (isOpen) Pop(*event.windowState, event.WithLayers);
            break;
        default:
            break;
    }
}

void UIManager::Push(WindowStateController& window, bool force) {
    _windows.push_back(&window);
    Arrange(window, force);
    ProfileManager::Save(false);
}

void UIManager::Pop(WindowStateController& window, bool withLayers) {
    std::erase_if(_windows, [](const auto& open) { return !open; });  // went with its scene
    if (_windows.empty()) return;
    // A window below the one in front may close by itself: it leaves, and the others stay.
    if (_windows.back() != &window) Log::Warning(this, "Try to hide non-top window (" + window.Name() + " instead of " + _windows.back()->Name() + ").");
    const auto found = std::find(_windows.begin(), _windows.end(), &window);
    if (found != _windows.end()) _windows.erase(found);

    if (!_windows.empty() && withLayers) {
        WindowStateController& top = *_windows.back();
        Arrange(top, false);
        // Has to follow Arrange, which has just made the new front window the last sibling.
        window.Object().SetAsLastSibling();  // fades out over the others
        top.WakeUp();
        Log::Info(this, top.Name() + " now is top window.");
    } else if (_windows.empty() && Background()) {
        // If the closing window had no fader, force turns off a background that isn't shown.
        Background()->Hide(!window.ApplyBackgroundFader);
    }
    ProfileManager::Save(false);
}

void UIManager::Arrange(WindowStateController& top, bool force) {
    if (UIInteractiveBackground* background = Background()) {
        if (top.ApplyBackgroundFader) {
            background->Show(force);
            background->Object().SetParent(top.Object().Parent(), false);
            // Last for the moment only: the front window becomes last at the end of this method,
            // which leaves the background right beneath it.
            background->Object().SetAsLastSibling();
        } else if (std::none_of(_windows.begin(), _windows.end(), [](const auto& window) { return window && window->ApplyBackgroundFader; })) {
            background->Resetup();
        }
    }
    // A copy, because the fades below fire events whose listeners may open or close windows and so
    // change _windows during the loop. Entries that go empty meanwhile are skipped.
    const std::vector<Ref<WindowStateController>> windows = _windows;
    for (const Ref<WindowStateController>& window : windows) {
        if (!window) continue;
        if (window == &top || window->IgnoreStackHide) window->SoftShow();
        else window->SoftHide();
    }
    top.Object().SetAsLastSibling();
    EventsController::Fire(TopStackWindowChangeEvent{&top});
}

UIInteractiveBackground* UIManager::Background() {
    if (!_background && Templates::Exists("ui/background")) {
        _background = Instantiate("ui/background", &CurrentCanvasParent()->Object()).GetComponent<UIInteractiveBackground>();
        // Init makes it invisible and inactive before anyone uses it. Without the template there
        // is no background, so callers test for null.
        _background->Init();
    }
    return _background;
}
