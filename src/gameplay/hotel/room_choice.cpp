/*
 * Runs the choice of a room for one guest. Begin opens it if some room suits, Ask marks the rooms'
 * pickers and routes their taps to Pick, and the caller reads the result from Picked. Open choices
 * share one list whose last entry owns the pickers, so a changed room is judged for that one
 * alone. Pick only stores the room: the choice stays open until End, which takes it off the list
 * and hands the pickers to the choice before it, or hides them.
 */
#include "gameplay/hotel/room_choice.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/upgrades/game_entities_links.h"

namespace {

constexpr double HintCooldown = 3;  // game seconds

const std::vector<Ref<GuestRoom>>& AllRooms() {
    return HotelScene::Instance()->EntitiesLinks().GetGuestRooms();
}

void ShowPickers(bool state) {
    for (const Ref<GuestRoom>& room : AllRooms())
        if (room && room->roomPicker) room->roomPicker->Object().SetActive(state);
}

// The last one is heard.
std::vector<Ref<RoomChoice>>& Asking() {
    static std::vector<Ref<RoomChoice>> asking;
    // Dropped on each access, so back() is never a null reference; the list itself may still be
    // empty.
    std::erase(asking, nullptr);
    return asking;
}
[[maybe_unused]] const bool resets = Frame::OnReset([] { Asking().clear(); });

}  // namespace

bool RoomChoice::Begin(Guest& newGuest, CheckInRequest* checkIn, Personality* over) {
    // Closes a choice that is still open, so that this one never stands in the list twice.
    End();
    guest = &newGuest;
    request = checkIn;
    picked = nullptr;
    // HasRoom judges by guest and request, so both must be set before it.
    isOpen = HasRoom();
    if (isOpen) {
        Asking().push_back(this);
        Ask();
        HotelScene::Instance()->OnRoomCurrentGuestChanged.Add(Bind<&RoomChoice::OnRoomChanged>(this));
    } else if (Clock::Now() >= nextHint) {
        AssistanceController::Show("no-rooms", over);
        // With a cooldown of 3, a hint at second 10 keeps further refusals silent until second 13.
        nextHint = Clock::Now() + HintCooldown;
    }
    return isOpen;
}

bool RoomChoice::HasRoom() const {
    return std::ranges::any_of(AllRooms(), [&](const Ref<GuestRoom>& room) { return room && room->roomPicker && room->IsRoomAvailable(guest, request); });
}

void RoomChoice::Ask() {
    for (const Ref<GuestRoom>& room : AllRooms()) {
        if (!room || !room->roomPicker) continue;
        UpdateRoom(*room);
        // Assigning replaces the handler of the choice that asked before, so a tap reaches the
        // latest one.
        room->roomPicker->onClicked = Bind<&RoomChoice::Pick>(this, room);
    }
    ShowPickers(true);
}

void RoomChoice::End() {
    // The exchange makes a second End do nothing, so callers needn't know whether a choice is
    // open.
    if (!std::exchange(isOpen, false)) return;
    HotelScene::Instance()->OnRoomCurrentGuestChanged.Remove(Bind<&RoomChoice::OnRoomChanged>(this));
    std::erase(Asking(), this);
    if (Asking().empty()) ShowPickers(false);
    else Asking().back()->Ask();
}

GuestRoom* RoomChoice::Picked() const {
    return picked;
}

void RoomChoice::Pick(Ref<GuestRoom> room) {
    picked = room;
}

void RoomChoice::Refresh() {
    if (!isOpen) return;
    for (const Ref<GuestRoom>& room : AllRooms())
        if (room) OnRoomChanged(*room);
}

void RoomChoice::OnRoomChanged(GuestRoom& room) {
    // A choice that waits ignores the change, since Ask judges all rooms afresh when its turn
    // comes.
    if (Asking().back() == this && room.roomPicker && room.roomPicker->IsEnabled()) UpdateRoom(room);
}

void RoomChoice::UpdateRoom(GuestRoom& room) {
    room.roomPicker->SetIsAvailable(room.IsRoomAvailable(guest, request));
}
