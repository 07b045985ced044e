/*
 * Hands out items from pools to employees who operate the station, and builds the fuel and
 * ingredient variants on that. OnStart() decides whether an employee may begin, and OnEnd() gives
 * the item only on success. In singleItemMode there is one tool that is lent and brought back,
 * with _isItemTaken recording where it is. The fuel variant adds a count that must be above zero
 * and drops with each item, and the ingredient variant asks for an ingredient before it starts.
 */
#include "stations/items/item_generator.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "gameplay/items/free_hand.h"
#include "gameplay/items/item.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/partly_upgrade_unlocker.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_pools.h"

REGISTER(UniqItemInfo);
REGISTER(ItemGenerator);
REGISTER(ItemFuelGenerator::FuelVisualInfo);
REGISTER(ItemFuelGenerator);
REGISTER(IngredientItemGenerator);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<ItemGenerator, &ItemGenerator::upgradeController, &ItemGenerator::ApplyUpgradesToGenerator>(RevealOrder::Generators);

void ItemGenerator::Wake() {
    PlayableEntityOverTime::Wake();
    pool = &AddItemPool(Object(), result, storageCapacity);
    TagWithItem(Object(), result);
    for (UniqItemInfo& info : uniqItemInfo) {
        // Each extra item gets a child object of its own to hold its pool, apart from the main
        // pool on this object.
        SceneObject& holder = SceneObject::Create(info.itemSpecifier.Name, &Object());
        info.pool = &AddItemPool(holder, info.itemSpecifier, storageCapacity);
    }
    EventsController::Subscribe<UpdateEntities, &ItemGenerator::OnUpdateEntities>(this);
    EventsController::Subscribe<Game_Clear, &ItemGenerator::OnGameClear>(this);
}

// Levels

void ItemGenerator::Start() {
    // A station without an upgradeController is allowed and keeps the values it was set up with.
    if (upgradeController) ApplyUpgradesToGenerator();
}

void ItemGenerator::OnUpdateEntities() {
    onGameRestart();
    if (upgradeController && !upgradeController->isJustUpgraded) ApplyUpgradesToGenerator();
    // A lent tool counts as back in its place, and its sprite shows again.
    SetIsItemTaken(false);
}

void ItemGenerator::OnGameClear() {
    SetIsItemTaken(false);
}

void ItemGenerator::ApplyUpgradesToGenerator() {
    // When grabItemUpgradeInfo is set, timeForOperation is left as it was.
    if (!upgradeController->grabItemUpgradeInfo) timeForOperation = upgradeController->GetProductionTime();
    const auto* level = upgradeController->generatorLevelInfo();
    if (generatorSprite && level && level->generatorSprite) generatorSprite->sprite = level->generatorSprite;
    const bool isOpen = upgradeController->IsUnlocked();
    ShowLock(isOpen, unlocked, locked);
    SetForcedBlock(!isOpen);
    if (partlyUpgradeUnlocker) partlyUpgradeUnlocker->UnlockPartsForLevel();
}

void ItemGenerator::ApplyUpgradesToItem(Item& item) const {
    // Without an upgradeController the item takes no time to use.
    item.consumingTime = upgradeController ? upgradeController->GetItemConsumingTime() : 0;
    item.SetItemSprite();
}

void ItemGenerator::SetIsItemTaken(bool taken) {
    _isItemTaken = taken;
    UpdateVisual();
}

void ItemGenerator::UpdateVisual() {
    if (generatorSprite) generatorSprite->Object().SetActive(!_isItemTaken);
}

// Handing out

SceneObject* ItemGenerator::InstantlyGetItem() const {
    return InstantlyGetItemFromPool(*pool);
}

SceneObject* ItemGenerator::InstantlyGetItemFromPool(ObjectPool& from) const {
    SceneObject* object = from.GetFromPool();
    // Items that aren't linked to this station leave the pool without its upgrades.
    if (Item* item = object->GetComponent<Item>(); item && isItemLinkedToGenerator) ApplyUpgradesToItem(*item);
    return object;
}

bool ItemGenerator::OnStart(Employee& employee) {
    // Whoever brings the tool back needs no free hand, since the tool itself may fill the last
    // one.
    const bool givesBack = singleItemMode && _isItemTaken;
    if (!givesBack && !HasFreeHand(employee)) return false;
    PlayableEntityOverTime::OnStart(employee);
    onStart();
    return true;
}

