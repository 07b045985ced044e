/*
 * Changes the speed of a MovementController among its parents while the component is enabled, and
 * puts back the speed it found when disabled. Enabled has to store that speed before Run
 * overwrites it.
 */
#include "gameplay/boosters/pellarin_booster_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/trees/behavior_tree.h"
#include "gameplay/movement/movement_controller.h"
#include "profile/purchases_node.h"

REGISTER(PellarinBoosterController);

void PellarinBoosterController::Enabled() {
    _movementController = Object().GetComponentInParents<MovementController>();
    _defaultSpeed = _movementController->Speed;
    Run(PurchasesNode::Data().WasPellarinSkinGodPurchased ? _hermesSpeedBoost : speedValue, true);
}

void PellarinBoosterController::Disabled() { Run(_defaultSpeed, false); }

void PellarinBoosterController::Run(float speed, bool isFast) {
    if (!_movementController) return;  // the scene is left
    _movementController->Speed = speed;
    if (_movementController->behaviorTree) _movementController->behaviorTree->SendEvent("speed-changed");
    if (boosterFXObject) boosterFXObject->SetActive(isFast);
    FireBootsActivation();
}

// Looks at the speed just once per call, so it has to be called again when walking starts or
// stops.
void PellarinBoosterController::FireBootsActivation() {
    if (fireBootsFX) fireBootsFX->SetActive(IsEnabled() && _movementController && _movementController->CurrentSpeed() > 0);
}
