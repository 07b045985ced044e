/*
 * Defines the goals a level can have, and the smaller set allowed as its main goal.
 */
#pragma once

#include "engine/core/describe.h"

enum class LevelGoalType {
    None = -1, GetGold, GetLikes, GetStars, Served, NoMiss, NoTrash, NoLose, CheckIn, Goals, CheckInColor, Inspector, GetSilver,
    GetEventCoin,
};
DESCRIBE_ENUM(LevelGoalType, None, GetGold, GetLikes, GetStars, Served, NoMiss, NoTrash, NoLose, CheckIn, Goals, CheckInColor, Inspector,
              GetSilver, GetEventCoin);

// What the main goal of a level can count.
enum class LevelPossibleMainGoal { GetGold, GetLikes, GetStars, CheckIn, CheckInColor };
// The numbers differ between the two enums: CheckIn is 3 here but 7 in LevelGoalType, so a plain
// cast would give another goal.
DESCRIBE_ENUM(LevelPossibleMainGoal, GetGold, GetLikes, GetStars, CheckIn, CheckInColor);
