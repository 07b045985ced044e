// The red panda waits until somebody has left, and cleans the room: at its station, or by itself where it has none.

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/trees/behavior_tree.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/operation/countdown.h"
#include "gameplay/requests/request.h"
#include "stations/items/item_user.h"
#include "stations/pets/pet.h"

namespace {

// Keeps a room locked for itself from OnSetOff until OnTargetLeft. Its ability does no cleaning
// and merely waits for the guest to go; the tree then has the station from GetCurrentEntityTarget
// to work at, or SimulateBaseCleaning to run Clean.
class RedPanda : public Pet {
public:
    PlayableEntity* GetCurrentEntityTarget() const override { return TargetRoom() ? TargetRoom()->dirtyRoomUser.Get() : nullptr; }
    float GetSpecialOperationTime() const override { return PetsConfigManager::GetPetConfig(petType)->petUpgradeLevels.front().petAbilityParameter; }

    // For its tree
    bool IsBaseCleanTarget() const { return GetCurrentEntityTarget() && GetCurrentEntityTarget()->GetComponent<ItemUser>(); }
    bool IsBaseCleaningSimulationRunning() const { return ability.IsRunning(); }
    // Shares the ability handle with UseAbility, so it should start only after that wait is over.
    // In return, OnGameStart stops this cleaning too.
    void SimulateBaseCleaning() { ability = StartRoutine(Clean(TargetRoom())); }

protected:
    bool CanHelp(const GuestRoom& room) const override {
        const Guest* guest = room.CurrentGuest();
        // A guest with an open request still needs staff, so that room is passed over.
        return guest && guest->request && guest->request->CurrentState() != RequestState::Available;
    }

    // Nobody else cleans it from now on.
    void OnSetOff() override {
        TargetRoom()->LockRoomCleanByPet(true);
        if (TargetRoom()->dirtyRoomUser) LogicBehavior()->Variables().Set("RoomTargetTransform", &TargetRoom()->dirtyRoomUser->Object());
    }
    // Also runs when a target is dropped before the pet set off, so the unlocking may come without
    // a lock before it.
    void OnTargetLeft() override { TargetRoom()->LockRoomCleanByPet(false); }

    // Looks once a second, so up to a second may pass after the guest has gone.
    Routine PetAbilityProcess() override {
        while (TargetGuest()) co_await Seconds(1);
    }

private:
    // Takes the room as its own Ref, so the work stays with that room even if the pet's target is
    // cleared meanwhile.
    Routine Clean(Ref<GuestRoom> room) {
        // A room that is gone or already clean ends the routine before any emote or effect begins.
        if (!room || room->IsClean()) co_return;
        const auto show = [=, this](bool isAtWork) {
            PlayEmote(isAtWork ? "Operating" : "OperatingOff");
            if (room->pandaCleaningEffect) room->pandaCleaningEffect->SetActive(isAtWork);
        };
        show(true);
        Countdown work;
        co_await work.Run(room->extraPerformTimer, GetSpecialOperationTime());
        show(false);
        room->dirtyRoomUser->Object().SetActive(false);
    }

    DESCRIBE(RedPanda, (Pet), (IsBaseCleanTarget, IsBaseCleaningSimulationRunning, SimulateBaseCleaning))
};

REGISTER(RedPanda);

}  // namespace
