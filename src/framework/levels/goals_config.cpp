/*
 * Makes the goal objects of the running level, drops them again, and tells which kinds of goal are
 * unlocked and which icon each has. The goals are shared through static pointers, so a level must
 * call Reload before it uses them, and whoever reads them has to expect null. What a level has
 * introduced is kept in ProgressNode and outlives the goals.
 */
#include "framework/levels/goals_config.h"

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "framework/config/resource_config.h"
#include "framework/config/rows.h"
#include "framework/session/game_session_mediator.h"
#include "profile/progress_node.h"

REGISTER(GoalsConfig::Goal);
REGISTER(GoalsConfig);
REGISTER(GoalsConfigManager);

std::shared_ptr<LevelMainGoal> GoalsConfigManager::LevelMainGoal;
std::shared_ptr<ItemsDropGoal> GoalsConfigManager::ItemsDropGoal;
std::shared_ptr<SpecialRequestsFailGoal> GoalsConfigManager::specialRequestsFailGoal;
std::shared_ptr<RequestsFailedGoal> GoalsConfigManager::NoExpired;
std::shared_ptr<InspectorGoal> GoalsConfigManager::InspectorGoal;
std::shared_ptr<GuestsServedGoal> GoalsConfigManager::GuestsServedGoal;
LevelGoalType GoalsConfigManager::FailedGoalType = LevelGoalType::None;

namespace {

// Goals that results leave out until a level has brought them.
bool IsIntroducedByALevel(LevelGoalType type) {
    return type == LevelGoalType::GetLikes || type == LevelGoalType::GetStars || type == LevelGoalType::CheckInColor;
}

void ForgetGoals() {
    GoalsConfigManager::LevelMainGoal = nullptr;
    GoalsConfigManager::InspectorGoal = nullptr;
    GoalsConfigManager::ItemsDropGoal = nullptr;
    GoalsConfigManager::specialRequestsFailGoal = nullptr;
    GoalsConfigManager::NoExpired = nullptr;
    GoalsConfigManager::GuestsServedGoal = nullptr;
    GoalsConfigManager::FailedGoalType = LevelGoalType::None;
}
// The variable exists only for its initialiser, which registers ForgetGoals at static
// initialisation, so that a reset of Frame leaves no goals behind.
[[maybe_unused]] const bool resets = Frame::OnReset(ForgetGoals);

}  // namespace

// Of a request that fails both, the goal of special requests hears first.
void GoalsConfigManager::Reload() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    // The old goals have to let go of their events before they are dropped: another holder of the
    // shared pointer could keep one alive, and it would go on counting beside its successor.
    for (const auto& goal : GetAllLevelGoals())
        if (goal) goal->RemoveEvents();
    // Needed although most pointers are overwritten next: GuestsServedGoal isn't made here and
    // would stay that of the last level, as would FailedGoalType.
    ForgetGoals();
    // The leading colons are needed because the static member of the same name hides the class.
    LevelMainGoal = std::make_shared<::LevelMainGoal>(level);
    InspectorGoal = std::make_shared<::InspectorGoal>();
    ItemsDropGoal = std::make_shared<::ItemsDropGoal>(level);
    specialRequestsFailGoal = std::make_shared<SpecialRequestsFailGoal>(level);
    NoExpired = std::make_shared<RequestsFailedGoal>(level);
}

std::vector<std::shared_ptr<LevelGoalBase>> GoalsConfigManager::GetAllLevelGoals() {
    // Entries can be null, GuestsServedGoal for one right after Reload.
    return {LevelMainGoal, ItemsDropGoal, specialRequestsFailGoal, NoExpired, GuestsServedGoal, InspectorGoal};
}

bool GoalsConfigManager::IsTypeUnlocked(LevelGoalType type) {
    if (IsIntroducedByALevel(type)) return ProgressNode::IsGoalOpen(type);
    // The other kinds need no introduction and are open from the start; Served never is.
    return type != LevelGoalType::Served;
}

void GoalsConfigManager::CheckForUnlocks(LevelGoalType type) {
    if (IsIntroducedByALevel(type)) ProgressNode::OpenGoal(type);
}

const GoalsConfig::Goal* GoalsConfigManager::Get(LevelGoalType type) { return FindRow(Main().Goals, &GoalsConfig::Goal::Key, type); }

Picture* GoalsConfigManager::GetSprite(LevelGoalType type, const std::string& kind) {
    const ResourceConfig::Resource* coin = ResourceConfigManager::CurrentMainCoin();
    // The gold goal borrows the row of the goal linked to the current main coin, so its icon
    // follows that coin. Without a coin it keeps its own row.
    const GoalsConfig::Goal* goal = Get(type == LevelGoalType::GetGold && coin ? coin->LinkedGoalToResource : type);
    if (!goal) return nullptr;
    if (kind == "def") return goal->BaseIcon;
    if (kind == "green") return goal->CompletedIcon;
    if (kind == "red") return goal->FailedIcon;
    // An unknown kind gives null, just like a goal without a row.
    return nullptr;
}
