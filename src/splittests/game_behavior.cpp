/*
 * Carries a split test from its stored state and configuration section to a group, a participation
 * flag and analytics events. Deserialize has to come before ProcessConfig, because the choice of
 * group depends on whether the player took part before and with which version. ProcessConfig then
 * parses the section, chooses, saves the result to the profile and the state file, and lets the
 * concrete test switch its changes on through CheckForEnable. Reporting uses the state that this
 * leaves behind, and combines each test's own milestones with the common ones.
 */
#include "splittests/game_behavior.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "framework/config/global_config.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config.h"
#include "framework/levels/level_config_loader.h"
#include "profile/balance_node.h"
#include "profile/progress_node.h"
#include "profile/tests_node.h"
#include "services/analytics_manager.h"

BehaviorConfig BehaviorConfig::Parse(const Json& section, GroupByName groupByName) {
    BehaviorConfig config;
    const auto find = [&](int group) { return std::ranges::find(config.variants, group, &VariantData::Variant); };
    for (const auto& [name, group] : section.at("Variants").get_ref<const Json::object_t&>()) {
        const int variant = groupByName(name);
        // Groups are looked up by number later, so a second entry with the same number could never
        // be found.
        if (find(variant) != config.variants.end()) throw DataError("Variants: " + name + " stands for a group that was there before");
        config.variants.push_back({variant, group.value("Weight", 0), nullptr});
    }
    // Parameters are attached to groups that exist already, so Variants has to be read first. A
    // group without an entry, or with one that isn't an object, keeps a null Params.
    if (section.contains("Params")) {
        for (const auto& [name, parameters] : section["Params"].get_ref<const Json::object_t&>()) {
            if (!parameters.is_object()) continue;
            const auto group = find(groupByName(name));
            if (group == config.variants.end()) throw DataError("Params: there is no group " + name);
            group->Params = std::make_shared<const Json>(parameters);
        }
    }
    config.TestingNow = section.value("TestingNow", false);
    config.AnalyticsEnabled = section.value("AnalyticsEnabled", false);
    // While groups are chosen by hand, nobody asks whether the test runs.
    const bool isResultWanted = !config.TestingNow || (GlobalConfigManager::Main().OverrideTestUsage && section.contains("TestResult"));
    // For a running test the result is normally not read and stays 0, so group 0 is what
    // ChooseGroup then gives to players whom an Install test leaves out.
    if (isResultWanted) config.TestResult = groupByName(section.at("TestResult").get_ref<const std::string&>());
    config.Source = Helper::ParseEnum<SourceType>(section.at("Source").get_ref<const std::string&>(), true);
    config.CurrentVariantsVersion = section.value("VariantsVersion", 0.0f);
    return config;
}

// If no group has a weight, it is the last one.
int BehaviorConfig::GetRandomVariant() const {
    // The groups lie end to end on a line from 0 to the total, and the loop walks it from the far
    // end. With weights 50, 30 and 20 the bands start at 0, 50 and 80: a drawn 60 is below 80 but
    // not below 50, so the second group is returned. Without any groups the answer is 0.
    int total = 0;
    for (const VariantData& group : variants) total += group.Weight;
    const int drawn = Random::Range(0, total);
    int start = total;
    for (auto group = variants.rbegin(); group != variants.rend(); ++group) {
        start -= group->Weight;
        if (start <= drawn) return group->Variant;
    }
    return 0;
}

std::shared_ptr<const Json> BehaviorConfig::GetVariantParams(int variant) const {
    const auto found = std::ranges::find(variants, variant, &VariantData::Variant);
    return found == variants.end() ? nullptr : found->Params;
}

std::string IGameBehavior::StateFile() const { return Application::PersistentDataPath() + "/" + Name + ".json"; }

// The profile knows the group, too: it comes back if the file is lost or spoilt.
void IGameBehavior::Deserialize() {
    // The file comes first. If it is missing or throws while being read, it is made again from the
    // profile's record and read once more; an error in that second reading goes to the caller.
    // With neither file nor record the fields keep their values.
    if (const std::optional<std::string> text = Helper::ReadFile(StateFile())) {
        try {
            return ReadState(*text);
        } catch (const std::exception& error) {
            LogWarning("The state of the test " + Name + " can't be read: " + error.what());
        }
    }
    const TestSaveToken* record = TestsNode::GetTestDataByName(Name);
    if (!record) return;
    TestsNode::CreateTestFile(*record);
    if (const std::optional<std::string> text = Helper::ReadFile(StateFile())) ReadState(*text);
}

