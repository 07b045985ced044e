/*
 * Shows the game in an SDL window and passes on what the player does. Play runs frame after frame,
 * and each frame calls back through two hooks: TakeEvents in the phase Answers and Pace in the
 * phase Draw. The hooks reach the window through one pointer and do nothing while it is null. When
 * the window is minimised or loses the focus, the world pauses and TakeEvents blocks inside the
 * frame until the window is wanted again.
 */
#include "app/window.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/world.h"
#include "engine/draw/drawing.h"
#include "engine/draw/pixels.h"
#include "engine/draw/screen.h"
#include "engine/draw/window_target.h"
#include "engine/ui/input.h"

namespace {

constexpr double FrameTime = 1.0 / 60;
constexpr double LongestFrame = 0.1;  // after a hitch the game goes on, it doesn't jump

Window* open = nullptr;

// The sign over the hotel's door.
void SetIcon(SDL_Window* window) {
    constexpr int Size = 128;
    Pixels icon = Pixels::Read(Resources::Root() + "/art/windows/wheel_hub.svg", Size, Size);
    // The surface only borrows the pixels, with 4 bytes each and so 512 in a row; `icon` must live
    // until it is freed. SDL keeps its own copy of the icon.
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.colors.data(), Size, Size, 32, Size * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

double Now() { return static_cast<double>(SDL_GetPerformanceCounter()) / static_cast<double>(SDL_GetPerformanceFrequency()); }

}  // namespace

const bool Window::registered = Frame::At(Phase::Answers, [] {
    if (open) open->TakeEvents();
}) && Frame::At(Phase::Draw, [] {
    if (open) open->Pace();
});

Window::Window(int width, int height) {
    const auto fail = [](const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError() + ". To play without one: --headless --script FILE"); };
    if (SDL_Init(SDL_INIT_VIDEO) != 0) fail("There is no display");
    // Without one, SDL draws where nobody sees it. That must have been asked for.
    if (!SDL_getenv("SDL_VIDEODRIVER") && std::string(SDL_GetCurrentVideoDriver()) == "offscreen") {
        // SDL itself saw no error here, and `fail` ends its message with SDL's error text.
        SDL_SetError("nothing to show a window on");
        fail("There is no display");
    }
    window = SDL_CreateWindow("Quendale", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, SDL_WINDOW_RESIZABLE);
    if (!window) fail("No window can be opened");
    SetIcon(window);
    // A window of 1920x1080 on a desktop with 1040 usable rows doesn't fit, so it is maximised
    // instead.
    if (SDL_Rect room; SDL_GetDisplayUsableBounds(0, &room) == 0 && (width > room.w || height > room.h)) SDL_MaximizeWindow(window);
    SDL_SetWindowMinimumSize(window, 320, 180);
    target = MakeWindowTarget(window);
    Screen::SetSize(width, height);
    Drawing::ShowOn(target.get());
    // Last, so that the hooks never meet a half-built window.
    open = this;
}

// The order matters: first the hooks and Drawing let go, then the target goes, and only then the
// window it draws on.
Window::~Window() {
    open = nullptr;
    Drawing::ShowOn(nullptr);
    target.reset();
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Play() {
    for (double last = Now(); !Application::IsQuitting();) {
        const double now = Now();
        // The time put aside falls within a frame, so after an hour's rest the difference is an
        // hour, and the game still moves on by only 0.1 s.
        Frame::Run(std::min(now - last, LongestFrame));
        last = now;
    }
}

void Window::TakeEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) Handle(event);
    // Put aside, the game rests until it is wanted again.
    while (isAside && !Application::IsQuitting() && SDL_WaitEvent(&event)) Handle(event);
}

void Window::Handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: return Application::Quit();
        case SDL_APP_DIDENTERBACKGROUND: return PutAside(true);
        case SDL_APP_WILLENTERFOREGROUND: return PutAside(false);
        // A device reset loses all textures, so the target must forget them before anything is
        // drawn. A targets reset loses only the contents of render targets.
        case SDL_RENDER_DEVICE_RESET: target->ForgetAll(); return ShowAnew();
        case SDL_RENDER_TARGETS_RESET: return ShowAnew();
        case SDL_WINDOWEVENT:
            switch (event.window.event) {
                case SDL_WINDOWEVENT_SIZE_CHANGED:
                    Screen::SetSize(event.window.data1, event.window.data2);
                    return target->Resize(event.window.data1, event.window.data2);
                case SDL_WINDOWEVENT_EXPOSED: return ShowAnew();
                case SDL_WINDOWEVENT_MINIMIZED:
                case SDL_WINDOWEVENT_FOCUS_LOST: return PutAside(true);
                case SDL_WINDOWEVENT_RESTORED:
                case SDL_WINDOWEVENT_FOCUS_GAINED: return PutAside(false);
                default: return;
            }
        default: Input::Handle(event);
    }
}

void Window::PutAside(bool aside) {
    // Minimising may bring a loss of focus as well. Only a real change gets through, so
    // World::Pause is called once for each.
    if (isAside == aside) return;
    isAside = aside;
    World::Pause(aside);
    if (!aside) ShowAnew();
}

void Window::ShowAnew() {
    target->Resize(Screen::Width(), Screen::Height());
    // While put aside no frame comes, because TakeEvents is waiting, so the picture has to be
    // drawn right here.
    if (!isAside) return;  // the next frame shows it
    Drawing::Draw(*target);
    target->Present();
}

// A display that shows more pictures in a second must not make the game use more of the battery.
void Window::Pace() {
    const double left = nextFrame - Now();
    if (left > 0.001) SDL_Delay(static_cast<Uint32>(left * 1000));
    // Normally the next frame is due 1/60 s after the last due time, so small errors of the delay
    // don't add up. If one was due at 10.0 and it is 10.5 by now, the next is due at 10.5: at
    // once, but without a rush to make up for the missed ones.
    nextFrame = std::max(nextFrame, Now() - FrameTime) + FrameTime;
}
