/*
 * Makes one early level hard for two of the groups and eases it again once the player has the help
 * that the test sells. The catalogue patch marks the level with HardLevelString, and later
 * callbacks recognise it by that mark. Spawn times are set when the level is set up and again
 * after a loss, using the stored number of tries.
 */
#include "splittests/hard_level_behavior.h"

#include "engine/base/application.h"
#include "engine/trees/tree_variable.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/level_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "profile/balance_node.h"
#include "splittests/behaviors.h"

namespace {

constexpr int HardTries = 3, HardLevel = 8, LikesOfHardLevel = 20;

// Seconds until the next guest, while one comes after another, and after each such group.
struct SpawnTimes {
    float max1, min1, max2, min2;
};
constexpr SpawnTimes Hard{1, 1, 1, 1}, NormalOfB{2, 1, 7, 4}, NormalOfC{3, 1, 8, 5};

}  // namespace

template <class Group>
void HardLevelBehavior<Group>::CheckForEnable() {
    // This has to be set before the patch, because MakeLevelHard asks IsTriedOut, which depends on
    // it.
    this->Enabled = this->IsNew;
    LevelConfigManager::Instance()->Patch(Bind<&HardLevelBehavior::MakeLevelHard>(this));
}

template <class Group>
void HardLevelBehavior<Group>::MakeLevelHard(LevelConfig& catalogue) {
    // Earlier changes are taken back before the conditions are checked, so a player who no longer
    // qualifies gets the usual level.
    level.TakeBack();
    LevelSettings* hard = this->FindLevel(catalogue, HardLevel);
    if (!hard || !IsTriedOut() || IsLevelOfOtherTest()) return;
    level.Set(hard->LevelBehavior, HardLevelString);
    level.Set(hard->MainGoalType, LevelPossibleMainGoal::GetLikes);
    level.Set(hard->GoalTargetValue, LikesOfHardLevel);
}

template <class Group>
bool HardLevelBehavior<Group>::IsOnHardLevel() const {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    return level && level->LevelScene == "Hotel_01" && LengthensLine(*level);
}

template <class Group>
bool HardLevelBehavior<Group>::IsLostOften() const {
    // The stored count starts at 1 and grows with each loss: after three losses it is 4, which
    // exceeds HardTries. Only C_norm is eased this way; B_pwall stays hard until there is help.
    return this->GetCurrentGroupType() == Group::C_norm && StoredSettings::GetInt(StoredKeys().tries, 1) > HardTries;
}

template <class Group>
void HardLevelBehavior<Group>::SetSpawnTimes(TreeVariables& director, bool hasHelp) const {
    const SpawnTimes& normal = this->GetCurrentGroupType() == Group::B_pwall ? NormalOfB : NormalOfC;
    const SpawnTimes& times = hasHelp || IsLostOften() ? normal : Hard;
    director.Set("SpawnTimeGroup1_Max", times.max1);
    director.Set("SpawnTimeGroup1_Min", times.min1);
    director.Set("SpawnTimeGroup2_Max", times.max2);
    director.Set("SpawnTimeGroup2_Min", times.min2);
}

template <class Group>
void HardLevelBehavior<Group>::OnLevelSetUp(TreeVariables& director) {
    // Here the help must be chosen for the level, whereas after a loss owning it is enough.
    if (IsOnHardLevel()) SetSpawnTimes(director, IsHelpChosen());
}

template <class Group>
bool HardLevelBehavior<Group>::LengthensLine(const LevelSettings& level) const {
    return IsTriedOut() && !IsLevelOfOtherTest() && level.LevelBehavior == HardLevelString;
}

// Who loses the hard level has no second chance, unless it was lost often.
template <class Group>
bool HardLevelBehavior<Group>::OnLevelLost(TreeVariables& director) {
    if (!IsOnHardLevel()) return false;
    // The loss is counted before the spawn times are set, so the third one already brings the
    // normal times and leaves the decision to others.
    StoredSettings::SetInt(StoredKeys().tries, StoredSettings::GetInt(StoredKeys().tries, 1) + 1);
    SetSpawnTimes(director, IsHelpOwned());
    if (IsLostOften()) return false;
    EventsController::Fire(GameGiveup{});
    return true;
}

template <class Group>
void HardLevelBehavior<Group>::SetConversionState(const std::string& state) {
    // The state is stored first because ReportConversion reads it back.
    StoredSettings::SetString(StoredKeys().conversion, state);
    ReportConversion();
}

template <class Group>
std::string HardLevelBehavior<Group>::GetConversionState() const { return StoredSettings::GetString(StoredKeys().conversion, "nan"); }

template <class Group>
void HardLevelBehavior<Group>::ReportConversion() const { SendConversion(BalanceNode::Data().IsMadeFirstPurchase ? "1" : "0", GetConversionState()); }

// The member definitions are in this source file, so each group type used with the template needs
// its own instantiation here. It must have B_pwall and C_norm.
template class HardLevelBehavior<PetGumGroup>;
template class HardLevelBehavior<ClockGroup>;
