#pragma once

#include <algorithm>

#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/trees/tree_task.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/staff/employee.h"
#include "session/game_session_controller.h"
#include "stations/hotel_player.h"
#include "world.h"

// A hotel, as the player gets it at one of its levels: its own scene, trees and numbers.
class HotelWorldTest : public WorldTest {
protected:
    explicit HotelWorldTest(int level, HotelName hotel = HotelName::WestRoad) { HotelPlayer::Open(level, hotel); }

    template <class T>
    static T& At(const char* name) { return *Scenes::FindObject(name)->GetComponentInChildren<T>(true); }
    static ReceptionPart& CheckIn() { return At<ReceptionPart>("checkIn"); }
    static ReceptionPart& CheckOut() { return At<ReceptionPart>("checkOut"); }
    static std::vector<GuestRoom*> Rooms() { return Scenes::FindAllInScene<GuestRoom>(); }
    static bool IsRoomChoiceLit() { return !Scenes::FindAllInScene<RoomPicker>(false).empty(); }

    // Guests who wait as long as it takes get all that they wish, whoever comes.
    static void StartLevelWithPatience() {
        HotelPlayer::StartLevel();
        for (const Ref<SceneObject>& guest : GameSessionSetup::Instance()->GetAllGuests()) guest->GetComponent<Guest>()->patience = 20;
    }

    // Somebody stands in line, and the desk asks for a room.
    static Guest& AskForRoom() {
        Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
        Guest& guest = *HotelPlayer::WaitingAt(CheckIn());
        CheckIn().OnMouseTapBehavior(true);
        Until(IsRoomChoiceLit);
        return guest;
    }

    static void TapAt(Vec2 place) {
        Input::TouchBegins(0, View::Main().WorldToScreen(place));
        RunFrame();
        Input::TouchEnds(0);
        RunFrame();
    }

    // A perfect player does what there is to do.
    template <class Condition>
    static void PlayUntil(Condition condition) {
        Until([&] {
            HotelPlayer::Look();
            return condition();
        }, 400);
    }

    static int GuestsServedInTheEnd() {
        PlayUntil([] { return !GameSessionController::Instance()->IsPlaying(); });
        return GoalsConfigManager::GuestsServedGoal->GuestsServed();
    }
    // The player leaves in the middle of the level.
    static void Quit() {
        EventsController::Fire(GameForceQuitEvent{});
        Run(1);
    }

    // One of the staff operates it, wherever they stand.
    static bool Work(PlayableEntity& station, Employee& employee = *Employee::Find(HotelPosition::Pellarin)) {
        const bool starts = station.OnStart(employee);
        station.OnEnd(employee, starts ? TaskStatus::Success : TaskStatus::Failure);
        return starts;
    }

    // What the player was told since the last call.
    std::vector<std::string> Hints() {
        std::vector<std::string> hints;
        for (const std::string& line : std::exchange(lines, {}))
            if (const auto place = line.find("Hint: "); place != std::string::npos)
                hints.push_back(line.substr(place + 6, line.find('\n') - place - 6));
        return hints;
    }
};
