#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/characters/cloth_point_type.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class GeneratorUpgradeController;
class Item;
class ObjectPool;
class PartlyUpgradeUnlocker;
class SpriteRenderer;

// An item that staff put on when they take another one.
struct UniqItemInfo {
    ItemSpecifier itemSpecifier;
    ClothPointType itemId = ClothPointType::Backpack;
    Ref<ObjectPool> pool;  // made by the generator

    DESCRIBE(UniqItemInfo, (), (itemSpecifier, itemId))
};

// Hands a fresh item to whoever operates it.
class ItemGenerator : public PlayableEntityOverTime {
public:
    bool singleItemMode = false;  // lends one item, and takes it back at the next visit
    Ref<SceneObject> unlocked, locked;
    Ref<GeneratorUpgradeController> upgradeController;
    Ref<PartlyUpgradeUnlocker> partlyUpgradeUnlocker;
    Ref<SpriteRenderer> generatorSprite;
    ItemSpecifier result;
    Callbacks<> onStart, onDone, onGameRestart;
    bool isItemLinkedToGenerator = false;  // the item's numbers follow the generator's level
    int storageCapacity = 2;               // items that are ready from the start
    Ref<ObjectPool> pool;
    std::vector<UniqItemInfo> uniqItemInfo;

    virtual void ApplyUpgradesToGenerator();
    void ApplyUpgradesToItem(Item& item) const;
    SceneObject* InstantlyGetItem() const;  // a fresh one, in nobody's hands
    SceneObject* InstantlyGetItemFromPool(ObjectPool& from) const;
    bool BaseStart(Employee* employee) { return PlayableEntityOverTime::OnStart(*employee); }
    void UpdateVisual();

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void Start() override;
    virtual void OnUpdateEntities();
    virtual void OnGameClear();

private:
    void SetIsItemTaken(bool taken);
    void Lend(Employee& employee, SceneObject& item);
    void TakeBack(Employee& employee);

    bool _isItemTaken = false;

    DESCRIBE(ItemGenerator, (PlayableEntityOverTime),
             (singleItemMode, unlocked, locked, upgradeController, partlyUpgradeUnlocker, generatorSprite, result, onStart, onDone, onGameRestart,
              isItemLinkedToGenerator, storageCapacity, uniqItemInfo, BaseStart, InstantlyGetItem))
};

// Has fuel for so many items. What brews the fuel fills it up.
class ItemFuelGenerator : public ItemGenerator {
public:
    struct FuelVisualInfo {
        std::vector<Ref<SpriteRenderer>> sprites;  // one for each portion

        DESCRIBE(FuelVisualInfo, (), (sprites))
    };
    Callbacks<> onFuelAmountChanged;
    std::vector<FuelVisualInfo> fuelVisualInfos;  // by level
    std::string _noFuelAssistKey;

    int FuelCount() const { return _fuelAmount; }
    void SetFuelCount(int amount);
    int GetFuelMaxAmount() const { return _fuelMaxAmount; }

    void ApplyUpgradesToGenerator() override;

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void OnGameClear() override;

private:
    void UpdateFuelSprites();

    int _fuelAmount = 0, _fuelMaxAmount = 0;

    DESCRIBE(ItemFuelGenerator, (ItemGenerator), (onFuelAmountChanged, fuelVisualInfos, _noFuelAssistKey))
};

// Makes its item from another one, which has to be brought.
class IngredientItemGenerator : public ItemGenerator {
public:
    ItemSpecifier ingredientItemSpecifier;

    bool OnStart(Employee& employee) override;

protected:
    bool HasIngredient(Employee& employee) const;  // tells the player if not

    DESCRIBE(IngredientItemGenerator, (ItemGenerator), (ingredientItemSpecifier))
};
