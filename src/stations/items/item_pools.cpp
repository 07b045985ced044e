/*
 * Gives a station's object its pool of item copies, made from the template in the item's type
 * data, and marks the object for hints about that item.
 */
#include "stations/items/item_pools.h"

#include "engine/core/json.h"
#include "engine/core/scene_object.h"
#include "framework/services/object_pool.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/operation/assistance_controller.h"

ObjectPool& AddItemPool(SceneObject& object, const ItemSpecifier& item, int count) {
    const ItemTypeData* row = item.TypeData();
    // An unknown item, or one without a template, throws here before a pool is added to the
    // object.
    if (!row || !row->itemTemplate) throw DataError(object.Path() + ": the hotel has no item \"" + item.Name + "\"");
    ObjectPool& pool = object.AddComponent<ObjectPool>();
    pool.objectInstance = row->itemTemplate;
    pool.AddToPoolAndReturn(count);
    return pool;
}

void TagWithItem(SceneObject& object, const ItemSpecifier& item) {
    if (!object.GetComponent<Assistance>()) Assistance::AddTo(object, item.Name);
}
