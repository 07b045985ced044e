#pragma once

#include "gameplay/hotel/line_hand_over.h"
#include "stations/items/item_storage.h"

class Guest;
class GuestQueue;

// A heap of items with a line of guests in front of it. Staff hand an item to the first guest, who then goes on to the
// next line.
class QueueableItemStorage : public ItemStorage {
public:
    Ref<GuestQueue> guestsQueue;
    Ref<GuestQueue> queueDependency;  // where the guests go next
    Ref<SceneObject> dependentArtParent;
    std::vector<Ref<SceneObject>> dependentArtPositions;  // where that stands, by level
    std::vector<Ref<SceneObject>> countDependentArt;      // one for each item that is there
    bool IsEndlessStorage = false;                        // has room for any number, without places

    bool HaveFreeSlotsInQueue() const;
    SceneObject* GetItemFromStorage() override;

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void OnGameStart(const GameStartEvent& event) override;
    void OnUpdateEntities() override;
    void AddItemToGenerated(int slot) override;

private:
    void ClearData();
    void OnGuestReleased();
    Routine SpendLater(Ref<Item> item);

    LineHandOver handOver;
    Ref<Guest> _occupant;  // is being served, or about to leave

    DESCRIBE(QueueableItemStorage, (ItemStorage),
             (guestsQueue, queueDependency, dependentArtParent, dependentArtPositions, countDependentArt, IsEndlessStorage, HaveFreeSlotsInQueue))
};
