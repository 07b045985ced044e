#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/json.h"
#include "engine/core/ref.h"
#include "framework/util/helper.h"
#include "services/analytics_provider.h"

class TreeVariables;
enum class HotelName;
struct LevelConfig;
struct LevelSettings;

// Whom a test is for. Only Install leaves out those who knew the game before.
enum class SourceType { Install, Update, InstallAndUpdate };
DESCRIBE_ENUM(SourceType, Install, Update, InstallAndUpdate);

// A test's section of the configuration. A group is a number here; its name belongs to the test.
struct BehaviorConfig {
    struct VariantData {
        int Variant = 0;
        int Weight = 0;
        std::shared_ptr<const Json> Params;  // none for a group without parameters
    };
    using GroupByName = int (*)(std::string_view name);

    bool TestingNow = false;
    bool AnalyticsEnabled = false;
    int TestResult = 0;                // the group of everybody while the test doesn't run
    SourceType Source = SourceType::Install;
    float CurrentVariantsVersion = 0;  // a higher one draws the groups anew
    std::vector<VariantData> variants;

    // Throws unless the section is whole and sound.
    static BehaviorConfig Parse(const Json& section, GroupByName groupByName);

    int GetRandomVariant() const;  // by weight
    std::shared_ptr<const Json> GetVariantParams(int variant) const;
};

// A split test: some players get a variant of the game, and it is measured which one they like better. The device draws
// the player's group, and remembers it in a file and in the profile.
class IGameBehavior : public Tracked {
public:
    std::string Name;         // in the configuration
    bool isTesting = false;   // the player takes part
    bool Enabled = false;     // what the test tries out is on
    bool ConfigReady = true;  // false while it loads tables of its own
    int CurrentVariant = 0;   // the player's group by its number

    bool IsNew = false;                          // the player didn't know the game before this test
    bool IsStayForever = false;                  // who took part once keeps the group for good
    bool ForCleanProgressOnly = false;           // who has won a level can't come in any more
    std::optional<bool> SpecialConditionResult;  // the test's own condition for coming in, if it has one

    std::string Variant() const { return GroupName(CurrentVariant); }
    const char* Source() const { return IsNew ? "install" : "update"; }

    // The moments at which a test may change the game. Unless noted otherwise only running tests are told.
    virtual void OnHotelOpened(HotelName) {}  // all tests: who doesn't take part gets the usual numbers
    virtual void OnLevelLoaded() {}
    virtual void OnLevelSetUp(TreeVariables& /*director*/) {}  // guests and requests have been dealt, or play begins
    virtual bool LengthensLine(const LevelSettings&) const { return false; }  // more guests can wait at the reception
    // Whether it decides what follows; then no other test is told.
    virtual bool OnLevelLost(TreeVariables& /*director*/) { return false; }
    virtual void OnEventLevelStarted(int /*level*/) {}
    virtual void OnEventLevelWon(int /*level*/) {}

    virtual std::vector<std::string> GroupNames() const = 0;  // by their numbers
    // For testers: what the next start finds. Nothing if no start has applied the test yet.
    void WriteState(const std::string& group, bool takesPart, bool isNew, bool forgetsForever) const;

    void Deserialize();                       // what earlier runs have left
    void ProcessConfig(const Json& section);  // both throw what is wrong with the data

    bool IsReported() const { return AnalyticsEnabled; }
    void SendAnalyticsEvent(bool isFirstStart);  // if the level just won, or the first start, is a milestone
    void SendStartingMetric();                   // once per installation

protected:
    // Switches on what the group has. Called each time the configuration has been applied.
    virtual void CheckForEnable() {}
    virtual std::string GetAdditiveMetrics() const { return {}; }  // the test's own milestones; empty: none
    // The level just won, if it is one of these in the first hotel. They count from 1.
    static std::string GetLevelMetrics(std::initializer_list<int> milestones);
    // Of a test that goes on through three hotels: the way through the first one, and the ends of the others.
    static std::string GetHotelMetrics();
    // Puts the group's own level catalogue in the place of the usual one, or gives that back.
    void PlayOwnCatalogue(const std::string& folder, bool own);
    // By its number in the first hotel, from 1; none if the catalogue is shorter.
    static LevelSettings* FindLevel(LevelConfig& catalogue, int number);
    virtual void FillWithAdditiveAnalyticsParams(AnalyticsParameters&) const {}
    void Report(const AnalyticsParameters& what) const;  // with who the player is

    virtual std::string GroupName(int group) const = 0;
    virtual BehaviorConfig::GroupByName GetGroupByName() const = 0;

    std::shared_ptr<const Json> Params;  // of the player's group
    BehaviorConfig Config;

private:
    void OnCatalogueReady() { ConfigReady = true; }
    std::string StateFile() const;
    void ReadState(const std::string& text);
    void Serialize() const;
    void ChooseGroup();
    void ChooseParticipation();

    bool hasOwnCatalogue = false;
    bool IsTestForeverApplied = false;
    bool AnalyticsEnabled = false;
    float CurrentVariantsVersion = 0;  // the configuration's when the group was drawn
};

// A test with its groups.
template <class Group>
class GameBehavior : public IGameBehavior {
public:
    using GroupType = Group;

    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
    std::vector<std::string> GroupNames() const override {
        std::vector<std::string> names;
        for (const GroupType group : EnumValues<GroupType>()) names.push_back(EnumName(group));
        return names;
    }

protected:
    std::string GroupName(int group) const override { return EnumName(GroupType(group)); }
    BehaviorConfig::GroupByName GetGroupByName() const override {
        return [](std::string_view name) { return static_cast<int>(Helper::ParseEnum<GroupType>(name, true)); };
    }
};