void IGameBehavior::ReadState(const std::string& text) {
    const Json state = ParseJson(text, StateFile());
    // Missing keys count as false, version 0 and group 0, which matters for files from WriteState,
    // since those lack two of the keys.
    const auto flag = [&](const char* name) { return state.value(name, false); };
    const float version = state.value("variantsVersion", 0.0f);
    const std::string variant = state.value("variant", GroupName(0));
    const bool wasTesting = flag("isTesting"), wasNew = flag("isNew"), hadAnalytics = flag("analyticsEnabled"), staysForever = flag("testForeverApplied");
    isTesting = wasTesting;
    CurrentVariantsVersion = version;
    CurrentVariant = GetGroupByName()(variant);
    IsNew = wasNew;
    AnalyticsEnabled = hadAnalytics;
    IsTestForeverApplied = staysForever;
}

void IGameBehavior::Serialize() const {
    const Json state = {{"isTesting", isTesting}, {"analyticsEnabled", AnalyticsEnabled}, {"variant", Variant()}, {"isNew", IsNew},
                        {"testForeverApplied", IsTestForeverApplied}, {"variantsVersion", CurrentVariantsVersion}};
    // The profile gets its copy before the file is written, so a failed write costs only a log
    // entry and Deserialize can still fall back on the record.
    TestsNode::UpdateTestData({Name, Variant(), IsNew, IsTestForeverApplied, isTesting, CurrentVariantsVersion});
    if (!Helper::WriteFile(StateFile(), state.dump())) LogError("The state of the test " + Name + " can't be written");
}

void IGameBehavior::WriteState(const std::string& group, bool takesPart, bool isNew, bool forgetsForever) const {
    if (Helper::ReadFile(StateFile()).value_or("").empty()) return;
    // No version is written, so it is read back as 0. Without the debug switch, a participant is
    // then drawn anew as soon as the configuration's version is above 0.
    const Json state = {{"isTesting", takesPart}, {"variant", group}, {"isNew", isNew}, {"testForeverApplied", !forgetsForever && IsTestForeverApplied}};
    Files::Write(StateFile(), state.dump());
}

// With the debug switch OverrideTestUsage, groups and participation are what the state file says.
void IGameBehavior::ProcessConfig(const Json& section) {
    const GlobalConfig& global = GlobalConfigManager::Main();
    const bool isChosenByHand = global.OverrideTestUsage;
    // With groups chosen by hand the section is skipped and Config stays as it was, unless groups
    // are simulated or the player is in for good.
    if (!isChosenByHand || global.SimulateTestsRandom || IsTestForeverApplied) Config = BehaviorConfig::Parse(section, GetGroupByName());

    // A player who is in for good keeps the stored group, even when the test has stopped or its
    // version has risen.
    if (IsTestForeverApplied) {
        isTesting = true;
    } else if (!isChosenByHand) {
        // The group has to be chosen while isTesting still tells about the earlier start. In the
        // other order a newcomer with version 0, in a test with version 0, would pass for an old
        // participant and get no draw.
        ChooseGroup();
        ChooseParticipation();
    } else if (global.SimulateTestsRandom) {
        // Only the group is simulated here; whether the player takes part remains as the state
        // file says.
        if (Config.Source == SourceType::Install && !IsNew) CurrentVariant = Config.TestResult;
        else if (!isTesting) CurrentVariant = Config.GetRandomVariant();
    }
    // Parameters belong to the group, so they are fetched once it is final. CheckForEnable comes
    // last because the tests' overrides read the group and participation set above.
    Params = Config.GetVariantParams(CurrentVariant);
    AnalyticsEnabled = Config.AnalyticsEnabled;
    IsTestForeverApplied = IsTestForeverApplied || (IsStayForever && isTesting);
    Serialize();
    CheckForEnable();
}

void IGameBehavior::ChooseGroup() {
    if (!Config.TestingNow || (Config.Source == SourceType::Install && !IsNew)) {
        // This covers a test that is over as well as players who knew the game before an Install
        // test.
        CurrentVariant = Config.TestResult;
    } else if (!isTesting || CurrentVariantsVersion < Config.CurrentVariantsVersion) {
        // A participant with version 1 is drawn again when the configuration says 2, and keeps the
        // group while it says 1. Someone who hasn't come in gets a new draw each time.
        CurrentVariant = Config.GetRandomVariant();
        CurrentVariantsVersion = Config.CurrentVariantsVersion;
    }
}

