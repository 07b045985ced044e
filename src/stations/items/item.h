#pragma once

#include "engine/core/callbacks.h"
#include "gameplay/item_specifier.h"
#include "stations/playable_entity.h"

class ItemUpgradeController;

// Something that staff carry: a drink, a dish, a towel. It comes from a pool and goes back there once it is spent.
class Item : public PlayableEntity {
public:
    bool canBeDroppedFromInventory = true;
    Ref<ItemUpgradeController> upgradeController;
    ItemSpecifier specifier;
    float consumingTime = 0;  // seconds that it takes to use it
    float decayTime = 0;      // seconds that it keeps in somebody's hands; 0: for ever
    Callbacks<float> OnDecayTimerUpdated;  // how much of that is over, from 0 to 1

    void SetItemDecay(Action<> onDecayed);
    void SetItemPositionShift();
    void Spend();

    using PlayableEntity::OnEnd;
    using PlayableEntity::OnStart;
    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Enabled() override;

private:
    Routine Decay();

    Action<> OnDecayed;
    RoutineHandle decay;
    float decayed = 0;  // seconds

    DESCRIBE(Item, (PlayableEntity), (canBeDroppedFromInventory, upgradeController, specifier, consumingTime, decayTime))
};
