/*
 * Keeps at most one pet, which lives on from level to level while the player's choice stays the
 * same. OnPreGameStart replaces or removes it; SetStationState then shows the station only if
 * there is a pet, so it needs currentPet to be settled first.
 */
#include "stations/pets/pet_station_controller.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/session/game_session_mediator.h"
#include "profile/pets_node.h"
#include "stations/pets/pet.h"

REGISTER(PetStationController);

void PetStationController::Start() {
    EventsController::Subscribe<PreGameStartEvent, &PetStationController::OnPreGameStart>(this);
    SetStationState(false);
}

// None comes along to a live event.
void PetStationController::OnPreGameStart() {
    const PetType wanted = GameSessionMediator::IsInEvent() ? PetType::None : PetsNode::CurrentSelectedPet();
    if (currentPet && currentPet->petType != wanted) {
        currentPet->Object().Destroy();
        currentPet = nullptr;
    }
    // A pet that already has the wanted type leaves this null, and the method ends without
    // creating a second one.
    const Pet* original = currentPet || wanted == PetType::None ? nullptr : Pet::GetPetPrefab(wanted);
    if (!original) return;
    currentPet = &Instantiate(*original);
    currentPet->SetHomePoint(petSpawnPoint, petFloorPoint);
}

void PetStationController::SetStationState(bool state) {
    const bool isHome = state && currentPet;
    stationObjects->SetActive(isHome);
    if (replacedObjects) replacedObjects->SetActive(!isHome);
}
