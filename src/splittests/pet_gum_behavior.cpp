#include "engine/base/application.h"
#include "engine/trees/tree_variable.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/level_config.h"
#include "framework/session/game_session_mediator.h"
#include "profile/balance_node.h"
#include "profile/pets_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/hard_level_test.h"

namespace {

// Stored settings.
constexpr const char* TriesKey = "PetGumBehavior_PetTries_Hotel_01_Level_08";
constexpr const char* ConversionKey = "GumPetTest_Pets_Conversion";

constexpr int HardTries = 3;

// Seconds between two guests, for the two groups in which they come.
struct SpawnTimes {
    float max1, min1, max2, min2;
};
constexpr SpawnTimes Hard{1, 1, 1, 1}, NormalOfB{2, 1, 7, 4}, NormalOfC{3, 1, 8, 5};

int Tries() { return StoredSettings::GetInt(TriesKey, 1); }

}  // namespace

bool PetGumBehavior::IsOnHardLevel() const {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    return HardLevelTest<PetGumBehavior>() && level && level->LevelScene == "Hotel_01" && level->LevelBehavior == Pet_HardLevelString;
}

bool PetGumBehavior::IsLostOften() const { return GetCurrentGroupType() == GroupType::C_norm && Tries() > HardTries; }

void PetGumBehavior::SetSpawnTimes(TreeVariables& director, bool hasPet) const {
    const SpawnTimes& normal = GetCurrentGroupType() == GroupType::B_pwall ? NormalOfB : NormalOfC;
    const SpawnTimes& times = hasPet || IsLostOften() ? normal : Hard;
    director.Set("SpawnTimeGroup1_Max", times.max1);
    director.Set("SpawnTimeGroup1_Min", times.min1);
    director.Set("SpawnTimeGroup2_Max", times.max2);
    director.Set("SpawnTimeGroup2_Min", times.min2);
}

void PetGumBehavior::OnLevelSetUp(TreeVariables& director) {
    if (IsOnHardLevel()) SetSpawnTimes(director, PetsNode::CurrentSelectedPet() == PetType::RedPanda);
}

bool PetGumBehavior::LengthensLine(const LevelSettings& level) const {
    return HardLevelTest<PetGumBehavior>() && level.LevelBehavior == Pet_HardLevelString;
}

// Who loses the hard level has no second chance, unless it was lost often.
bool PetGumBehavior::OnLevelLost(TreeVariables& director) {
    if (!IsOnHardLevel()) return false;
    StoredSettings::SetInt(TriesKey, Tries() + 1);
    SetSpawnTimes(director, PetsNode::IsPetUnlocked(PetType::RedPanda));
    if (IsLostOften()) return false;
    EventsController::Fire(GameGiveup{});
    return true;
}

void PetGumBehavior::SetPetConversionState(const std::string& state) {
    StoredSettings::SetString(ConversionKey, state);
    AnalyticsManager::SendEventPetGumTest(Name, Variant(), BalanceNode::Data().IsMadeFirstPurchase ? "1" : "0", state, "none");
}

void PetGumBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const {
    parameters.emplace_back("Conversion", StoredSettings::GetString(ConversionKey, "nan"));
}
