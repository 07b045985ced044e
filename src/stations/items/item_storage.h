#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class GeneratorUpgradeController;
class Item;
class ObjectPool;
class ParticleSystem;

// Where finished items stand at one level of the station that makes them.
struct StoragePositions {
    Ref<SceneObject> itemGroup;
    std::vector<Ref<SceneObject>> itemPosition;  // all that lies in the group, unless given
    std::vector<Ref<ParticleSystem>> itemEffect;  // one per position

    DESCRIBE(StoragePositions, (), (itemGroup, itemPosition, itemEffect))
};

// The heap of finished items beside a station that works by itself. Staff take the last one first.
class ItemStorage : public PlayableEntity {
public:
    Ref<GeneratorUpgradeController> upgradeController;  // of the station that fills it
    bool activateObjectAfterGeneration = true;          // false: items are hidden until they are taken
    ItemSpecifier itemSpecifier;
    Ref<SceneObject> generatorLink;  // shown as a hint when nothing is there
    Ref<PlayableEntity> filler;      // takes what its items are made of, from whoever comes with that instead
    std::vector<StoragePositions> itemsPlacementInfo;  // by level; the last one serves all higher levels
    std::vector<float> itemYShift;   // how high an item's picture sits, by the item's own level
    Callbacks<> onItemsAmountChanged, onItemProduced, onItemTook, onStorageEmpty;

    int Count() const { return static_cast<int>(generatedItems.size()); }
    int MaxCount() const { return storageSize; }
    bool IsFull() const { return Count() >= storageSize; }

    void AddItem();                           // one more is finished
    virtual SceneObject* GetItemFromStorage();  // takes the last one; none if there is none
    void ClearGeneratedItems();               // nobody is told, so that nothing is produced in their place
    void SetHeapSize();

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    virtual void OnUpdateEntities() { SetHeapSize(); }
    virtual void AddItemToGenerated(int slot);  // from 1

    SceneObject* TakeFromPool();  // one that isn't in the heap
    SceneObject* TakeLast();
    int ShownLevel() const;

    std::vector<Ref<SceneObject>> generatedItems;

private:
    void ActivateProperGroup(int level);
    void CorrectPosition(SceneObject& object) const;
    ParticleSystem* EffectOf(int slot) const;

    Ref<ObjectPool> pool;
    int storageSize = 0;

    DESCRIBE(ItemStorage, (PlayableEntity),
             (upgradeController, activateObjectAfterGeneration, itemSpecifier, generatorLink, filler, itemsPlacementInfo, itemYShift, onItemsAmountChanged,
              onItemProduced, onItemTook, onStorageEmpty))
};
