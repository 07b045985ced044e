/*
 * Carries a pet through sleeping, searching and helping, in steps that its tree calls. Sleep makes
 * the spell ready, FindTarget polls the rooms until CanHelp accepts one, and ApproveTarget checks
 * that choice again. GoToTarget passes the room to the tree's variables, UseAbility runs the
 * subclass's PetAbilityProcess, and StartAbilityCooldown lets go of the target and sleeps again.
 * LeaveTarget takes back the guest's waiting mark and gives the subclass its chance to clean up.
 */
#include "stations/pets/pet.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/operation/countdown.h"
#include "gameplay/operation/perform_timer.h"

REGISTER(Pet);

namespace {

constexpr float HopTime = 0.25f;  // seconds

const PetUpgradeBase::PetUpgradeLevel& Numbers(PetType type) { return PetsConfigManager::GetPetConfig(type)->petUpgradeLevels.front(); }

}  // namespace

Pet* Pet::GetPetPrefab(PetType type) {
    // Empty entries and objects without a Pet are skipped, and the first match wins.
    for (SceneObject* original : PetsConfigManager::Main().PetsPrefabList)
        if (Pet* pet = original ? original->GetComponent<Pet>() : nullptr; pet && pet->petType == type) return pet;
    return nullptr;
}

void Pet::Wake() {
    Personality::Wake();
    // Collected once, so a room that appears later is not searched.
    for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>(false)) rooms.push_back(room);
    EventsController::Subscribe<&Pet::OnGameStart>(this);
    EventsController::Subscribe<&Pet::OnTutorial>(this);
    EventsController::Subscribe<&Pet::OnGameContinue>(this);
    EventsController::Subscribe<GameFinishedEvent, &Pet::OnLevelEnd>(this);
    EventsController::Subscribe<GameForceQuitEvent, &Pet::OnLevelEnd>(this);
}

void Pet::SetHomePoint(SceneObject* newBed, SceneObject* newFloor) {
    bed = newBed;
    floor = newFloor;
    Object().SetPosition(bed->Position());
    LogicBehavior()->Variables().Set("HomePoint", newFloor);
}

// Levels

void Pet::OnGameStart(const GameStartEvent&) {
    // Stopped before the flags are reset, or an old Sleep could still make the spell ready in the
    // new level.
    for (RoutineHandle* routine : {&search, &ability, &sleep}) routine->Stop();
    LeaveTarget();
    isSpellReady = isAbilityInProcess = false;
    if (bed) Object().SetPosition(bed->Position());
    if (movementController) movementController->isStopped = false;
    // Restarted only now, so that the tree begins with no target and no spell ready.
    LogicBehavior()->Restart();
    sleep = StartRoutine(Sleep(Numbers(petType).petStartCooldown));
}

void Pet::OnTutorial(const GameTutorBehaviorEvent& event) { isTutorActive = event.Active; }
void Pet::OnGameContinue(const GameContinue&) { isTutorActive = false; }

void Pet::OnLevelEnd() {
    // The end of a level pauses the search with the same flag as a tutorial. It stays paused until
    // OnGameContinue, or a tutorial event whose Active is false.
    isTutorActive = true;
    if (coolDownTimer) coolDownTimer->Object().SetActive(false);
}

// Looking for something to do

void Pet::StartSearchingTarget() {
    // Keeps a single search running, so that two can't set the target in turn.
    search.Stop();
    search = StartRoutine(FindTarget());
}

Routine Pet::FindTarget() {
    // The wait is the loop's step, so the first look comes at once and each continue waits too: at
    // 0.5 seconds, about two looks a second. A pause doesn't end the routine, which picks up again
    // by itself.
    for (;; co_await Seconds(searchLogicDelay)) {
        if (isTutorActive || TestLockTargetSearching) continue;
        const auto found = std::ranges::find_if(rooms, [this](const Ref<GuestRoom>& room) { return room && CanHelp(*room); });
        if (found == rooms.end()) continue;
        targetRoom = *found;
        targetGuest = targetRoom->CurrentGuest();
        co_return;
    }
}

void Pet::ApproveTarget() {
    isLegitTarget = targetRoom && CanHelp(*targetRoom);
    if (isLegitTarget) return;
    LeaveTarget();
    StartSearchingTarget();
}

GuestRoom* Pet::TargetRoom() const { return targetRoom; }
// Compares the guest chosen by the search with the one in the room now. If A was chosen and B has
// moved in since, the result is null and B isn't mistaken for A.
Guest* Pet::TargetGuest() const { return targetRoom && targetGuest && targetRoom->CurrentGuest() == targetGuest ? targetGuest.Get() : nullptr; }

void Pet::LeaveTarget() {
    // Uses the field rather than TargetGuest(), so that a guest who has already left the room
    // loses the mark as well.
    if (targetGuest) targetGuest->SetWaitingForPet(false);
    // Must run before targetRoom is cleared, because overrides reach the room through
    // TargetRoom().
    if (targetRoom) OnTargetLeft();
    targetRoom = nullptr;
    targetGuest = nullptr;
    isLegitTarget = false;
}

// Helping

void Pet::GoToTarget() {
    TreeVariables& variables = LogicBehavior()->Variables();
    variables.Set("AbilityTargetObject", &targetRoom->Object());
    variables.Set("AbilityTargetTransform", targetRoom->employeePositionAfter);
    if (Guest* guest = TargetGuest()) guest->SetWaitingForPet(true);
    OnSetOff();
}

void Pet::UseAbility() {
    isSpellReady = false;
    isAbilityInProcess = true;
    if (targetGuest) targetGuest->SetWaitingForPet(false);
    ability = StartRoutine(Help());
}

Routine Pet::Help() {
    co_await PetAbilityProcess();
    // Reached only when the ability runs to its end. A stopped routine skips this, which is why
    // OnGameStart resets the flag itself.
    isAbilityInProcess = false;
}

Routine Pet::PetAbilityProcess() { co_return; }

// Sleeping

void Pet::StartAbilityCooldown() {
    LeaveTarget();
    sleep = StartRoutine(Sleep(Numbers(petType).petAbilityCooldown));
}

Routine Pet::Sleep(float seconds) {
    Hop(bed);
    if (animator) {
        animator->ResetTrigger("SleepOff");
        animator->SetTrigger("Sleep");
    }
    Countdown rest;
    co_await rest.Run(coolDownTimer, seconds);
    if (animator) animator->SetTrigger("SleepOff");
    Hop(floor);
    // The spell becomes ready only after the hop, so that the tree doesn't see it while the pet is
    // still on its way down.
    co_await Seconds(HopTime);
    isSpellReady = true;
}

void Pet::Hop(SceneObject* to) {
    // A pet without a home point stays where it is.
    if (to) Tween::MoveLocal(&Object(), to->Position(), HopTime).InGameTime().Play();
}
