/*
 * Finds the row of an item and takes an object from that row's pool. Items are equal by name
 * alone.
 */
#include "gameplay/items/global_pool.h"

#include "engine/core/register.h"
#include "framework/config/rows.h"

REGISTER(GlobalPool::PoolSetup);
REGISTER(GlobalPool);

SceneObject* GlobalPool::GetFromPool(const ItemSpecifier& item) const {
    const PoolSetup* row = FindRow(objectPools, &PoolSetup::item, item);
    return row ? row->poolReference->GetFromPool() : nullptr;
}
