/*
 * Hands out taxi seats in order, one car at a time. FindCarFor gets a car from the pool when there
 * is none with room, books the seats and closes the car once it is full. Closed cars stay in
 * calledCars until they are inactive, and IsTurnOf lets them stop in the order they were called.
 */
#include "stations/transport/taxopark_controller.h"

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "gameplay/characters/guest.h"
#include "stations/transport/car.h"

REGISTER(TaxoparkController);

void TaxoparkController::Start() {
    EventsController::Subscribe<Game_Clear, &TaxoparkController::OnGameClear>(this);
}

void TaxoparkController::OnGameClear() {
    SendCar();
    _activeCarComponent = nullptr;
}

SceneObject* TaxoparkController::GetCar() {
    _lastCalledCar = TaxiObjects->GetFromPool();
    _activeCarComponent = _lastCalledCar->GetComponent<Car>();
    return _lastCalledCar;
}

SceneObject* TaxoparkController::GetActiveCar() const {
    return _lastCalledCar;
}

SceneObject* TaxoparkController::PlacePerson() {
    return HaveActiveCar() ? _activeCarComponent->Seat(_personPlaced++) : &Object();
}

bool TaxoparkController::ActiveCarIsFull() const {
    return HaveActiveCar() && _personPlaced >= _activeCarComponent->CharactersCapacity;
}

// The seat count belongs to the active car, so both are reset together.
void TaxoparkController::SendCar() {
    _lastCalledCar = nullptr;
    _personPlaced = 0;
}

SceneObject* TaxoparkController::FindCarFor(SceneObject* person) {
    const Guest* guest = person->GetComponent<Guest>();
    const bool isCouple = guest && guest->isCouple;
    const int people = isCouple ? 2 : 1;
    // With 4 places and 3 taken, a couple makes 5 and needs a new car; a single guest makes 4 and
    // fits.
    if (HaveActiveCar() && _personPlaced + people > _activeCarComponent->CharactersCapacity) SendCar();
    if (!HaveActiveCar()) Call(GetCar());
    // Kept, since SendCar may clear _lastCalledCar before the return.
    SceneObject* const car = _lastCalledCar;
    SceneObject* const seat = PlacePerson();
    _activeCarComponent->Expect(*person, *seat, isCouple ? PlacePerson() : nullptr);
    if (ActiveCarIsFull()) SendCar();
    return car;
}

void TaxoparkController::Call(SceneObject* vehicle) {
    calledCars.push_back(vehicle);
    vehicle->SetActive(true);
}

bool TaxoparkController::IsTurnOf(SceneObject* vehicle) {
    std::erase_if(calledCars, [](const Ref<SceneObject>& called) { return !called || !called->IsActive(); });
    return calledCars.empty() || calledCars.front() == vehicle;
}
