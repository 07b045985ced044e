/*
 * Serves a line of guests from a heap of items, one guest at a time. OnStart picks the first
 * available guest as _occupant; OnEnd gives that guest an item, reports the request as completed
 * and lets handOver send the guest on to the next line. Until OnGuestReleased clears _occupant, no
 * new work can start. An endless storage keeps its items in generatedItems alone and bypasses the
 * slots of ItemStorage.
 */
#include "stations/items/queueable_item_storage.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/particles.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "framework/services/object_pool.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/items/attach.h"
#include "gameplay/items/item.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(QueueableItemStorage);

namespace {
constexpr float ReleaseDelay = 2, ItemSpentDelay = 2;  // game seconds
}

void QueueableItemStorage::Wake() {
    ItemStorage::Wake();
    handOver.line = guestsQueue;
    handOver.nextLine = queueDependency;
    handOver.waitIcon = "bubbleGumWait";
    handOver.waitMessage = "Show wait bubble";
    // This is what frees _occupant after a guest has been served; without it OnStart would go on
    // refusing until the next ClearData.
    handOver.onReleased = Bind<&QueueableItemStorage::OnGuestReleased>(this);
    handOver.Attach(*this);
    EventsController::Subscribe<Game_Clear, &QueueableItemStorage::ClearData>(this);
}

bool QueueableItemStorage::HaveFreeSlotsInQueue() const {
    return guestsQueue->IsQueueHaveFreeSlots();
}

// Levels

void QueueableItemStorage::OnGameStart(const GameStartEvent& event) {
    ItemStorage::OnGameStart(event);
    ClearData();
}

void QueueableItemStorage::ClearData() {
    guestsQueue->Clear();
    _occupant = nullptr;
    // The first Count() pictures are shown and the others hidden: with two items and four
    // pictures, 0 and 1 are active.
    for (std::size_t i = 0; i < countDependentArt.size(); i++) countDependentArt[i]->SetActive(static_cast<int>(i) < Count());
}

void QueueableItemStorage::OnUpdateEntities() {
    ItemStorage::OnUpdateEntities();
    if (!dependentArtParent || dependentArtPositions.empty()) return;
    // Levels beyond the list use its last position: with three positions, level 5 gives index 2.
    const std::size_t level = std::min<std::size_t>(upgradeController->Level(), dependentArtPositions.size() - 1);
    dependentArtParent->SetPosition(dependentArtPositions[level]->Position());
}

// Items

void QueueableItemStorage::AddItemToGenerated(int slot) {
    if (!IsEndlessStorage) {
        ItemStorage::AddItemToGenerated(slot);
        return;
    }
    // The slot plays no part here, since the object is simply appended.
    SceneObject& object = *TakeFromPool();
    if (activateObjectAfterGeneration) object.SetActive(true);
    generatedItems.push_back(&object);
    const auto& effects = itemsPlacementInfo.at(upgradeController->Level()).itemEffect;
    if (!effects.empty() && effects.front()) effects.front()->Play();
}

SceneObject* QueueableItemStorage::GetItemFromStorage() {
    if (!IsEndlessStorage) return ItemStorage::GetItemFromStorage();
    // An empty heap gives null, which OnEnd takes to mean that there is nothing to attach.
    return generatedItems.empty() ? nullptr : TakeLast();
}

// Serving

bool QueueableItemStorage::OnStart(Employee& employee) {
    if (!ItemStorage::OnStart(employee) || _occupant) return false;
    Guest* first = FirstAvailableGuest(*guestsQueue);
    if (first && first->request->IsLocked()) return false;
    // May be null. The work then still starts, but OnEnd returns before it takes an item.
    _occupant = first;
    return true;
}

void QueueableItemStorage::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntity::OnEnd(employee, status);
    // A guest who is already being handed over has been served, so a second end of work must
    // neither give out another item nor clear _occupant.
    if (!_occupant || handOver.IsReleasing() || handOver.IsHolding()) return;
    if (status != TaskStatus::Success) {
        // Work that was broken off takes no item, and the next start chooses a guest afresh.
        _occupant = nullptr;
        return;
    }
    if (SceneObject* object = GetItemFromStorage()) {
        AttachTo(_occupant->obtainedItemPosition, *object);
        StartRoutine(SpendLater(object->GetComponent<Item>()));
    }
    _occupant->SendRequestEvent("RequestCompleted");
    if (!handOver.SendOn(*_occupant, ReleaseDelay, 0)) Log::Info(this, "Очередь у ресепшена заполнена!");
}

Routine QueueableItemStorage::SpendLater(Ref<Item> item) {
    co_await Seconds(ItemSpentDelay);
    // Tested only after the wait, because the item may have gone in those two seconds.
    if (item) item->Spend();
}

void QueueableItemStorage::OnGuestReleased() {
    _occupant = nullptr;
    Log::Info(this, "Человек идет к ресепшену");
}
