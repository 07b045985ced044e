#pragma once

#include <memory>
#include <vector>

class LevelGoalBase;

using LevelGoals = std::vector<std::shared_ptr<LevelGoalBase>>;

enum class LevelOutcome { GoesOn, Won, Lost };

// A level ends when one of its active goals ends it, or when all are complete and none lets it go on.
// It is won exactly when all are complete.
LevelOutcome JudgeLevel(const LevelGoals& goals);

// What the guests of a level have brought, apart from the goal that it counts.
struct LevelEarnings {
    int gold = 0, likes = 0, stars = 0, colorCoincidences = 0;
};

// Gold for each; 0 for what the player hasn't met yet.
struct GoldRates {
    int perLike = 0, perStar = 0, perColorCoincidence = 0;
    int perExtraGoal = 0;  // for each goal of not failing that was kept
};

int GoldOfWonLevel(const LevelEarnings& earnings, const GoldRates& rates, int extraGoals, bool isHardLevel);

// Players who have paid see the offer to double a reward only once in so many levels, and never at hard ones.
// At 0 it comes at the start alone, at -1 always.
bool MayDoubleReward(bool hasPaid, int oftenness, int levelsPassed, bool alsoAtFirst);
