/*
 * Hands the served guest one piece of clothing from each configured pool when the work succeeds.
 * Wake makes a pool for each entry of rewardsCloth, and OnEnd draws from them before the base
 * class ends the service.
 */
#include "stations/services/cloth_onsite_service.h"

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"
#include "framework/services/object_pool.h"
#include "gameplay/characters/guest.h"
#include "gameplay/items/item.h"
#include "stations/items/item_pools.h"

REGISTER(ClothOnsiteService);

void ClothOnsiteService::Wake() {
    OnsiteService::Wake();
    for (const ItemSpecifier& cloth : rewardsCloth)
        clothPools.push_back(&AddItemPool(SceneObject::Create(cloth.Name, &Object()), cloth, storageCapacity));
    if (!rewardsCloth.empty()) TagWithItem(Object(), rewardsCloth.front());
}

void ClothOnsiteService::OnEnd(Employee& employee, TaskStatus status) {
    if (status == TaskStatus::Success && occupant) {
        for (const Ref<ObjectPool>& pool : clothPools) {
            Item& cloth = *pool->GetFromPool()->GetComponent<Item>();
            if (isItemLinkedToGenerator) cloth.SetItemSprite();
            currentGuest->PickUpCloth(cloth);
        }
    }
    // Comes after the clothes, since with autoRelease it clears occupant, which the test above
    // needs.
    OnsiteService::OnEnd(employee, status);
}
