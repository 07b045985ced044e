/*
 * Lets an employee put the machine's snack item into it. SetRefillAvailability opens and closes
 * the station, OnStart uses up the item the employee holds, and OnEnd passes the refill on to the
 * machine. Without the item, OnStart calls up assistance and refuses.
 */
#include "stations/services/vending_refiller.h"

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/services/vending_machine_service.h"

REGISTER(VendingRefiller);

void VendingRefiller::SetRefillAvailability(bool isAvailable) {
    _refillAvailable = isAvailable;
    SetForcedBlock(!isAvailable);
    if (lamp) lamp->SetActive(isAvailable);
}

bool VendingRefiller::OnStart(Employee& employee) {
    if (!_refillAvailable) return false;  // tapped twice, before the first crate was in
    HotelServiceOverTime::OnStart(employee);
    const ItemSpecifier& snacks = vendingMachineRef->refillerItem;
    if (employee.HaveAnyItem(snacks)) return employee.UseItem(snacks, false) != nullptr;
    AssistanceController::Show(snacks.Name, &employee);
    return false;
}

void VendingRefiller::OnEnd(Employee& employee, TaskStatus status) {
    HotelServiceOverTime::OnEnd(employee, status);
    // A task that ends in any other way asks for no refill.
    if (status == TaskStatus::Success) vendingMachineRef->RefillMachine();
}
