/*
 * Places the tutorials of the money box and the wheel, and follows how far the player gets with
 * each. The progress lies in stored settings as a state per thing plus a spin count, and the
 * reports read it from there. A state therefore has to be stored before the report that should
 * show it.
 */
#include <algorithm>

#include "engine/base/application.h"
#include "framework/levels/level_config_manager.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"

namespace {

// Stored settings.
constexpr const char* BankStateKey = "BankTest_Conversion";
// Holds "show" after the first showing and "spin" after the first spin.
constexpr const char* WheelStateKey = "WheelTest_Conversion";
constexpr const char* SpinsKey = "WheelTest_Spins";

constexpr int SpinsCounted = 60;
constexpr std::initializer_list<int> SpinsReported{1, 10, 20, 30, 60};

// Gives "nan" until a state has been stored.
std::string State(const char* key) { return StoredSettings::GetString(key, "nan"); }

}  // namespace

void BankWheelBehavior::CheckForEnable() {
    Enabled = true;
    LevelConfigManager::Instance()->Patch(Bind<&BankWheelBehavior::PutTutorials>(this));
}

// Before the levels with which the two things open.
void BankWheelBehavior::PutTutorials(LevelConfig& catalogue) {
    // Written in either case, so a catalogue patched again follows the current group. Group D_all
    // counts as having both things.
    if (LevelSettings* level = FindLevel(catalogue, 11)) level->BetweenLevelTutorBehavior = IsFortuneWheelEnabled() ? "Tutor_10_11_WF" : "";
    if (LevelSettings* level = FindLevel(catalogue, 14)) level->BetweenLevelTutorBehavior = IsPiggyBankEnabled() ? "Tutor_13_14_Pig" : "";
}

void BankWheelBehavior::SendFirstShowBankEvent() {
    if (IsReported() && AnalyticsManager::IsFirstTime("Bank_FirstShowEvent")) SetConversionStateBank("show");
}

void BankWheelBehavior::SendFirstShowWheelEvent() {
    // IsFirstTime is asked only when the test is reported.
    if (!IsReported() || !AnalyticsManager::IsFirstTime("Wheel_FirstShowEvent")) return;
    StoredSettings::SetString(WheelStateKey, "show");
    // Zero spins marks the report of the showing itself.
    CheckForWheelMetricsEvent(0);
}

void BankWheelBehavior::SetConversionStateBank(const std::string& state) { StoredSettings::SetString(BankStateKey, state); }

void BankWheelBehavior::IncreaseSpinCount() {
    const int spins = StoredSettings::GetInt(SpinsKey) + 1;
    // The count stops at 60: spin 61 is neither stored nor reported.
    if (spins > SpinsCounted) return;
    // Stored ahead of the report below, so the report for spin 1 already says "spin".
    if (spins == 1) StoredSettings::SetString(WheelStateKey, "spin");
    StoredSettings::SetInt(SpinsKey, spins);
    // Spins 1 and 10 are reported, for example, while 2 to 9 are only counted.
    if (std::ranges::find(SpinsReported, spins) != SpinsReported.end()) CheckForWheelMetricsEvent(spins);
}

void BankWheelBehavior::CheckForWheelMetricsEvent(int spins) const { Report({{"ConversionWheel", State(WheelStateKey)}, {"Spin", std::to_string(spins)}}); }

void BankWheelBehavior::CheckForBankMetricsEvent(int gems, int boxNumber) const {
    Report({{"Conversion", State(BankStateKey)}, {"Bank_n", std::to_string(boxNumber)}, {"Gems", std::to_string(gems)}});
}

std::string BankWheelBehavior::GetAdditiveMetrics() const { return GetLevelMetrics({7, 8, 9, 19, 20, 21}); }

void BankWheelBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const {
    parameters.emplace_back("Conversion", State(BankStateKey));
    parameters.emplace_back("ConversionWheel", State(WheelStateKey));
}
