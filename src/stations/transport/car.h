#pragma once

#include <vector>

#include "gameplay/characters/behaviorable_entity.h"

// Something that people ride in. Whoever hangs on a seat goes away with it.
class Vehicle : public BehaviorableEntity {
public:
    std::vector<Ref<SceneObject>> personPosition;  // seats

protected:
    void Disabled() override;

    SceneObject* Seat(int rider) const;  // where there are more riders than seats, these are taken in turn

private:
    DESCRIBE(Vehicle, (BehaviorableEntity), (personPosition))
};

// One that comes when it is called, and waits for those who have a seat in it.
class Car : public Vehicle {
public:
    int CharactersCapacity = 0;  // riders at a time

    using Vehicle::Seat;

    // A couple sits between the places of its two seats.
    void Expect(SceneObject& rider, SceneObject& seat, const SceneObject* secondSeat = nullptr);
    bool IsEverybodyIn() const;

    // It stands at its place, and people may get in.
    void SetWaiting(bool state) { isWaiting = state; }
    bool IsWaiting() const { return isWaiting; }
    void TakeIn(SceneObject* rider);

    // Somebody who comes with it.
    void Bring(SceneObject* rider);
    void LetOut(SceneObject* rider);

protected:
    void Disabled() override;

private:
    struct Rider {
        Ref<SceneObject> person, seat;
        Vec2 place;  // on the seat
    };
    std::vector<Rider> expected;
    bool isWaiting = false;

    DESCRIBE(Car, (Vehicle), (CharactersCapacity, IsEverybodyIn, SetWaiting, IsWaiting, TakeIn, Bring, LetOut))
};
