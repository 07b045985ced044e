#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "shared/guest_room_type.h"

class AvailabilityTrigger;
class CheckInRequest;
class Guest;
class ParticleSystem;
class PerformTimer;
class PlayableEntity;
class RoomPicker;
class ServiceUpgradeController;
class SpriteRenderer;
struct GameStartEvent;
struct Game_Clear;

// What a request shows in the room while it lasts.
struct RoomCustomArt {
    std::string id;
    Ref<SceneObject> artReference;

    DESCRIBE(RoomCustomArt, (), (id, artReference))
};

// A room of the hotel: who has it, its door, and whether it is clean.
class GuestRoom : public Component {
public:
    Ref<ServiceUpgradeController> upgradeController;
    GuestRoomType type = GuestRoomType::Colorless;
    GuestRoomCapacity roomCapacity = GuestRoomCapacity::Single;
    Ref<SceneObject> employeePosition;       // where staff work on the room
    Ref<SceneObject> employeePositionAfter;  // where a pet waits beside it
    Ref<SceneObject> couplePosition;         // where two stand in the open door; one stands at the room itself
    Ref<SceneObject> door;                   // shown while it is closed
    Ref<PlayableEntity> dirtyRoomUser;       // the station that cleans it, shown while it is dirty
    Ref<RoomPicker> roomPicker;
    Ref<SceneObject> sleepEffect;
    Ref<ParticleSystem> cleanRoomEffect;
    Ref<ParticleSystem> rainbowEffect;       // a guest takes its colour for the one they wished
    Ref<SpriteRenderer> autoCleanBoostSprite;
    Ref<SceneObject> autoCleanBoostEffectTransform;
    Ref<PerformTimer> extraPerformTimer;
    Ref<SceneObject> pandaCleaningEffect;
    std::vector<RoomCustomArt> roomCustomArt;
    std::vector<Ref<AvailabilityTrigger>> roomAvailabilityTriggers;

    Guest* CurrentGuest() const;
    void SetCurrentGuest(Guest* guest);

    bool DoorOpen() const;
    void SetDoorOpen(bool open);
    bool IsDoorLocked() const { return doorLocked; }
    void LockDoor(bool state);

    // The request is the guest's check-in, or none.
    bool IsRoomAvailable(const Guest* guest, const CheckInRequest* guestRequest) const;
    bool IsClean() const;
    bool IsRoomCanHoldGuest(const Guest* guest) const;
    bool IsAllTriggersActive() const;
    void CleanAllTriggersState();

    void MakeDirty(bool isDirty);
    void OnCleaned();  // by whoever works here: that may put a torch out
    void OnCleanCompleted();
    void PlayAutoCleanUsageEffect();
    void LockRoomCleanByPet(bool state);
    bool IsCleanedByPet() const;  // or will be, once its guest has left
    void ShowCustomArt(const std::string& id, bool state);

protected:
    void Wake() override;

private:
    void OnGameStart(const GameStartEvent& event);
    void OnGameClear(const Game_Clear& event);
    void TellDesks();
    void HideCustomArts();
    void HideAutoCleanEffect();

    Ref<Guest> currentGuest;
    bool doorLocked = false;

    DESCRIBE(GuestRoom, (Component),
             (upgradeController, type, roomCapacity, employeePosition, employeePositionAfter, couplePosition, door, dirtyRoomUser, roomPicker, sleepEffect,
              cleanRoomEffect, rainbowEffect, autoCleanBoostSprite, autoCleanBoostEffectTransform, extraPerformTimer, pandaCleaningEffect,
              roomCustomArt, roomAvailabilityTriggers, SetDoorOpen, LockDoor, MakeDirty, OnCleaned, OnCleanCompleted))
};
