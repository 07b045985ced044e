#pragma once

#include "engine/core/routine.h"
#include "gameplay/hotel/room_choice.h"
#include "gameplay/operation/hotel_service.h"

class CheckInRequest;
class GazeboServingCart;
class MarriedCoupleGuest;
class ParticleSystem;

// Where the newly-weds sit. What they wish for stands on the cart beside it: staff go there first. Here they also ask for
// their room.
class GazeboHoneymoon : public HotelServiceOverTime {
public:
    Ref<SceneObject> unlocked, locked;  // its looks
    Ref<SceneObject> coupleParentTransform;
    Ref<GazeboServingCart> servingCart;
    Ref<MarriedCoupleGuest> marriedCoupleRef;
    Ref<ParticleSystem> heartsEffect;
    Ref<SceneObject> husbandChairPosition, wifeChairPosition;

    // By name from the couple's trees.
    void SetRequestState(bool isActive);  // they wish for something from the cart
    void ApplyReceptionMode();            // they wish for a room
    void PlaceCoupleInSits();
    void StartHeartsEffect();
    SceneObject* GetCoupleParentTransform() const;

    void OnRoomCleared() { roomChoice.Refresh(); }

    void OnMouseTapBehavior(bool fromBubble) override;
    bool OnStart(Employee& employee) override;
    TaskStatus OnUpdate(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    bool IsInstant() const override { return isReceptionModeOn || HotelServiceOverTime::IsInstant(); }
    void ApplyUpgradesToService() override;

protected:
    void Wake() override;
    void Start() override;
    TapPolicy GetTapPolicy() const override { return {.whileBlocked = true}; }
    void OnTapped() override { OnMouseTapBehavior(false); }

private:
    void OnUpdateEntities();
    void OnGameClear();
    void TakeBubble();
    Routine FloatHearts();

    bool AskForRoom(Employee& employee);
    TaskStatus WaitForRoom();
    void GiveRoom(TaskStatus status);
    void HandOver(Employee& employee);

    RoomChoice roomChoice;
    RoutineHandle hearts;
    bool isRequestActive = false;
    bool isReceptionModeOn = false;

    DESCRIBE(GazeboHoneymoon, (HotelServiceOverTime),
             (unlocked, locked, coupleParentTransform, servingCart, marriedCoupleRef, heartsEffect, husbandChairPosition, wifeChairPosition, SetRequestState,
              ApplyReceptionMode, PlaceCoupleInSits, StartHeartsEffect, GetCoupleParentTransform))
};
