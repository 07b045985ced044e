#include "gameplay/boosters/pellarin_booster_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "gameplay/movement/movement_controller.h"

REGISTER(PellarinBoosterController);

void PellarinBoosterController::FireBootsActivation() {
    const MovementController* movement = Object().GetComponentInParents<MovementController>();
    if (fireBoots) fireBoots->SetActive(IsEnabled() && movement && movement->CurrentSpeed() > 0);
}
