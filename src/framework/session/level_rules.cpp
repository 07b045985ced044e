/*
 * Decides a level's outcome, its gold and the offer to double it from the arguments alone, with no
 * state of its own.
 */
#include "framework/session/level_rules.h"

#include "framework/levels/level_goals.h"

LevelOutcome JudgeLevel(const LevelGoals& goals) {
    bool allComplete = true, canContinue = false, isFinishing = false;
    for (const auto& goal : goals) {
        if (!goal->IsActiveOnLevel()) continue;
        allComplete = allComplete && goal->IsGoalComplete();
        canContinue = canContinue || goal->CanContinueLevel();
        isFinishing = isFinishing || goal->IsFinishingLevel();
    }
    // With one of two active goals incomplete and neither finishing, the level goes on; if one is
    // finishing, it is lost. Without active goals everything counts as complete, which means won.
    if (!isFinishing && (!allComplete || canContinue)) return LevelOutcome::GoesOn;
    return allComplete ? LevelOutcome::Won : LevelOutcome::Lost;
}

int GoldOfWonLevel(const LevelEarnings& earnings, const GoldRates& rates, int extraGoals, bool isHardLevel) {
    const int gold = earnings.gold + earnings.likes * rates.perLike + earnings.stars * rates.perStar +
                     earnings.colorCoincidences * rates.perColorCoincidence + extraGoals * rates.perExtraGoal;
    return isHardLevel ? gold * 2 : gold;
}

bool MayDoubleReward(bool hasPaid, int oftenness, int levelsPassed, bool alsoAtFirst) {
    if (!hasPaid || (alsoAtFirst && levelsPassed == 1)) return true;
    // Zero is handled apart because a remainder by 0 is undefined. At 3, a payer sees the offer
    // after 3 and 6 levels, and also after 1 with alsoAtFirst; at -1 the remainder is 0 every
    // time.
    return oftenness == 0 ? levelsPassed == 0 : levelsPassed % oftenness == 0;
}
