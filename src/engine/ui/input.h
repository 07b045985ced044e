#pragma once

#include <span>
#include <string>

#include "engine/core/geometry.h"

union SDL_Event;

// A finger on the screen, or the mouse while its button is down.
struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended };

    int id = 0;      // 0 is the first finger or the mouse
    Phase phase = Phase::Began;
    Vec2 position;   // pixels from the lower left corner of the screen
    Vec2 start;      // where it began
    Vec2 delta;      // since the last frame
    double time = 0;  // of its beginning, in real seconds

    bool IsOver() const { return phase == Phase::Ended; }
};

// What the player does to the device, frame by frame. Each touch is seen beginning in one frame and ending in a later one.
class Input {
public:
    static std::span<const Touch> Touches();  // of this frame, those that end in it included
    static const Touch* FindTouch(int id);
    static bool PressBegan();                 // did touch 0 begin in this frame?
    static Vec2 PointerPosition();            // where touch 0 is or was last
    static bool BackPressed();                // the back key of a phone, Escape of a keyboard, in this frame

    static void ShowKeyboard(bool on);  // of a phone

    // What the window reports.
    static void Handle(const SDL_Event& event);
    // The same by hand, from the next frame on.
    static void TouchBegins(int id, Vec2 position);
    static void TouchMoves(int id, Vec2 position);
    static void TouchEnds(int id);
    static void PressBack();

private:
    friend class TapRouting;
    static void NextFrame();
};
