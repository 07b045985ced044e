/*
 * Picks the part of a finished request's bonus that a bonus type or a level goal asks for, and
 * works out the gold left after waiting.
 */
#include "shared/request_bonus.h"

#include <cmath>

int RequestBonus::GetBonusByType(RequestBonusType type) const {
    switch (type) {
        case RequestBonusType::Gold:           return goldBonus;
        case RequestBonusType::Likes:          return likeBonus;
        case RequestBonusType::Stars:          return starBonus;
        case RequestBonusType::CheckedIn:      return checkedIn;
        case RequestBonusType::CheckedInColor: return roomColorBonus;
    }
    // Reached only by a number outside the enum, since each named type has its case.
    return 0;
}

int GoldAfterWaiting(int gold, int percentTaken) {
    // Rounded down: 15 gold with 30 percent taken is 10.5, so 10 remain. More than 100 percent
    // would make positive gold negative.
    return static_cast<int>(std::floor((1 - percentTaken / 100.f) * gold));
}

int GoalScoreOf(const RequestBonus& bonus, LevelGoalType goal) {
    switch (goal) {
        case LevelGoalType::GetGold:      return bonus.goldBonus;
        case LevelGoalType::GetLikes:     return bonus.likeBonus;
        case LevelGoalType::GetStars:     return bonus.starBonus;
        case LevelGoalType::CheckIn:      return bonus.checkedIn;
        case LevelGoalType::CheckInColor: return bonus.roomColorBonus;
        // Goals without a field in the bonus, such as NoMiss or GetSilver, get nothing from it.
        default:                          return 0;
    }
}
