#pragma once

#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"
#include "stations/items/timer_row.h"

class Animator;
class ClipPlayer;
class GeneratorUpgradeController;
class ItemStorage;
class SpriteRenderer;
class UpgradeListener;

// A station whose items lie in a heap beside it and spoil there, each after its own time. Whoever operates it takes the
// one that would spoil first.
class FreshItemGenerator : public PlayableEntity {
public:
    std::vector<Ref<UpgradeListener>> upgradeListeners;
    Ref<SceneObject> unlocked, locked;
    Ref<GeneratorUpgradeController> upgradeController;
    Ref<SpriteRenderer> generatorSprite;
    Ref<ItemStorage> targetStorage;
    Ref<ClipPlayer> animation;  // while it works; may be absent, as the next one
    Ref<Animator> _animator;
    std::vector<Ref<PerformTimer>> _storageTimers;  // one for each place in the heap
    float productionTime = 1, storageTime = 1;      // seconds
    Callbacks<> onStart, onDone;
    std::string activeKey = "Active", toStorageAnimationKey = "ToStorage";

    virtual ItemSpecifier WantedItem() const = 0;  // somebody has to bring it before anything more is made; without a name: nothing
    virtual int ItemsToCome() const;  // with those that are being made
    void ApplyUpgradesToGenerator();

    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void Start() override { ApplyUpgradesToGenerator(); }
    void Update() override;
    virtual void OnUpdateEntities();
    virtual void OnGameClear();

    void Store();  // one more is finished
    bool CanTake(const Employee& employee) const;
    void TakeOldest(Employee& employee);
    void PlayState(const std::string& state) const;
    bool IsOpen() const { return isOpen; }  // to the player

private:
    TimerRow keeping;
    bool isOpen = true;

    DESCRIBE(FreshItemGenerator, (PlayableEntity),
             (upgradeListeners, unlocked, locked, upgradeController, generatorSprite, targetStorage, animation, _animator, _storageTimers,
              productionTime, storageTime, onStart, onDone, activeKey, toStorageAnimationKey))
};
