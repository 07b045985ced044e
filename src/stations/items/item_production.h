#pragma once

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class ClipPlayer;
class GeneratorUpgradeController;
class ItemProductionResource;
class ItemStorage;

// Turns what is in its tank into items, one after the other, as long as there is room for them.
class ItemProduction : public PlayableEntity {
public:
    Ref<GeneratorUpgradeController> upgradeController;
    Ref<SceneObject> unlocked, locked;
    Ref<ItemProductionResource> productionResource;
    Ref<ItemStorage> targetStorage;
    Ref<ClipPlayer> workerAnimator;  // may be absent
    float productionTime = 1;    // seconds
    Ref<PerformTimer> _productionTimer;
    std::string _workerIdle, _workerOperating;  // its movements
    Callbacks<> onStart;

    virtual void StartProducing();
    void InstantProduceOneItem();
    void EmptyResource();
    void ApplyUpgradesToGenerator();

    // Hands out the last finished item.
    bool OnStart(Employee& employee) override;

protected:
    void Wake() override;
    void Start() override { ApplyUpgradesToGenerator(); }
    void Enabled() override;
    void Disabled() override;

private:
    void OnUpdateEntities();
    void OnLevelStarted();
    void OnGameClear();
    Routine Begin();
    Routine Produce();
    void StopProducing();
    void SetWorkerAnimation(const std::string& name);

    Countdown making;
    RoutineHandle beginning, production;
    bool isOpen = true;  // to the player

    DESCRIBE(ItemProduction, (PlayableEntity), (upgradeController, unlocked, locked, productionResource, targetStorage, workerAnimator, productionTime,
                                                _productionTimer, _workerIdle, _workerOperating, onStart, StartProducing, InstantProduceOneItem, EmptyResource))
};
