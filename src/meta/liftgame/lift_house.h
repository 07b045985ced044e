#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/motion/tween.h"

class Picture;
class Puppet;
class Text;

// The house of the lift game, and the lift in it.

// The door of a room.
class RoomPoint : public Component {
public:
    float time = 0;  // seconds that a guest walks to it from the lift

    DESCRIBE(RoomPoint, (Component), (time))
};

// A storey. Guests come in on the ground floor, which has no rooms.
class Floor : public Component {
public:
    int floorNumber = 0;
    std::vector<Ref<RoomPoint>> roomPoints;
    Ref<SceneObject> beforeFloorExitPoint, floorExitPoint;

    const RoomPoint& GetRoomPoint() const;  // any of them

    DESCRIBE(Floor, (Component), (floorNumber, roomPoints, beforeFloorExitPoint, floorExitPoint))
};

// Where one guest stands in the lift.
class GuestSlot : public Component {
public:
    float timeToExit = 0;  // seconds from there to the lift's door

    DESCRIBE(GuestSlot, (Component), (timeToExit))
};

// The lift with its operator, and with the one who makes it run.
class LiftMiniGameElevator : public Component {
public:
    std::vector<Ref<GuestSlot>> guestSlots;

    const Floor& CurrentFloor() const { return *_currentFloor; }
    const Floor& GroundFloor() const { return *hotelFloors.front(); }
    bool IsOnGroundFloor() const { return _currentFloor == hotelFloors.front(); }
    Tween MoveToFloor(int floorNumber, float secondsPerFloor);  // not yet started
    Tween MoveToFloor(int floorNumber) { return MoveToFloor(floorNumber, moveTimePerFloor); }

protected:
    void Wake() override { _currentFloor = hotelFloors.front(); }
    void Start() override;
    void Update() override;
    void Disabled() override;

private:
    void SetOff();
    void Arrive(Ref<Floor> floor);

    std::vector<Ref<Floor>> hotelFloors;  // the ground floor first
    float moveTimePerFloor = 1;           // seconds
    Ref<Puppet> ruzideSkeletonGraphic;    // the operator
    Ref<SceneObject> wheel;
    Ref<Puppet> wheelRunner;

    Ref<Floor> _currentFloor;
    Tween _turning;  // of the wheel

    DESCRIBE(LiftMiniGameElevator, (Component), (guestSlots, hotelFloors, moveTimePerFloor, ruzideSkeletonGraphic, wheel, wheelRunner))
};

// Sends the lift to a floor. The one of the ground floor only shows where the lift rests.
class LiftButton : public Component {
public:
    int targetFloor = 0;

    bool IsInitFloor() const { return targetFloor == 0; }
    void SetButtonPressed(bool isPressed);

protected:
    void Wake() override;

private:
    Ref<Text> buttonText;
    Ref<Picture> pressedSprite, defaultSprite;

    DESCRIBE(LiftButton, (Component), (targetFloor, buttonText, pressedSprite, defaultSprite))
};
