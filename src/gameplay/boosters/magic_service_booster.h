#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/boosters/gameplay_booster.h"

// What the magic wand reaches, while it is to be seen.
class MagicServiceBoosterComponent : public Component {
public:
    Callbacks<> OnBoosterApplied;

    DESCRIBE(MagicServiceBoosterComponent, (Component), (OnBoosterApplied))
};

// The magic wand. It reaches one thing after the other, in any order.
class MagicServiceBoosterController : public GameplayBooster {
public:
    BoosterType Type() const override { return BoosterType::Wand; }
    bool CanPlay() const { return !run.IsRunning(); }
    bool IsBoosterCanBeUsed() const override;
    void StartBooster() override;

private:
    Routine Run(std::vector<Ref<MagicServiceBoosterComponent>> targets);
    void Apply(MagicServiceBoosterComponent& target);

    float applyDelayTime = 0.15f;  // seconds between two of them
    RoutineHandle run;

    DESCRIBE(MagicServiceBoosterController, (GameplayBooster), (applyDelayTime))
};
