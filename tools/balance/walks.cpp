/*
 * Works out how long walks last in the open hotel, averaged over pairs of places. Measure collects
 * the positions of stations, rooms, doors and the desk from the scene, and Average runs TimeOf
 * over the pairs. The scene has to be loaded with its staff and guests set up, as the speeds are
 * read from them.
 */
#include "balance/walks.h"

#include <vector>

#include "engine/core/scenes.h"
#include "engine/walking/nav_mesh.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/movement/path.h"
#include "gameplay/movement/walk_plan.h"
#include "gameplay/staff/employee.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_storage.h"

namespace {

float TimeOf(Vec2 from, Vec2 to, float speed) {
    constexpr float Frame = 1 / 60.0f;
    WalkPlan plan;
    // The walk is played frame by frame instead of dividing length by speed, so what WalkPlan does
    // with the speed on the way counts too. The result is a whole number of frames.
    plan.Start(0, PathLength(NavMesh::FindPath(from, to)), speed, 0);
    float time = 0;
    for (; plan.state != WalkPlan::State::Stopped; time += Frame) plan.Advance(Frame);
    return time;
}

float Average(const std::vector<Vec2>& from, const std::vector<Vec2>& to, float speed) {
    float sum = 0;
    // Counts only pairs of different places: three stations make 6 walks, there and back, and not
    // 9.
    int count = 0;
    for (const Vec2 a : from)
        for (const Vec2 b : to)
            if (!(a == b)) sum += TimeOf(a, b, speed), count++;
    return sum / static_cast<float>(count);
}

}  // namespace

WalkTimes WalkTimes::Measure() {
    std::vector<Vec2> stations, rooms, doors, desk;
    const auto addStation = [&](const PlayableEntity& station) {
        if (const SceneObject* place = station.DynamicTransform()) stations.push_back(place->Position());
    };
    for (const ItemStorage* storage : Scenes::FindAllInScene<ItemStorage>()) addStation(*storage);
    for (const ItemGenerator* generator : Scenes::FindAllInScene<ItemGenerator>()) addStation(*generator);
    for (const GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) {
        rooms.push_back(room->employeePosition->Position());
        doors.push_back(room->Object().Position());
    }
    for (const ReceptionPart* part : Scenes::FindAllInScene<ReceptionPart>())
        if (part->IsMoveInReceprion()) desk.push_back(part->guestsQueue->GetSeat(0)->Position());

    const float staff = Employee::Find(HotelPosition::Pellarin)->movementController->Speed;
    // The first guest's speed stands for that of all guests.
    const float guest = GameSessionSetup::Instance()->GetAllGuests().front()->GetComponent<Guest>()->movementController->Speed;
    return {Average(stations, rooms, staff), Average(stations, stations, staff), Average(desk, doors, guest)};
}
