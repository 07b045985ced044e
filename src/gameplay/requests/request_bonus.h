#pragma once

#include "gameplay/request_bonus_type.h"

// What a finished request brings for the level's goals.
struct RequestBonus {
    int goldBonus = 0;
    int likeBonus = 0;
    int starBonus = 0;
    int checkedIn = 0;
    int roomColorBonus = 0;

    int GetBonusByType(RequestBonusType type) const;
};
