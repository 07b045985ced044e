/*
 * Links a tank to the behaviour tree that drives its supply vehicle. The tank's empty and refilled
 * callbacks become CallSupply and SupplyLeave events for the tree, and the tree's SupplyReady and
 * SupplyLeaving events open and close the vehicle's item generator. ReadySupply reads that same
 * block, so no separate flag has to be kept in step.
 */
#include "stations/transport/supply_transport_controller.h"

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_production_resource.h"

REGISTER(SupplyTransport);
REGISTER(SupplyTransportController);

void SupplyTransport::ActivateSupplyTap(bool isActive) const {
    supplyItemGenerator->SetForcedBlock(!isActive);
}

void SupplyTransportController::Start() {
    EventsController::Subscribe<Game_Clear, &SupplyTransportController::OnGameClear>(this);
    EventsController::Subscribe<SessionStartedEvent, &SupplyTransportController::OnSessionStart>(this);
    SupplyTransportBehavior->AddHandler("SupplyReady", Bind<&SupplyTransportController::OnSupplyReady>(this));
    SupplyTransportBehavior->AddHandler("SupplyLeaving", Bind<&SupplyTransportController::OnSupplyLeaving>(this));
    // Without a tank nothing below applies: the tree still runs, but gets no calls from here.
    if (!productionResourceRef) return;
    productionResourceRef->onResourceEmpty.Add(Bind<&SupplyTransportController::CallTransport>(this));
    productionResourceRef->onRefilled.Add(Bind<&SupplyTransportController::TransportLeave>(this));
}

// The tank may live longer than this controller, so its callbacks must not keep pointing here.
// Each Bind repeats the one in Start for Remove to match.
void SupplyTransportController::Destroyed() {
    if (!productionResourceRef) return;
    productionResourceRef->onResourceEmpty.Remove(Bind<&SupplyTransportController::CallTransport>(this));
    productionResourceRef->onRefilled.Remove(Bind<&SupplyTransportController::TransportLeave>(this));
}

void SupplyTransportController::OnSessionStart() {
    SupplyTransportBehavior->SetEnabled(true);
}

void SupplyTransportController::OnGameClear() {
    // Forgotten first, so a late tree event finds no vehicle to open.
    _activeTransportComponent = nullptr;
    SupplyTransportBehavior->SetEnabled(false);
}

// No tank counts as an empty one.
bool SupplyTransportController::IsProductionResourceEmpty() const {
    return !productionResourceRef || productionResourceRef->ResourceAmount() == 0;
}

SceneObject* SupplyTransportController::GetSupplyTransport() {
    SceneObject* vehicle = SupplyObjects->GetFromPool();
    _activeTransportComponent = vehicle->GetComponent<SupplyTransport>();
    // A pooled vehicle may come back with its tap still open, for instance after a game clear
    // during a delivery.
    _activeTransportComponent->ActivateSupplyTap(false);
    vehicle->SetLocalPosition({});
    return vehicle;
}

const ItemGenerator* SupplyTransportController::ReadySupply() const {
    const ItemGenerator* supply = _activeTransportComponent ? _activeTransportComponent->supplyItemGenerator.Get() : nullptr;
    return supply && !supply->IsBlocked() ? supply : nullptr;
}

void SupplyTransportController::CallTransport() {
    SupplyTransportBehavior->SendEvent("CallSupply");
}

void SupplyTransportController::TransportLeave() {
    SupplyTransportBehavior->SendEvent("SupplyLeave");
}

void SupplyTransportController::OnSupplyReady() {
    if (_activeTransportComponent) _activeTransportComponent->ActivateSupplyTap(true);
}

void SupplyTransportController::OnSupplyLeaving() {
    if (_activeTransportComponent) _activeTransportComponent->ActivateSupplyTap(false);
}
