/*
 * Holds the current level in one static record that outlives the single calls. PrepareGoals builds
 * and resets the goals, StartGoals empties the purse and starts them, Earn feeds purse and main
 * goal, and RememberActiveGoals notes which goals were active at the end.
 */
#include "framework/session/level_run.h"

#include <algorithm>

#include "engine/core/frame.h"
#include "framework/levels/goals_config.h"
#include "shared/request_bonus.h"

LevelRun::State LevelRun::run;

void LevelRun::Forget() { run = {}; }

namespace {
[[maybe_unused]] const bool resets = Frame::OnReset(LevelRun::Forget);
}

void LevelRun::Earn(const RequestBonus& bonus) {
    // A fine can empty the purse but not push it below zero: 5 gold with a bonus of -8 leaves 0.
    // The main goal's score is held at zero likewise.
    run.earned.gold = std::max(run.earned.gold + bonus.goldBonus, 0);
    run.earned.likes += bonus.likeBonus;
    run.earned.stars += bonus.starBonus;
    run.earned.colorCoincidences += bonus.roomColorBonus;
    if (const auto goal = GoalsConfigManager::LevelMainGoal)
        if (const int score = GoalScoreOf(bonus, goal->Type())) goal->SetScore(std::max(goal->Score() + score, 0));
}

bool LevelRun::WasGoalActiveOnLevel(LevelGoalType type) {
    // Looked up with find, so asking about a type the level didn't have gives false and adds no
    // entry.
    const auto found = run.goalsAtEnd.find(type);
    return found != run.goalsAtEnd.end() && found->second;
}

void LevelRun::PrepareGoals(int guests, int tutorGuests) {
    GoalsConfigManager::Reload();
    GoalsConfigManager::GuestsServedGoal = std::make_shared<GuestsServedGoal>(guests, tutorGuests);
    run.goals = GoalsConfigManager::GetAllLevelGoals();
    for (const auto& goal : run.goals)
        if (goal->IsActiveOnLevel()) goal->Reset();
}

void LevelRun::StartGoals() {
    run.earned = {};
    for (const auto& goal : run.goals)
        if (goal->IsActiveOnLevel()) goal->Start();
}

void LevelRun::RememberActiveGoals() {
    run.goalsAtEnd.clear();
    for (const auto& goal : run.goals) run.goalsAtEnd[goal->Type()] = goal->IsActiveOnLevel();
}
