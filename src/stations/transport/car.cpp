/*
 * Keeps people on the seats of vehicles and tracks whom a car still waits for. Expect writes a
 * rider down with a seat, TakeIn moves that rider onto it and off the list, and IsEverybodyIn
 * looks at who is left. Disabling a car empties the seats and the list.
 */
#include "stations/transport/car.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/motion/tween.h"

REGISTER(Vehicle);
REGISTER(Car);

void Vehicle::Disabled() {
    for (const Ref<SceneObject>& seat : personPosition) {
        if (!seat || seat->Children().empty()) continue;
        SceneObject& rider = *seat->Children().front();
        rider.SetActive(false);
        rider.SetParent(nullptr);
    }
}

// The index wraps: with 4 seats, rider 5 gets seat 1. There must be at least one seat, as their
// number is the divisor.
SceneObject* Vehicle::Seat(int rider) const {
    return personPosition.at(rider % personPosition.size());
}

void Car::Disabled() {
    Vehicle::Disabled();
    expected.clear();
    isWaiting = false;
}

void Car::Expect(SceneObject& rider, SceneObject& seat, const SceneObject* secondSeat) {
    expected.push_back({&rider, &seat, secondSeat ? (secondSeat->LocalPosition() - seat.LocalPosition()) * 0.5f : Vec2()});
}

// Riders who are gone or inactive hold nothing up.
bool Car::IsEverybodyIn() const {
    return std::ranges::none_of(expected, [](const Rider& rider) { return rider.person && rider.person->IsActive(); });
}

void Car::TakeIn(SceneObject* person) {
    const auto rider = std::ranges::find(expected, person, [](const Rider& one) { return one.person.Get(); });
    if (rider == expected.end()) return;
    // Copied, since erasing makes the iterator invalid.
    const Rider entry = *rider;
    expected.erase(rider);
    person->SetParent(entry.seat);
    person->SetLocalScale({1, 1});
    Tween::MoveLocal(person, entry.place, 0.3f).InGameTime().Play();
}

void Car::Bring(SceneObject* rider) {
    rider->SetParent(Seat(0));
    rider->SetLocalPosition({});
    rider->SetLocalScale({1, 1});
}

void Car::LetOut(SceneObject* rider) {
    rider->SetParent(nullptr);
    rider->SetLocalScale({1, 1});
}
