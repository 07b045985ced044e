/*
 * Asks whether one more item fits, and shows the hint over the employee if it doesn't.
 */
#include "gameplay/items/free_hand.h"

#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"

bool HasFreeHand(Employee& employee) {
    if (employee.CanTakeItem(1)) return true;
    AssistanceController::Show(AssistanceController::FullHands, &employee);
    return false;
}
