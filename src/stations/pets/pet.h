#pragma once

#include <vector>

#include "gameplay/characters/personality.h"
#include "shared/pet_type.h"

class Guest;
class GuestRoom;
class PerformTimer;
class PlayableEntity;
struct GameContinue;
struct GameStartEvent;
struct GameTutorBehaviorEvent;

// An animal that helps in the hotel: it sleeps, looks for a room where it is of use, walks there, helps, and sleeps again.
// Its tree leads it through that, and calls what it needs here.
class Pet : public Personality {
public:
    PetType petType = PetType::None;
    bool TestLockTargetSearching = false;  // it finds nothing to do

    static Pet* GetPetPrefab(PetType type);  // the original, or none

    // For the tree
    bool HaveActiveSpell() const { return isSpellReady; }  // it has slept enough
    bool IsAbilityInProcess() const { return isAbilityInProcess; }
    bool HaveActiveTarget() const { return TargetRoom(); }
    bool IsLegitTarget() const { return isLegitTarget; }
    void StartSearchingTarget();
    void ApproveTarget();  // is there still something to do? If not, it looks on
    void GoToTarget();
    void UseAbility();
    void StartAbilityCooldown();

    // It lies in one place, and gets up to another one, where its walks begin and end.
    void SetHomePoint(SceneObject* bed, SceneObject* floor);
    GuestRoom* TargetRoom() const;  // or none
    virtual PlayableEntity* GetCurrentEntityTarget() const { return nullptr; }  // the station that it works at
    virtual float GetSpecialOperationTime() const { return 0; }                 // seconds that it needs there

protected:
    void Wake() override;

    virtual bool CanHelp(const GuestRoom&) const { return false; }  // there is a guest who is busy with himself
    virtual void OnSetOff() {}
    virtual Routine PetAbilityProcess();
    virtual void OnTargetLeft() {}

    Guest* TargetGuest() const;  // none once it has left the room

    RoutineHandle ability;  // what it is doing there

private:
    void OnGameStart(const GameStartEvent& event);
    void OnTutorial(const GameTutorBehaviorEvent& event);
    void OnLevelEnd();
    void OnGameContinue(const GameContinue& event);
    Routine FindTarget();
    Routine Help();
    Routine Sleep(float seconds);
    void LeaveTarget();
    void Hop(SceneObject* to);

    float searchLogicDelay = 0.5f;  // seconds from one look round to the next
    Ref<PerformTimer> coolDownTimer;

    std::vector<Ref<GuestRoom>> rooms;
    Ref<SceneObject> bed, floor;
    Ref<GuestRoom> targetRoom;
    Ref<Guest> targetGuest;
    bool isSpellReady = false, isAbilityInProcess = false, isLegitTarget = false;
    bool isTutorActive = true;  // it finds nothing to do
    RoutineHandle search, sleep;

    DESCRIBE(Pet, (Personality), (petType, TestLockTargetSearching, searchLogicDelay, coolDownTimer, HaveActiveSpell, IsAbilityInProcess, HaveActiveTarget,
                                  IsLegitTarget, StartSearchingTarget, ApproveTarget, GoToTarget, UseAbility, StartAbilityCooldown))
};
