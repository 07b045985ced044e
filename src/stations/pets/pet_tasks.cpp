// How pets work at stations, and guests wait for them.

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/register.h"
#include "gameplay/characters/guest.h"
#include "gameplay/operation/playable_entity.h"
#include "stations/pets/pet.h"

namespace {

// Fails where there is nothing to do any more.
class OperateByPet : public TreeTask {
protected:
    void OnStart() override {
        pet = GetComponent<Pet>();
        station = pet->GetCurrentEntityTarget();
        status = {};
        starts = station && station->IsActiveAndEnabled() && station->OnStart(*pet);
        animator = Object().GetComponentInChildren<Animator>(true);
        if (!starts || !animator) return;
        animator->ResetTrigger("OperatingOff");
        if (!station->IsInstant()) animator->SetTrigger("Operating");
    }

    TaskStatus OnUpdate() override { return status = starts && station ? station->OnUpdate(*pet) : TaskStatus::Failure; }

    void OnEnd() override {
        if (animator) animator->SetTrigger("OperatingOff");
        if (station) station->OnEnd(*pet, status);
    }

private:
    Ref<Pet> pet;
    Ref<PlayableEntity> station;
    Ref<Animator> animator;
    TaskStatus status{};
    bool starts = false;

    DESCRIBE(OperateByPet, (TreeTask), ())
};

// As long as one is on its way to this guest.
class WaitForPet : public TreeTask {
protected:
    void OnStart() override { guest = GetComponent<Guest>(); }
    TaskStatus OnUpdate() override { return guest && guest->IsWaitingForPet() ? TaskStatus::Running : TaskStatus::Success; }

private:
    Ref<Guest> guest;

    DESCRIBE(WaitForPet, (TreeTask), ())
};

REGISTER(OperateByPet);
REGISTER(WaitForPet);

}  // namespace
