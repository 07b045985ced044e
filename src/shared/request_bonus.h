#pragma once

#include "shared/level_goal_type.h"
#include "shared/request_bonus_type.h"

// What a finished request brings for the level's goals.
struct RequestBonus {
    int goldBonus = 0;
    int likeBonus = 0;
    int starBonus = 0;
    int checkedIn = 0;
    int roomColorBonus = 0;

    int GetBonusByType(RequestBonusType type) const;
};

// What is left of a request's gold when so many percent go for the guest's waiting.
int GoldAfterWaiting(int gold, int percentTaken);

// What counts towards a level whose main goal is of this type.
int GoalScoreOf(const RequestBonus& bonus, LevelGoalType goal);
