#pragma once

#include "gameplay/boosters/gameplay_booster.h"

class ReceptionPart;

// The second guest who wants to move in goes before the first.
class CastlingBooster : public GameplayBooster {
public:
    BoosterType Type() const override { return BoosterType::Castling; }
    bool IsBoosterCanBeUsed() const override;
    void StartBooster() override;

private:
    Ref<ReceptionPart> receptionCheckIn;

    DESCRIBE(CastlingBooster, (GameplayBooster), (receptionCheckIn))
};
