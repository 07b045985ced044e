#pragma once

#include "gameplay/items/item_specifier.h"

class ObjectPool;
class SceneObject;

// Gives an object a pool of an item, with so many copies to begin with.
ObjectPool& AddItemPool(SceneObject& object, const ItemSpecifier& item, int count);

// Hints for the item lead here, unless the scene has tagged the object otherwise.
void TagWithItem(SceneObject& object, const ItemSpecifier& item);
