/*
 * Finds windows and lessons that appear over one another without the player's doing. The first
 * "turns" creates a Listener, which subscribes to both kinds of events and gathers complaints
 * while the game goes on. Each later "turns" takes what has gathered and fails with it. A reset of
 * the frame drops the listener, and the next "turns" begins anew.
 */
#include <algorithm>

#include "app/script_player.h"
#include "engine/core/enums.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/window_events.h"
#include "framework/services/scenes_manager.h"
#include "framework/session/level_run.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_ui_controller.h"
#include "ui/money_flights.h"
#include "ui/tutorial/tutorial_window.h"

namespace {

// Notes who begins to speak over somebody else without having been asked.
class Listener : public Tracked {
public:
    std::vector<std::string> complaints;

    Listener() {
        EventsController::Subscribe<&Listener::OnWindow>(this);
        EventsController::Subscribe<&Listener::OnLesson>(this);
    }

private:
    // A window that appears in a frame with the back button or a finished touch counts as the
    // player's own wish.
    static bool IsAsked() { return Input::BackPressed() || std::ranges::any_of(Input::Touches(), &Touch::IsOver); }

    void OnWindow(const WindowAppearEvent& event) {
        if (IsAsked()) return;
        const std::string name = EnumName(event.windowState->Type());
        for (const WindowStateController* other : Scenes::FindAll<WindowStateController>())
            if (other != event.windowState) complaints.push_back(name + " over " + EnumName(other->Type()));
        if (TutorialWindow::IsActive()) complaints.push_back(name + " over a lesson");
        NoteWhatMoves(name);
        const MenuUIController* menu = MenuUIController::Instance();
        if (!menu || !menu->IsTeaching()) _unasked.push_back(event.windowState);  // a lesson may explain what it has opened
    }

    void OnLesson(const TutorActionStart&) {
        for (const Ref<WindowStateController>& window : _unasked)
            if (window) complaints.push_back("a lesson over " + EnumName(window->Type()));
        // Later lines of a lesson find its window active already, so only the first is checked for
        // things that move.
        const bool isFirstLine = !TutorialWindow::IsActive();
        if (isFirstLine && !Scenes::FindFirst<WindowStateController>()) NoteWhatMoves("a lesson");
    }

    void NoteWhatMoves(const std::string& who) {
        if (ScenesManager::IsTravelling()) complaints.push_back(who + " behind the loading screen");
        // Flying coins count only outside a started level.
        if (!LevelRun::IsLevelStarted() && MoneyFlights::IsMoving()) complaints.push_back(who + " over flying coins");
    }

    // Windows that came unasked, kept for the moment a lesson begins. One may have gone by then,
    // so each Ref is tested before use.
    std::vector<Ref<WindowStateController>> _unasked;
};

std::unique_ptr<Listener> listener;
[[maybe_unused]] const bool resets = Frame::OnReset([] { listener = nullptr; });

// turns: from the first one on nobody may begin to speak over somebody else. Each later one fails if it has happened.
void Turns(ScriptPlayer&, const Arguments& arguments) {
    if (!arguments.empty()) throw ScriptError("takes nothing");
    if (!listener) listener = std::make_unique<Listener>();
    // The exchange empties the list, so a complaint fails one "turns" and not the following ones
    // too. Right after the listener's creation the list is empty and the command passes.
    if (const std::vector<std::string> complaints = std::exchange(listener->complaints, {}); !complaints.empty()) throw ScriptError(Join(complaints, ", "));
}
[[maybe_unused]] const bool added = ScriptPlayer::AddCommand("turns", Turns);

}  // namespace