// Conditions hold for those who come in, not for those who are in.
void IGameBehavior::ChooseParticipation() {
    const bool comesIn = Config.TestingNow && !isTesting;
    // Clean progress takes precedence over the test's own condition, which isn't looked at when
    // both are set. The last branch keeps participants in, admits newcomers without conditions,
    // and puts everyone out once the test stops.
    if (comesIn && ForCleanProgressOnly) isTesting = ProgressNode::TotalLevelsPassed() == 0;
    else if (comesIn && SpecialConditionResult) isTesting = *SpecialConditionResult;
    else isTesting = Config.TestingNow;
}

namespace {

// What every test measures in the first hotel.
std::string GetBaseMetrics() {
    if (ProgressNode::CurrentSelectedLocation() != HotelName::WestRoad) return {};
    switch (ProgressNode::GameProgressStats().LocationTotalLevel) {
        case 0: return "lvl_1";
        case 39: return "hotel_1";
        default: return {};
    }
}

}  // namespace

std::string IGameBehavior::GetLevelMetrics(std::initializer_list<int> milestones) {
    if (ProgressNode::CurrentSelectedLocation() != HotelName::WestRoad) return {};
    // The counter is one behind the level's number: at 6 the level is 7, which gives lvl_7 if 7 is
    // a milestone.
    const int level = ProgressNode::GameProgressStats().LocationTotalLevel + 1;
    return std::ranges::find(milestones, level) == milestones.end() ? "" : "lvl_" + std::to_string(level);
}

std::string IGameBehavior::GetHotelMetrics() {
    const bool isLastLevel = ProgressNode::GameProgressStats().LocationTotalLevel == 59;
    switch (ProgressNode::CurrentSelectedLocation()) {
        case HotelName::WestRoad: return GetLevelMetrics({10, 20});  // the others are those of every test
        case HotelName::Island: return isLastLevel ? "hotel_2" : "";
        case HotelName::ForestLake: return isLastLevel ? "hotel_3" : "";
        default: return {};
    }
}

void IGameBehavior::PlayOwnCatalogue(const std::string& folder, bool own) {
    // Nothing is loaded if the usual catalogue is wanted and already in place. Otherwise
    // ConfigReady is false until OnCatalogueReady is called, and it is cleared before loading
    // starts so that an early callback isn't overwritten.
    const bool stays = !own && !hasOwnCatalogue;
    ConfigReady = stays;
    hasOwnCatalogue = own;
    if (stays) return;
    const std::string path = own ? folder + "/" + Variant() : LevelConfigLoader::DEFAULT_LEVEL_CONFIG_PATH;
    LevelConfigLoader::Instance().LoadLevelConfig(path, Bind<&IGameBehavior::OnCatalogueReady>(this));
}

LevelSettings* IGameBehavior::FindLevel(LevelConfig& catalogue, int number) {
    // Chapters are counted through one after another. If the first has 10 levels, number 17
    // becomes 7 and is the seventh level of the second chapter. The number must be at least 1, as
    // the index is one less.
    for (ChapterSettings& chapter : catalogue.Locations.at(0).Difficulties.at(0).Chapters) {
        const int levels = static_cast<int>(chapter.Levels.size());
        if (number <= levels) return &chapter.Levels.at(static_cast<std::size_t>(number) - 1);
        number -= levels;
    }
    return nullptr;
}

void IGameBehavior::SendAnalyticsEvent(bool isFirstStart) {
    if (!AnalyticsEnabled) return;
    std::string metrics = isFirstStart ? "first_start_with_test" : GetAdditiveMetrics();
    // The test's own milestone wins, and the common one is used only if there is none. If both are
    // empty, nothing is sent.
    if (metrics.empty()) metrics = GetBaseMetrics();
    if (metrics.empty()) return;
    AnalyticsParameters parameters;
    FillWithAdditiveAnalyticsParams(parameters);
    parameters.emplace_back("Conversion_Metrics", metrics);
    Report(parameters);
}

void IGameBehavior::Report(const AnalyticsParameters& what) const {
    // Tests also call this directly, without passing through SendAnalyticsEvent, so the switch is
    // checked here again.
    if (!AnalyticsEnabled) return;
    AnalyticsParameters parameters{
        {"TestName", Name}, {"Group", Variant()}, {"UserSource", Source()}, {"Payer", BalanceNode::Data().IsMadeFirstPurchase ? "1" : "0"}};
    parameters.insert(parameters.end(), what.begin(), what.end());
    AnalyticsManager::SendCustomSplitTestEvent("SplitTest", parameters);
}

void IGameBehavior::SendStartingMetric() {
    // The key contains the test's name, so each test has its own first time.
    if (AnalyticsEnabled && AnalyticsManager::IsFirstTime(Name + "_StartMetricsSend")) SendAnalyticsEvent(true);
}
