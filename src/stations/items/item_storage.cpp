/*
 * Keeps a heap of finished items on fixed places and hands them out last in, first out.
 * SetHeapSize picks the places for the station's level and derives the size from them. AddItem
 * puts an object from the pool on the next place, and staff get the last one when their task
 * succeeds. Slots count from 1 in the order of generatedItems, so the last item is in slot
 * Count(). Callbacks come after the heap has changed, because a listener may ask at once whether
 * it is full.
 */
#include "stations/items/item_storage.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/particles.h"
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
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_pools.h"

REGISTER(StoragePositions);
REGISTER(ItemStorage);

namespace {

constexpr int FirstPoolSize = 2;

void StopEffect(ParticleSystem* effect) {
    if (!effect) return;
    effect->Stop();
    effect->Clear();
}

// A level's entry in a list that may be shorter.
template <class List>
const auto& AtLevel(const List& list, int level) {
    // The list must not be empty, as size() - 1 would wrap round. With three entries, level 4
    // gives index 2.
    return list[std::min<std::size_t>(level, list.size() - 1)];
}

}  // namespace

void ItemStorage::Wake() {
    PlayableEntity::Wake();
    pool = &AddItemPool(Object(), itemSpecifier, FirstPoolSize);
    TagWithItem(Object(), itemSpecifier);
    // This must come before SetHeapSize, which counts the places.
    for (StoragePositions& places : itemsPlacementInfo)
        if (places.itemPosition.empty() && places.itemGroup)
            for (SceneObject* place : places.itemGroup->Children()) places.itemPosition.push_back(place);
    EventsController::Subscribe<UpdateEntities, &ItemStorage::OnUpdateEntities>(this);
    SetHeapSize();
}

int ItemStorage::ShownLevel() const {
    // Gives -1 if itemsPlacementInfo is empty, so it is an index only when there are entries.
    return std::min(static_cast<int>(itemsPlacementInfo.size()) - 1, upgradeController ? upgradeController->Level() : 0);
}

void ItemStorage::SetHeapSize() {
    // Without places storageSize keeps its first value, 0. IsFull is then true and an
    // ItemProduction starts nothing.
    if (itemsPlacementInfo.empty()) return;
    const auto* numbers = upgradeController ? upgradeController->generatorLevelInfo() : nullptr;
    storageSize = static_cast<int>(itemsPlacementInfo[ShownLevel()].itemPosition.size());
    // Six places and a capacity of 4 make a heap of four.
    if (numbers) storageSize = std::min(storageSize, numbers->itemsCapacity);
    ActivateProperGroup(ShownLevel());
}

void ItemStorage::ActivateProperGroup(int level) {
    for (std::size_t i = 0; i < itemsPlacementInfo.size(); i++) {
        const StoragePositions& places = itemsPlacementInfo[i];
        if (!places.itemGroup) continue;
        for (const Ref<ParticleSystem>& effect : places.itemEffect) StopEffect(effect);
        places.itemGroup->SetActive(static_cast<int>(i) == level);
    }
}

ParticleSystem* ItemStorage::EffectOf(int slot) const {
    if (itemsPlacementInfo.empty()) return nullptr;
    const auto& effects = itemsPlacementInfo[ShownLevel()].itemEffect;
    // There may be fewer effects than places: with two effects, slot 3 has none. The slot must be
    // at least 1.
    return slot <= static_cast<int>(effects.size()) ? effects[slot - 1].Get() : nullptr;
}

// Coming

void ItemStorage::AddItem() {
    AddItemToGenerated(Count() + 1);
    onItemProduced();
    onItemsAmountChanged();
}

SceneObject* ItemStorage::TakeFromPool() {
    // Hidden items in the heap are inactive, just like those ClearGeneratedItems has given up, so
    // the pool gets the heap to tell them apart.
    return activateObjectAfterGeneration ? pool->GetFromPool() : pool->GetFromPool(generatedItems);
}

void ItemStorage::AddItemToGenerated(int slot) {
    SceneObject& object = *TakeFromPool();
    // A slot beyond the last place makes at() throw. AddItem doesn't check for room, so its
    // callers look at IsFull first.
    const SceneObject& place = *itemsPlacementInfo[ShownLevel()].itemPosition.at(slot - 1);
    object.SetLocalPosition(place.LocalPosition());
    object.SetLocalRotation(place.LocalRotation());
    object.SetLocalScale({1, 1});
    CorrectPosition(object);
    if (activateObjectAfterGeneration) object.SetActive(true);
    generatedItems.push_back(&object);
    if (ParticleSystem* effect = EffectOf(slot)) effect->Play();
}

void ItemStorage::CorrectPosition(SceneObject& object) const {
    const SpriteRenderer* picture = object.GetComponentInChildren<SpriteRenderer>(true);
    const Item* item = object.GetComponent<Item>();
    if (!picture || itemYShift.empty() || !item || !item->upgradeController) return;
    // Only the height changes, and it goes by the level of the item's own controller, not the
    // storage's.
    picture->Object().SetLocalPosition({picture->Object().LocalPosition().x, AtLevel(itemYShift, item->upgradeController->Level())});
}

// Going

SceneObject* ItemStorage::TakeLast() {
    // The heap must not be empty here; GetItemFromStorage checks that.
    SceneObject* object = generatedItems.back();
    object->SetActive(true);
    generatedItems.pop_back();
    onItemTook();
    if (generatedItems.empty()) onStorageEmpty();
    onItemsAmountChanged();
    return object;
}

SceneObject* ItemStorage::GetItemFromStorage() {
    if (generatedItems.empty()) return nullptr;
    // Done before TakeLast, while Count() is still the slot of the item that goes.
    StopEffect(EffectOf(Count()));
    return TakeLast();
}

void ItemStorage::ClearGeneratedItems() {
    for (const Ref<SceneObject>& item : std::exchange(generatedItems, {}))
        if (item) item->SetActive(false);
    if (itemsPlacementInfo.empty()) return;
    for (const Ref<ParticleSystem>& effect : itemsPlacementInfo[ShownLevel()].itemEffect) StopEffect(effect);
}

bool ItemStorage::OnStart(Employee& employee) {
    if (generatedItems.empty()) {
        const Assistance* hint = generatorLink ? generatorLink->GetComponent<Assistance>() : nullptr;
        // Staff who already carry what the hint asks for are sent to the filler instead.
        if (hint && filler && employee.HaveAnyItem(ItemSpecifier(hint->infoValue))) filler->OnMouseTapBehavior(true);
        else if (hint) hint->Show(&employee);
        return false;
    }
    return HasFreeHand(employee);
}

void ItemStorage::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntity::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    // The heap may have been cleared since OnStart.
    if (SceneObject* item = GetItemFromStorage()) employee.PickUpItem(*item);
}
