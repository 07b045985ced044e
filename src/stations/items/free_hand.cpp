/*
 * Checks for room for one more item, and shows a hint if there's none.
 */
#include "stations/items/free_hand.h"

#include "gameplay/staff/employee.h"
#include "ui/tutorial/assistance_controller.h"

bool HasFreeHand(Employee& employee) {
    if (employee.CanTakeItem(1)) return true;
    AssistanceController::Show("no-hands", &employee);
    return false;
}
