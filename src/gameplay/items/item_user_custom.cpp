/*
 * Lets an employee use one of several welcome items here, or receive one. OnStart decides whether
 * the work can begin and notes the choice in `item`; after a success OnEnd acts on that note,
 * tells onItemUsed and then calls the matching entry's callback. ReceiveByMagic skips the work and
 * serves the first entry.
 */
#include "gameplay/items/item_user_custom.h"

#include <algorithm>
#include <utility>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/trees/tree_task.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/items/free_hand.h"
#include "gameplay/items/item.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"

REGISTER(ItemTypeCallback);
REGISTER(ItemUserCustom);

bool ItemUserCustom::NeedsNoItem() const {
    // One such entry anywhere in the map is enough, and what the employee carries is then not
    // looked at.
    return std::any_of(itemsTypeMap.begin(), itemsTypeMap.end(), [](const ItemTypeCallback& entry) { return entry.item.Name == ItemFree; });
}

bool ItemUserCustom::OnStart(Employee& employee) {
    if (dispenseMode && !HasFreeHand(employee)) return false;
    if (NeedsNoItem()) {
        item = {};
        return PlayableEntityOverTime::OnStart(employee);
    }
    // The order of the map decides, not that of the hands: if the first and the second entry are
    // both carried, the first is used.
    const auto carried =
        std::find_if(itemsTypeMap.begin(), itemsTypeMap.end(), [&](const ItemTypeCallback& entry) { return employee.HaveAnyItem(entry.item); });
    if (carried != itemsTypeMap.end()) {
        item = carried->item;
        return PlayableEntityOverTime::OnStart(employee);
    }
    Personality* over = &employee;  // one bubble is enough
    // The first hint gets the employee, the later ones get null.
    for (const ItemTypeCallback& entry : itemsTypeMap) AssistanceController::Show(entry.item.Name, std::exchange(over, nullptr));
    return false;
}

void ItemUserCustom::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    // What listens may set up the next request, and so change everything here.
    const ItemSpecifier used = item;
    Callbacks<> callback;
    if (!NeedsNoItem()) {
        // Looked up anew, since the map may have changed during the work. The callback is copied
        // out, because a listener of onItemUsed may replace the entry before it is called.
        const auto entry = std::find_if(itemsTypeMap.begin(), itemsTypeMap.end(), [&](const ItemTypeCallback& one) { return one.item == used; });
        if (entry != itemsTypeMap.end()) callback = entry->callback;
    } else if (dispenseMode) {
        // Handing out needs an ItemFree entry as well as dispenseMode; OnStart has left `item`
        // empty in that case.
        onItemDispensed(used, &employee);
        return;
    }
    SceneObject* object = dontUpdateInventory ? employee.UseItemSilently(used, dontUsed) : employee.UseItem(used, dontUsed);
    onItemUsed(used, object ? object->GetComponent<Item>() : nullptr, employee.Object());
    callback();
}

void ItemUserCustom::ReceiveByMagic() {
    if (dispenseMode) return onItemDispensed({}, nullptr);
    Employee* servant = Employee::Find(employeeOperator);
    if (itemsTypeMap.empty() || !servant) return;
    // A copy of the entry, so that both parts survive a listener that refills the map.
    const auto [wanted, callback] = itemsTypeMap.front();
    const ItemTypeData* row = wanted.TypeData();
    // Nobody brought an item, so one is made from the row's template; without a row the listeners
    // get null.
    onItemUsed(wanted, row ? Instantiate(*row->itemTemplate).GetComponent<Item>() : nullptr, servant->Object());
    callback();
}
