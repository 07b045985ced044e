#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "framework/levels/level_goals.h"

class Picture;

// The icons of the level goals.
struct GoalsConfig : Config {
    struct Goal {
        LevelGoalType Key = LevelGoalType::GetGold;
        Ref<Picture> BaseIcon, CompletedIcon, FailedIcon;

        DESCRIBE(Goal, (), (Key, BaseIcon, CompletedIcon, FailedIcon))
    };
    std::vector<Goal> Goals;

    DESCRIBE(GoalsConfig, (Config), (Goals))
};

// The goals of the running level, and their icons.
class GoalsConfigManager : public SheetSingleton<GoalsConfig, GoalsConfigManager> {
public:
    static std::shared_ptr<::LevelMainGoal> LevelMainGoal;
    static std::shared_ptr<::ItemsDropGoal> ItemsDropGoal;
    static std::shared_ptr<SpecialRequestsFailGoal> specialRequestsFailGoal;
    static std::shared_ptr<RequestsFailedGoal> NoExpired;
    static std::shared_ptr<::InspectorGoal> InspectorGoal;
    static std::shared_ptr<::GuestsServedGoal> GuestsServedGoal;
    static LevelGoalType FailedGoalType;  // what lost the level; None while nothing has

    // New goals from the settings of the session's current level. The guests that it sends are set apart, once they are known.
    static void Reload();
    static std::vector<std::shared_ptr<LevelGoalBase>> GetAllLevelGoals();

    // Some kinds of goal show up in results only once a level has introduced them.
    static bool IsTypeUnlocked(LevelGoalType type);
    static void CheckForUnlocks(LevelGoalType type);

    static const GoalsConfig::Goal* Get(LevelGoalType type);
    static Picture* GetSprite(LevelGoalType type, const std::string& kind);  // "def", "green" or "red"

private:
    DESCRIBE(GoalsConfigManager, (SheetParserContainer), (_localInstance))
};
