#pragma once

#include "engine/core/callbacks.h"
#include "gameplay/operation/playable_entity.h"

class GeneratorUpgradeController;

// A station that makes things over time, whether or not somebody works at it.
class GeneratorEntityOverTime : public PlayableEntityOverTime {
public:
    Ref<GeneratorUpgradeController> upgradeController;
    Ref<SceneObject> unlocked, locked;
    Callbacks<> onStart, onDone;

    virtual void ApplyUpgradesToGenerator();

protected:
    void Wake() override;
    void Start() override { ApplyUpgradesToGenerator(); }
    virtual void OnGameClear() {}
    virtual void OnUpdateEntities();

    DESCRIBE(GeneratorEntityOverTime, (PlayableEntityOverTime), (upgradeController, unlocked, locked, onStart, onDone))
};