void ItemGenerator::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    // Three cases: an ordinary station gives a new item each time, one with a single tool lends it
    // if it's there, and otherwise takes it back.
    if (!singleItemMode) employee.PickUpItem(*InstantlyGetItem());
    else if (!_isItemTaken) Lend(employee, *InstantlyGetItem());
    else TakeBack(employee);
    onDone();
}

// The tool comes into the first hand.
void ItemGenerator::Lend(Employee& employee, SceneObject& item) {
    // Must be read before PickUpItem(), because afterwards the count includes the tool and even
    // empty hands would cause a swap.
    const bool carriesMore = employee.HowManyItems() > 0;
    employee.PickUpItem(item);
    if (carriesMore) employee.ForceSwapItemsInHands();
    for (const UniqItemInfo& info : uniqItemInfo) employee.PickItemInUniqSlot(info.itemId, *InstantlyGetItemFromPool(*info.pool));
    SetIsItemTaken(true);
}

void ItemGenerator::TakeBack(Employee& employee) {
    employee.UseItem(result, false);
    // Mirrors Lend(): each extra item that was put into a slot is removed from the same slot.
    for (const UniqItemInfo& info : uniqItemInfo) employee.RemoveItemFromUniqSlot(info.itemId);
    SetIsItemTaken(false);
}

// Fuel

void ItemFuelGenerator::SetFuelCount(int amount) {
    // An unchanged count tells nobody, so listeners hear of real changes only.
    if (amount == _fuelAmount) return;
    // Stored before the callback, since listeners such as ExpirableAutoItemGenerator read
    // FuelCount() while it runs.
    _fuelAmount = amount;
    onFuelAmountChanged();
    UpdateFuelSprites();
}

void ItemFuelGenerator::UpdateFuelSprites() {
    const std::size_t level = upgradeController ? upgradeController->Level() : 0;
    // Levels without an entry leave the sprites as they are.
    if (level >= fuelVisualInfos.size()) return;
    const auto& sprites = fuelVisualInfos[level].sprites;
    // With 2 units of fuel and 3 sprites, the first two show and the third is hidden.
    for (std::size_t i = 0; i < sprites.size(); i++) sprites[i]->Object().SetActive(static_cast<int>(i) < _fuelAmount);
}

void ItemFuelGenerator::ApplyUpgradesToGenerator() {
    ItemGenerator::ApplyUpgradesToGenerator();
    if (const auto* level = upgradeController->generatorLevelInfo()) {
        _fuelMaxAmount = level->itemsCapacity;
        // Replaces the time that the base call has set, so it has to come after it.
        timeForOperation = level->productionTime_2;
    }
    UpdateFuelSprites();
}

bool ItemFuelGenerator::OnStart(Employee& employee) {
    if (_fuelAmount > 0) return ItemGenerator::OnStart(employee);
    AssistanceController::Show(_noFuelAssistKey, &employee);
    return false;
}

void ItemFuelGenerator::OnEnd(Employee& employee, TaskStatus status) {
    // Fuel is spent only on success, and before the item is handed out. OnStart() has made sure
    // that there was some.
    if (status == TaskStatus::Success) SetFuelCount(_fuelAmount - 1);
    ItemGenerator::OnEnd(employee, status);
}

// Whoever brews the fuel begins anew by itself: it isn't told.
void ItemFuelGenerator::OnGameClear() {
    ItemGenerator::OnGameClear();
    // Set directly, because SetFuelCount() would call the listeners, and a brewer already reset
    // would start before the level does.
    _fuelAmount = 0;
}

// Ingredients

bool IngredientItemGenerator::HasIngredient(Employee& employee) const {
    if (employee.HaveAnyItem(ingredientItemSpecifier)) return true;
    AssistanceController::Show(ingredientItemSpecifier.Name, &employee);
    return false;
}

bool IngredientItemGenerator::OnStart(Employee& employee) {
    if (!HasIngredient(employee)) return false;
    // Passes over ItemGenerator::OnStart() and its check for a free hand: the employee arrives
    // with the ingredient and uses it up here.
    PlayableEntityOverTime::OnStart(employee);
    onStart();
    employee.UseItem(ingredientItemSpecifier, false);
    return true;
}
