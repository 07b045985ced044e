#include "stations/hotel_player.h"

#include "engine/core/frame.h"
#include "engine/motion/tween.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "profile/progress_node.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_storage.h"
#include "stations/items/item_user_custom.h"
#include "stations/reception_part.h"
#include "ui/menu/camera_animation_controller.h"

namespace {

// Found once: the player knows the hotel.
struct {
    std::vector<Ref<ReceptionPart>> desks;
    std::vector<Ref<GuestRoom>> rooms;
    std::vector<Ref<ItemStorage>> storages;
    Ref<ItemGenerator> cleaning;
    Ref<Employee> pellarin;
} hotel;

template <class T>
std::vector<Ref<T>> FindAll() {
    const std::vector<T*> found = Scenes::FindAllInScene<T>();
    return {found.begin(), found.end()};
}

// Nobody moves behind the menu.
void WakeHotel() { Scenes::FindFirstInScene<CameraAnimationController>()->HideElements(false); }

}  // namespace

void HotelPlayer::Open(int level) {
    GameProgressStats& progress = ProgressNode::GameProgressStats();
    progress.LocationTotalLevel = progress.LevelInChapter = level - 1;
    Scenes::Load("Hotel_01");
    while (!GameSessionController::Instance() || !GameSessionController::Instance()->IsLoadedLevel()) Frame::Run(1.0 / 60);
    WakeHotel();
    hotel = {FindAll<ReceptionPart>(), FindAll<GuestRoom>(), FindAll<ItemStorage>(), Scenes::FindFirstInScene<ItemGenerator>(),
             Employee::Find(HotelPosition::Pellarin)};
}

void HotelPlayer::StartLevel() {
    EventsController::Fire(PreGameStartEvent{});
    EventsController::Fire(GameStartEvent{});
    EventsController::Fire(UpdateEntities{});
    Tween::KillAll("GameStart");  // the goals need no introduction
    WakeHotel();
    GameSessionController::Instance()->BeginLevel();
}

void HotelPlayer::Look() {
    for (const Ref<ReceptionPart>& part : hotel.desks) ServeLine(*part);
    PickRoom();
    FindWork();
}

bool HotelPlayer::CanBeServed(const Guest& guest) {
    return guest.request && guest.request->CurrentState() == RequestState::Available && !guest.request->IsLocked();
}

Guest* HotelPlayer::WaitingAt(const ReceptionPart& part) {
    return part.guestsQueue->GetFirstInQueue(CanBeServed);
}

void HotelPlayer::ServeLine(ReceptionPart& part) {
    const Guest* guest = WaitingAt(part);
    if (!guest) return;
    bool hasRoom = !part.IsMoveInReceprion();
    for (const Ref<GuestRoom>& room : hotel.rooms) hasRoom |= room->IsRoomAvailable(guest, nullptr);
    if (hasRoom) part.OnMouseTapBehavior(true);
}

void HotelPlayer::PickRoom() {
    for (const Ref<GuestRoom>& room : hotel.rooms)
        if (room->roomPicker->Object().IsActive() && room->roomPicker->IsAvailable()) return room->roomPicker->OnMouseTapBehavior();
}

// First what he has in his hands, then what somebody wishes, then the rooms.
void HotelPlayer::FindWork() {
    const Employee& pellarin = *hotel.pellarin;
    if (pellarin.HaveAnyTask()) return;
    std::vector<ItemUserCustom*> wishes;
    for (const Ref<SceneObject>& guest : GameSessionSetup::Instance()->GetAllGuests())
        if (ItemUserCustom* wish = guest ? guest->GetComponent<Guest>()->itemUserEntity.Get() : nullptr; wish && wish->Object().IsActive())
            wishes.push_back(wish);
    for (ItemUserCustom* wish : wishes)
        if (pellarin.HaveAnyItem(wish->itemsTypeMap.front().item)) return wish->Invoke();
    for (const Ref<GuestRoom>& room : hotel.rooms)
        if (!room->IsClean() && pellarin.HaveAnyItem(ItemSpecifier("CleaningKit"))) return room->dirtyRoomUser->Invoke();
    for (const ItemUserCustom* wish : wishes)
        for (const Ref<ItemStorage>& storage : hotel.storages)
            if (storage->itemSpecifier == wish->itemsTypeMap.front().item && storage->Count() > 0) return storage->Invoke();
    for (const Ref<GuestRoom>& room : hotel.rooms)
        if (!room->IsClean()) return hotel.cleaning->Invoke();
}
