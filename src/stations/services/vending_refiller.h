#pragma once

#include "gameplay/operation/hotel_service.h"

class VendingMachineService;

// Fills a vending machine with what staff bring. It can be tapped as long as there is room in the machine.
class VendingRefiller : public HotelServiceOverTime {
public:
    Ref<VendingMachineService> vendingMachineRef;
    Ref<SceneObject> lamp;  // burns while something fits in

    bool RefillAvailable() const { return _refillAvailable; }
    void SetRefillAvailability(bool isAvailable);

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

private:
    bool _refillAvailable = false;

    DESCRIBE(VendingRefiller, (HotelServiceOverTime), (vendingMachineRef, lamp, SetRefillAvailability))
};
