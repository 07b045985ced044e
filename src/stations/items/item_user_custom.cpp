/*
 * Lets an employee work at a station that accepts several kinds of item, each with its own
 * callback. OnStart takes the first entry of itemsTypeMap that the employee carries and keeps it
 * in item; OnEnd reads item back once the work has succeeded, has the employee use it, raises
 * onItemUsed and runs the callback of that entry. In dispense mode with an ItemFree entry nothing
 * is used, and onItemDispensed is raised instead.
 */
#include "stations/items/item_user_custom.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/trees/tree_task.h"
#include "gameplay/staff/employee.h"
#include "stations/items/item.h"
#include "ui/tutorial/assistance_controller.h"
#include "ui/hud/perform_timer.h"

REGISTER(ItemUserCustom);

bool ItemUserCustom::NeedsNoItem() const {
    return std::any_of(itemsTypeMap.begin(), itemsTypeMap.end(), [](const auto& entry) { return entry.first.Name == ItemFree; });
}

bool ItemUserCustom::OnStart(Employee& employee) {
    AssistanceController* assistance = AssistanceController::Instance();
    if (dispenseMode && !employee.CanTakeItem(1)) {
        if (assistance) assistance->Show("no-hands", &employee);
        return false;
    }
    if (NeedsNoItem()) return PlayableEntityOverTime::OnStart(employee);
    for (const auto& [specifier, callback] : itemsTypeMap) {
        if (!employee.HaveAnyItem(specifier)) continue;
        item = specifier;
        return PlayableEntityOverTime::OnStart(employee);
    }
    // Only the first hint gets the employee, because std::exchange leaves null behind: with three
    // entries the second and third Show receive null.
    Personality* over = &employee;
    for (const auto& [specifier, callback] : itemsTypeMap)
        if (assistance) assistance->Show(specifier.Name, std::exchange(over, nullptr));
    return false;
}

void ItemUserCustom::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    // A copy, so that the lookup, the events and the callback all deal with the same item even if
    // a listener changes the field.
    const ItemSpecifier used = item;
    const bool needsNone = NeedsNoItem();
    if (dispenseMode && needsNone) {
        onItemDispensed(used, employee);
        return;
    }
    const auto entry = std::find_if(itemsTypeMap.begin(), itemsTypeMap.end(), [&](const auto& one) { return one.first == used; });
    const Action<> callback = !needsNone && entry != itemsTypeMap.end() ? entry->second : Action<>();
    SceneObject* object = dontUpdateInventory ? employee.UseItemSilently(used, dontUsed) : employee.UseItem(used, dontUsed);
    onItemUsed(used, object ? object->GetComponent<Item>() : nullptr, employee);
    callback();
}
