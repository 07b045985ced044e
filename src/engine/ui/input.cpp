/*
 * Turns what the window reports into touches that are read frame by frame. Handle and the
 * functions for touches by hand put reports into a queue; NextFrame applies them to the touches
 * that Touches, FindTouch and PressBegan look at. The back key waits for the next frame, too,
 * while typed text goes to the focused field and the wheel to Pointing at once. One State holds
 * everything, and a reset of the frame loop replaces it.
 */
#include "engine/ui/input.h"

#include <SDL.h>

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/screen.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointing.h"

namespace {

struct Report {
    int id;
    Touch::Phase phase;
    Vec2 position;
};

struct State {
    std::vector<Report> reports;  // that no frame has seen yet
    std::vector<Touch> touches;
    // The index is our number. An empty place belonged to a finger that has left and is given out
    // again.
    std::vector<std::optional<SDL_FingerID>> fingers;  // the device's own numbers, by ours
    Vec2 pointer;
    bool backReported = false, backPressed = false;
};

State& Get() {
    static State state;
    return state;
}

[[maybe_unused]] const bool resets = Frame::OnReset([] { Get() = State(); });

// The device numbers fingers as it likes; the first one on the screen is 0 to us.
int NumberOf(SDL_FingerID finger, bool isOver) {
    // Its own place comes first, then the first empty one, then a new one. With fingers A and B as
    // 0 and 1, A leaves and C arrives: C becomes 0 and B stays 1.
    auto& fingers = Get().fingers;
    auto place = std::find(fingers.begin(), fingers.end(), finger);
    if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), std::nullopt);
    // The vector may move when it grows, so the iterator is taken from `insert`.
    if (place == fingers.end()) place = fingers.insert(fingers.end(), finger);
    *place = isOver ? std::nullopt : std::optional(finger);
    return static_cast<int>(place - fingers.begin());
}

// The window counts y downwards from its top, touches count it upwards from the bottom.
Vec2 FromWindow(int x, int y) { return {static_cast<float>(x), static_cast<float>(Screen::Height() - y)}; }

void Paste() {
    // SDL hands over a copy that has to go back through SDL_free.
    char* const text = SDL_GetClipboardText();
    InputField::Type(text);
    SDL_free(text);
}

void HandleKey(const SDL_Keysym& pressed) {
    // Letters don't come this way but as SDL_TEXTINPUT.
    const SDL_Keycode key = pressed.sym;
    if (key == SDLK_AC_BACK || key == SDLK_ESCAPE) Input::PressBack();
    else if (key == SDLK_v && pressed.mod & KMOD_CTRL) Paste();
    else if (key == SDLK_BACKSPACE) InputField::EraseLast();
    else if (InputField* field = InputField::Focused(); field && (key == SDLK_RETURN || key == SDLK_KP_ENTER)) field->Leave();
}

}  // namespace

std::span<const Touch> Input::Touches() { return Get().touches; }

// The pointer leads into the list of touches, so it must not be kept beyond the frame: NextFrame
// removes and adds entries.
const Touch* Input::FindTouch(int id) {
    const auto found = std::find_if(Get().touches.begin(), Get().touches.end(), [&](const Touch& touch) { return touch.id == id; });
    return found == Get().touches.end() ? nullptr : &*found;
}

bool Input::PressBegan() {
    const Touch* first = FindTouch(0);
    return first && first->phase == Touch::Phase::Began;
}

Vec2 Input::PointerPosition() { return Get().pointer; }
bool Input::BackPressed() { return Get().backPressed; }

void Input::ShowKeyboard(bool on) {
    // Fields gain and lose the focus even where SDL's video was never started.
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (on) SDL_StartTextInput();
    else SDL_StopTextInput();
}

void Input::Handle(const SDL_Event& event) {
    switch (event.type) {
        // SDL reports a finger as a mouse, too; that one is left out.
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) TouchBegins(0, FromWindow(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            // A mouse moves without a pressed button, too. NextFrame drops such a report, as there
            // is no touch 0 to move.
            if (event.motion.which != SDL_TOUCH_MOUSEID) TouchMoves(0, FromWindow(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) TouchEnds(0);
            break;
        case SDL_MOUSEWHEEL:
            Pointing::Roll(FromWindow(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            // SDL gives fingers as shares of the window from its upper left corner: y 0.25 at a
            // height of 800 becomes 600.
            const Vec2 position{event.tfinger.x * static_cast<float>(Screen::Width()), (1 - event.tfinger.y) * static_cast<float>(Screen::Height())};
            // Asked once per event, since a finger that lifts gives its number back here.
            const int id = NumberOf(event.tfinger.fingerId, event.type == SDL_FINGERUP);
            if (event.type == SDL_FINGERDOWN) TouchBegins(id, position);
            else if (event.type == SDL_FINGERMOTION) TouchMoves(id, position);
            else TouchEnds(id);
            break;
        }
        case SDL_KEYDOWN:
            HandleKey(event.key.keysym);
            break;
        case SDL_TEXTINPUT:
            InputField::Type(event.text.text);
            break;
        default:
            break;
    }
}

void Input::TouchBegins(int id, Vec2 position) { Get().reports.push_back({id, Touch::Phase::Began, position}); }
void Input::TouchMoves(int id, Vec2 position) { Get().reports.push_back({id, Touch::Phase::Moved, position}); }
// The end has no position of its own; the touch keeps its last one.
void Input::TouchEnds(int id) { Get().reports.push_back({id, Touch::Phase::Ended, {}}); }
void Input::PressBack() { Get().backReported = true; }

void Input::NextFrame() {
    State& state = Get();
    // True for one frame; several presses between two frames count as one.
    state.backPressed = std::exchange(state.backReported, false);
    // Those that ended have been seen for a frame. They go before the reports are read, so that
    // their numbers can begin anew.
    std::erase_if(state.touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : state.touches) {
        touch.phase = Touch::Phase::Stationary;
        touch.delta = {};
    }

    // A touch begins and ends in different frames, however short it was: the rest of its reports waits.
    std::vector<Report> waiting;
    // Once one report of a finger waits, its later ones wait behind it, which keeps their order.
    const auto waits = [&](int id) { return std::any_of(waiting.begin(), waiting.end(), [&](const Report& report) { return report.id == id; }); };
    for (const Report& report : state.reports) {
        const auto touch = std::find_if(state.touches.begin(), state.touches.end(), [&](const Touch& one) { return one.id == report.id; });
        const bool isNew = touch == state.touches.end();
        // Down, move and up within one frame: the first frame shows Began, and the other two wait.
        // In the next one the touch is Stationary, so both apply, and it ends with the move in its
        // delta.
        if (waits(report.id) || (!isNew && (touch->phase == Touch::Phase::Began || touch->IsOver()))) {
            waiting.push_back(report);
        } else if (report.phase == Touch::Phase::Began) {
            // A second beginning of a touch that is still down is dropped.
            if (isNew) state.touches.push_back({report.id, Touch::Phase::Began, report.position, report.position, {}, Clock::Real()});
        } else if (!isNew) {
            if (report.phase == Touch::Phase::Moved) {
                // Several moves in one frame add up, and the delta is their sum.
                touch->delta += report.position - touch->position;
                touch->position = report.position;
            }
            touch->phase = report.phase;
        }
    }
    state.reports = std::move(waiting);
    // Without touch 0 the pointer stays where it was last.
    if (const Touch* first = FindTouch(0)) state.pointer = first->position;
}
