#pragma once

#include <memory>

class DrawTarget;
struct SDL_Window;
union SDL_Event;

// The window in which the game is seen and touched. While it is open, each frame shows its picture there, takes what
// the player did, and lasts a sixtieth of a second.
class Window {
public:
    Window(int width, int height);  // throws where there is no display
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    void Play();  // until the game ends

private:
    static const bool registered;

    void TakeEvents();
    void Handle(const SDL_Event& event);
    void PutAside(bool aside);
    void ShowAnew();  // what was to be seen may be lost
    void Pace();

    SDL_Window* window = nullptr;
    std::unique_ptr<DrawTarget> target;
    bool isAside = false;
    double nextFrame = 0;  // in seconds of SDL's clock
};
