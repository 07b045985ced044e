#pragma once

#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/employee.h"
#include "profile/progress_node.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_storage.h"
#include "stations/items/item_user_custom.h"
#include "stations/reception_part.h"
#include "world.h"

// Opens the first hotel at one of its levels, and plays it through its stations, without a screen.
class HotelPlayer {
public:
    static void Open(int level) {
        GameProgressStats& progress = ProgressNode::GameProgressStats();
        progress.LocationTotalLevel = progress.LevelInChapter = level - 1;
        Scenes::Load("Hotel_01");
        while (!GameSessionController::Instance() || !GameSessionController::Instance()->IsLoadedLevel()) Frame::Run(1.0 / 60);
    }

    static void StartLevel() {
        EventsController::Fire(PreGameStartEvent{});
        EventsController::Fire(GameStartEvent{});
        EventsController::Fire(UpdateEntities{});
        GameSessionController::Instance()->BeginLevel();
    }

    // Does one thing for everybody who can be helped now.
    static void Look() {
        for (ReceptionPart* part : Scenes::FindAllInScene<ReceptionPart>())
            if (const Guest* guest = part->guestsQueue->GetFirstInQueue(CanBeServed); guest && (!part->IsMoveInReceprion() || HasRoomFor(*guest)))
                part->OnMouseTapBehavior(true);
        for (RoomPicker* picker : Scenes::FindAllInScene<RoomPicker>(false))
            if (picker->IsAvailable()) return picker->OnMouseTapBehavior();
        if (Employee* pellarin = Employee::Find(HotelPosition::Pellarin); !pellarin->HaveAnyTask()) FindWork(*pellarin);
    }

    static bool CanBeServed(const Guest& guest) { return guest.request && guest.request->CurrentState() == RequestState::Available && !guest.request->IsLocked(); }

private:
    static bool HasRoomFor(const Guest& guest) {
        for (const GuestRoom* room : Scenes::FindAllInScene<GuestRoom>())
            if (room->IsRoomAvailable(&guest, nullptr)) return true;
        return false;
    }

    static void FindWork(const Employee& pellarin) {
        const std::vector<ItemUserCustom*> wishes = Scenes::FindAllInScene<ItemUserCustom>(false);
        for (ItemUserCustom* wish : wishes)
            if (pellarin.HaveAnyItem(wish->itemsTypeMap.front().item)) return wish->Invoke();
        for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>())
            if (!room->IsClean() && pellarin.HaveAnyItem(ItemSpecifier("CleaningKit"))) return room->dirtyRoomUser->Invoke();
        for (const ItemUserCustom* wish : wishes)
            for (ItemStorage* storage : Scenes::FindAllInScene<ItemStorage>())
                if (storage->itemSpecifier == wish->itemsTypeMap.front().item && storage->Count() > 0) return storage->Invoke();
        for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>())
            if (!room->IsClean()) return Scenes::FindFirstInScene<ItemGenerator>()->Invoke();
    }
};
