/*
 * Makes items for targetStorage without staff. Start() applies the upgrades, and
 * OnStorageChanged() asks for production again through StartProducing(true). The handle named
 * production belongs to the Produce() routine, while work runs the ring and the clip that go with
 * it. Instant production has its own way in, ProduceAtOnce(), which is given the number of items.
 */
#pragma once

#include "engine/core/component.h"
#include "stations/items/clip_production.h"

class Animator;
class GeneratorUpgradeController;
class ItemStorage;
class SpriteRenderer;

// Fills a storage by itself, one item after the other, as long as there is room.
class AutoItemGenerator : public Component {
public:
    Ref<SceneObject> unlocked, locked;
    bool autoStart = true;  // with the level
    Ref<GeneratorUpgradeController> upgradeController;
    Ref<SpriteRenderer> generatorSprite;
    Ref<ItemStorage> targetStorage;
    Ref<ClipPlayer> animation;
    Ref<Animator> _animator;
    Ref<PerformTimer> _performTimer;
    float productionTime = 1;  // seconds

    virtual void StartProducing(bool state);
    void InstantProduceOneItem() { ProduceAtOnce(1); }
    void InstantProduceAllItems();
    void ApplyUpgradesToGenerator();

protected:
    void Wake() override;
    void Start() override { ApplyUpgradesToGenerator(); }
    void Enabled() override;
    void Disabled() override;

private:
    void OnUpdateEntities();
    void OnLevelStarted();
    void OnGameClear();
    // Goes through the virtual StartProducing(), so a subclass that overrides it decides here too
    // whether work begins.
    void OnStorageChanged() { StartProducing(true); }

    Routine Produce();
    void ProduceAtOnce(int items);
    void StopProducing();
    void PlayState(const char* state);

    ClipProduction work;
    RoutineHandle production;
    bool generatorRunning = false;
    bool isOpen = true;  // to the player; until then it rests

    DESCRIBE(AutoItemGenerator, (Component),
             (unlocked, locked, autoStart, upgradeController, generatorSprite, targetStorage, animation, _animator, _performTimer, productionTime,
              StartProducing, InstantProduceOneItem, InstantProduceAllItems))
};
