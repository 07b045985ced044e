#pragma once

#include <vector>

#include "engine/core/component.h"

class Car;
class ObjectPool;

// Sends for taxis, one at a time, and gives their seats to guests. Trees decide when.
class TaxoparkController : public Component {
public:
    Ref<ObjectPool> TaxiObjects;

    SceneObject* GetCar();  // a new one, which is the active one from now on
    SceneObject* GetActiveCar() const;
    bool HaveActiveCar() const { return GetActiveCar() != nullptr; }
    SceneObject* PlacePerson();  // the next seat
    bool ActiveCarIsFull() const;
    void SendCar();  // nobody else gets a seat in it

    // All of it: the car that this guest will go with. Couples stay together.
    SceneObject* FindCarFor(SceneObject* guest);
    void Call(SceneObject* vehicle);  // it stops where taxis do
    // No other one that was called before stands in its way.
    bool IsTurnOf(SceneObject* vehicle);

protected:
    void Start() override;

private:
    void OnGameClear();

    Ref<SceneObject> _lastCalledCar;
    Ref<Car> _activeCarComponent;
    int _personPlaced = 0;
    std::vector<Ref<SceneObject>> calledCars;  // the next one first

    DESCRIBE(TaxoparkController, (Component),
             (TaxiObjects, GetCar, GetActiveCar, HaveActiveCar, PlacePerson, ActiveCarIsFull, SendCar, FindCarFor, Call, IsTurnOf))
};
