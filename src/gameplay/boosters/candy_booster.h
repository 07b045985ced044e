#pragma once

#include "engine/core/callbacks.h"
#include "gameplay/boosters/gameplay_booster.h"

// Whoever waits for something is patient again.
class CandyBooster : public GameplayBooster {
public:
    Callbacks<> onBoosterApplied;  // of all in the scene

    BoosterType Type() const override { return BoosterType::Candies; }
    bool IsBoosterCanBeUsed() const override;
    void StartBooster() override;

    DESCRIBE(CandyBooster, (GameplayBooster), (onBoosterApplied))
};
