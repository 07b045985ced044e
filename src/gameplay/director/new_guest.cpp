/*
 * Lets one guest in: OnUpdate switches it on and fires the count event. Prepare, or OnStart for a
 * directed task, leaves a ready guest in preparedToSpawn; OnUpdate makes one through Spawn only
 * when that is empty and the task isn't directed.
 */
#include "gameplay/director/new_guest.h"

#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/core/log.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/tasks/station_call.h"

REGISTER(NewGuest);

// Follows GetGuestBase until a kind answers with itself, so kinds that wrap other kinds are
// resolved to the last one. A null at the start or on the way comes back as null, which Spawn
// reports.
GuestConfigBasic* NewGuest::DetermineBase(GuestConfigBasic* kind) {
    while (kind) {
        GuestConfigBasic* base = kind->GetGuestBase();
        if (base == kind) break;
        kind = base;
    }
    return kind;
}

void NewGuest::Prepare() {
    Guest* guest = Spawn(DetermineBase(GuestConfig));
    if (!guest) return;
    // Stays hidden until OnUpdate switches it on.
    guest->Object().SetActive(false);
    preparedToSpawn = &guest->Object();
}

void NewGuest::OnStart() {
    // Leaving early keeps the guest that Prepare made. A directed task overwrites it with the
    // director's next one, or with null, which makes OnUpdate wait.
    if (!directedGuest) return;
    GameSessionSetup* director = GameSessionSetup::Instance();
    preparedToSpawn = director ? director->GetNextGuestFromPool() : nullptr;
    if (!preparedToSpawn) Log::Warning(this, "No more guests allowed");
}

// Without a guest left, a directed task waits: the level goes on with those who are there.
TaskStatus NewGuest::OnUpdate() {
    if (directedGuest && !preparedToSpawn) return TaskStatus::Running;
    Guest* guest = preparedToSpawn ? preparedToSpawn->GetComponent<Guest>() : Spawn(DetermineBase(GuestConfig));
    if (!guest) return TaskStatus::Failure;
    if (directedGuest) ForwardVariables(*guest);  // they may have changed since it was made
    if (isAlreadyInside) guest->Arrived();
    guest->Object().SetActive(true);
    EventsController::Fire(SpawnedGuestsCountChangedEvent{1});
    return TaskStatus::Success;
}

Guest* NewGuest::Spawn(GuestConfigBasic* kind) {
    if (!kind) {
        Log::Error(this, "There is no kind of guest to bring in");
        return nullptr;
    }
    const HotelScene* hotel = HotelScene::Instance();
    Guest& guest = kind->SpawnGuest(hotel && hotel->SpawnPoint() ? hotel->SpawnPoint()->Position() : Vec2());
    if (SceneObject* object = RoomObject.empty() ? nullptr : TutorialObject(RoomObject))
        if (GuestRoom* room = object->GetComponent<GuestRoom>()) {
            guest.SetGuestRoom(room);
            guest.Object().SetPosition(room->Object().Position());
        }
    // Comes after the room, so the path point decides the position while the guest keeps the room.
    if (const SceneObject* place = PathPoint::FindObject(SpawnPositionOverride)) guest.Object().SetPosition(place->Position());

    // The tree is set before the variables, so they are written with it already in place.
    if (externalBehavior) guest.LogicBehavior()->SetExternal(externalBehavior);
    ForwardVariables(guest);
    result.Set(&guest.Object());
    return &guest;
}

void NewGuest::ForwardVariables(Guest& guest) {
    for (const std::string& name : variables) {
        if (const TreeVariable* variable = Tree().Variables().Find(name)) guest.LogicBehavior()->Variables().Set(name, variable->GetValue());
        else Log::Warning(this, "SpawnGuest: Something went horribly wrong when trying to forward variable named: " + name);
    }
}
