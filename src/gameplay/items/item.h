#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class ItemUpgradeController;
class SpriteRenderer;

// Something that staff carry: a drink, a dish, a towel. It comes from a station's pool and goes back there once it is spent.
class Item : public PlayableEntity {
public:
    bool canBeDroppedFromInventory = true;
    Ref<ItemUpgradeController> upgradeController;
    ItemSpecifier specifier;
    Ref<SpriteRenderer> itemSprite;
    float consumingTime = 0;  // seconds that it takes to use it
    float decayTime = 0;      // seconds that it keeps in somebody's hands; 0: for ever
    std::vector<Ref<SceneObject>> spriteShiftPositions;  // where the sprite sits on it, by level
    Ref<PerformTimer> decayTimer;
    Callbacks<float> OnDecayTimerUpdated;  // how much of that time is over, from 0 to 1

    void SetItemDecay(Action<> onDecayed);
    void MarkCarried();  // somebody has it: no tap reaches it any more
    void Spend();

    void SetItemSprite();
    void SetItemPositionShift();
    void ApplyUpgradesToItem() { SetItemSprite(); }

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void Enabled() override;
    void Start() override;

private:
    Routine Decay();

    Action<> OnDecayed;
    Countdown decay;
    RoutineHandle decaying;
    bool isDecaying = false;

    DESCRIBE(Item, (PlayableEntity),
             (canBeDroppedFromInventory, upgradeController, specifier, itemSprite, consumingTime, decayTime, spriteShiftPositions, decayTimer))
};
