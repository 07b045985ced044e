#pragma once

#include "gameplay/boosters/gameplay_booster.h"

// Whoever waits for something is patient again.
class CandyBooster : public GameplayBooster {
public:
    BoosterType Type() const override { return BoosterType::Candies; }
    bool IsBoosterCanBeUsed() const override;
    void StartBooster() override;

    DESCRIBE(CandyBooster, (GameplayBooster), ())
};
