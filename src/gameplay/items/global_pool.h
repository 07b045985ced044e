#pragma once

#include <vector>

#include "framework/services/object_pool.h"
#include "gameplay/items/item_specifier.h"

// The pools of a hotel's items.
class GlobalPool : public Component {
public:
    struct PoolSetup {
        ItemSpecifier item;
        Ref<ObjectPool> poolReference;

        DESCRIBE(PoolSetup, (), (item, poolReference))
    };
    std::vector<PoolSetup> objectPools;

    SceneObject* GetFromPool(const ItemSpecifier& item) const;  // none where the item has no pool

    DESCRIBE(GlobalPool, (Component), (objectPools))
};
