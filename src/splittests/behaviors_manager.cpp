/*
 * Creates the split tests, finds their configuration and applies it section by section. Init or
 * Reinitialize starts a numbered application, whose text comes from the download, the cached copy
 * or the built-in file, in that order; with the override on, the download is left out. ApplyConfig
 * then runs as a routine, because a test may need time to get ready, and ends by saving, calling
 * back and firing an event. The shared counter lets a later application or a reset silence the
 * callbacks and waits of an earlier one.
 */
#include "splittests/behaviors_manager.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/ui/localization.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/core/log.h"
#include "profile/firebase_storage_manager.h"
#include "profile/profile_manager.h"
#include "profile/tests_node.h"
#include "splittests/behaviors.h"
#include "splittests/tests_manager.h"

bool BehaviorsManager::behaviorsInitialized = false;

namespace {

constexpr int DownloadTimeLimit = 5000;        // milliseconds
constexpr double PreparationTimeLimit = 15;  // seconds that a test may take to load tables of its own

// Owns the tests. Pointers handed out by the manager end with a reset, which clears this list.
std::vector<std::unique_ptr<IGameBehavior>> behaviors;
// Kept without an extension: the download and the cached copy add ".json", the built-in file is
// loaded without it.
std::string configFilePath;
Action<> initCompleteCallback;
// Raised by each LoadConfig and each reset. If application 1 is still downloading when 2 starts,
// its late answer carries 1, differs from the counter and is dropped.
int applications = 0;  // only the newest one counts

// Registered while the program's statics are set up. Raising the counter here stops routines that
// would otherwise go on with tests already cleared.
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    behaviors.clear();
    initCompleteCallback = nullptr;
    applications++;
    BehaviorsManager::behaviorsInitialized = false;
});

struct Rules {
    bool staysForever = false, cleanProgressOnly = false;
};

template <class Test>
Test& Add(const char* name, Rules rules) {
    auto test = std::make_unique<Test>();
    // The name is also the key of the test's section in the configuration and of its stored
    // record, so changing it cuts the test off from both.
    test->Name = name;
    test->IsNew = ProfileManager::Data().IsNew;
    test->IsStayForever = rules.staysForever;
    test->ForCleanProgressOnly = rules.cleanProgressOnly;
    // Refers to the test itself, not to its place in the list, so it stays valid while the list
    // grows.
    Test& added = *test;
    behaviors.push_back(std::move(test));
    return added;
}

void AddAll() {
    constexpr Rules forever{.staysForever = true}, clean{.cleanProgressOnly = true}, foreverFromClean{true, true};
    Add<LevelTestBehavior>("LevelTest", clean);
    Add<NewBalanceBehavior>("NewBalance", clean);
    Add<AdditionalGuestBehavior>("GuestCurrency", clean);
    Add<MechanicsUnlockBehavior>("MechUnlock_2", foreverFromClean);
    Add<SkinOfferBehavior>("OfferSkinPrice", foreverFromClean);
    Add<PreLevelBoosterBehavior>("PreLevelBooster", clean);
    Add<PetGumBehavior>("PetGum", foreverFromClean);
    Add<ClockBehavior>("Clock_v2", foreverFromClean);
    auto& storyline = Add<StorylineBehavior>("Narrative", foreverFromClean);
    auto& bankWheel = Add<BankWheelBehavior>("BankWheel", forever);
    Add<MaxAdUnitsBehavior>("MaxAdUnits_2", {});
    Add<MaxAdUnitsSegmentationBehavior>("MaxAdUnitsSegmentation", {});
    Add<GameEventsBehavior>("Weekend", forever);
    Add<InstantCleaningBehavior>("InstantCleaning", forever);
    Add<AlternativeHotelBehavior>("HotelLux", foreverFromClean);
    Add<LiftMiniGameBehavior>("MiniGame", foreverFromClean);
    Add<PermanentHotelBehavior>("PermanentHotelver2", foreverFromClean);

    // The stories aren't told in every language. The wheel is only new to those who don't have it yet.
    const std::string& language = Localization::Current().code;
    // Can only take newness away: a player who isn't new stays so in any language.
    storyline.IsNew = storyline.IsNew && (language == "en" || language == "ru" || language == "ja");
    bankWheel.SpecialConditionResult = !GlobalConfigManager::Main().FortuneWheelUnlockLevel.IsOpenByProgress(false);
}

std::optional<Json> ParseConfig(const std::string& text) {
    try {
        Json config = ParseJson(text, configFilePath);
        // Throwing here sends a well-formed text of the wrong kind, such as a bare list, down the
        // same path as a broken one: logged, and no configuration returned.
        if (!config.is_object()) throw DataError("it isn't an object");
        return config;
    } catch (const DataError& error) {
        LogError("Cant deserialize tests config json - " + text);
        Log::Error("BehaviorsManager", error.what());
        return std::nullopt;
    }
}

// Whatever fails is logged, and the start goes on.
template <class Step>
bool Try(const std::string& failure, Step step) {
    // Catches only what derives from std::exception; anything else passes through.
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        LogError(failure);
        Log::Error("BehaviorsManager", error.what());
        return false;
    }
}

// A test that can't be applied stays as it is.
bool Apply(IGameBehavior& test, const Json& section) {
    // Both steps share one Try, so a failure in Deserialize skips ProcessConfig, and ApplyConfig
    // doesn't wait for that test.
    const auto apply = [&] {
        test.Deserialize();
        test.ProcessConfig(section);
    };
    if (!Try(test.Name + " have some problems", apply)) return false;
    LogInfo("ABTest " + test.Name + " | Is testing " + (test.isTesting ? "True" : "False") + " | Current variant: " + test.Variant());
    return true;
}

// Takes the configuration by value: the routine's frame then owns it across the waits, while the
// loop still refers into it.
Routine ApplyConfig(Json config, int application) {
    for (const auto& [name, section] : config.items()) {
        IGameBehavior* test = BehaviorsManager::GetBehavior(name);
        // Moves on at once when the name is unknown, the test failed or it is ready already.
        if (!test || !Apply(*test, section) || test->ConfigReady) continue;
        LogInfo("Waiting config preparations...");
        const double limit = Clock::Real() + PreparationTimeLimit;
        // Tests are waited for one after another, so two that never get ready hold the start up
        // for about 30 seconds.
        co_await Until([=] { return application != applications || test->ConfigReady || Clock::Real() > limit; });
        // A newer application has taken over, so this one leaves without saving or calling
        // anybody.
        if (application != applications) co_return;
        // Running out of time is only logged; the sections that follow are still applied.
        if (test->ConfigReady) LogInfo("Config Ready");
        else LogError(test->Name + " doesn't get ready");
    }
    TestsNode::Save();
    // The callback is emptied before it is called, so it runs once even if it throws or starts
    // another application.
    Try("Who waited for the tests has some problems", [] { std::exchange(initCompleteCallback, nullptr)(); });
    Try("Who heard of the tests has some problems", [] { EventsController::Fire(BehaviorsInitializedEvent{}); });
    // Comes last, after the callback and the event, whether or not either of them failed.
    BehaviorsManager::behaviorsInitialized = true;
}

void StartApplying(Json config, int application) { Routines::Start(TestsManager::Instance(), ApplyConfig(std::move(config), application)); }

std::string CachedCopy() { return Helper::GetDataFilePath(configFilePath + ".json"); }

void ApplyInternalConfig(int application) {
    if (application != applications) return;
    LogInfo(" *** Apply internal test config ***");
    std::optional<Json> config;
    // The copy of the last sound download goes first, and the built-in file is read only if that
    // copy is absent or unreadable.
    if (const std::optional<std::string> text = Helper::ReadFile(CachedCopy())) config = ParseConfig(*text);
    if (!config)  // not kept: a newer version of the game may bring another one
        if (const std::optional<std::string> text = Helper::LoadBuiltFile(configFilePath)) config = ParseConfig(*text);
    // With no configuration at all an empty object is applied, so the callback and the event still
    // come.
    StartApplying(config.value_or(Json::object()), application);
}

// Only a sound file takes the place of the copy that later starts may need.
void ApplyRemoteConfig(int application, const std::string& text) {
    // Checked before anything is written, so a late answer can't replace the cached copy.
    if (application != applications) return;
    LogInfo(" *** Apply remote test config ***");
    std::optional<Json> config = ParseConfig(text);
    if (!config) return ApplyInternalConfig(application);
    Helper::WriteFile(CachedCopy(), text);
    StartApplying(std::move(*config), application);
}

// Whoever waits for an earlier application is called when this one is done.
void LoadConfig() {
    // Taken before the download starts and bound into both callbacks, which compare it with the
    // counter when they run.
    const int application = ++applications;
    if (GlobalConfigManager::Main().OverrideTestUsage) return ApplyInternalConfig(application);
    // The first callback receives the text, the second falls back to the files.
    FirebaseStorageManager::Instance().DownloadCloudFile(configFilePath + ".json", Bind<&ApplyRemoteConfig>(application),
                                                         Bind<&ApplyInternalConfig>(application), DownloadTimeLimit);
}

}  // namespace

const std::vector<std::unique_ptr<IGameBehavior>>& BehaviorsManager::All() {
    // Creates the tests on first use and again after a reset. AddAll reads the profile, the
    // language and the global settings, so these must be loaded before the first call.
    if (behaviors.empty()) AddAll();
    return behaviors;
}

void BehaviorsManager::Init(Action<> completeCallback) {
    GlobalConfig& global = GlobalConfigManager::Main();
    global.OverrideTestUsage = StoredSettings::GetInt("TestsOverride") == 1;
    global.SimulateTestsRandom = StoredSettings::GetInt("TestsSimulateRandom") == 1;
    // Must be set before LoadConfig, which builds the download's name from it.
    configFilePath = GlobalConfigManager::GetPlatformConfigFilePath("behaviors");
    LogInfo("<color=green> ******* USING TESTS config = " + configFilePath + " ******</color> ");
    if (global.OverrideTestUsage) LogInfo(" *** Tests overrided ***");
    initCompleteCallback = std::move(completeCallback);
    LoadConfig();
}

void BehaviorsManager::Reinitialize() {
    // Lowered until the new application is done. The tests themselves are kept and get the
    // configuration applied again.
    behaviorsInitialized = false;
    LoadConfig();
}

// Returns null for an unknown name, as when the configuration has a section for a test that isn't
// in the list.
IGameBehavior* BehaviorsManager::GetBehavior(const std::string& name) {
    for (const auto& test : All())
        if (test->Name == name) return test.get();
    return nullptr;
}

std::string BehaviorsManager::GetVariant(const std::string& name) {
    const IGameBehavior* test = GetBehavior(name);
    return test ? test->Variant() : std::string();
}

// Active means isTesting alone; RunningTests asks for Enabled as well.
std::vector<IGameBehavior*> BehaviorsManager::GetActiveTests() {
    std::vector<IGameBehavior*> active;
    for (const auto& test : All())
        if (test->isTesting) active.push_back(test.get());
    return active;
}

std::vector<IGameBehavior*> BehaviorsManager::RunningTests() {
    std::vector<IGameBehavior*> running = GetActiveTests();
    std::erase_if(running, [](const IGameBehavior* test) { return !test->Enabled; });
    return running;
}

// Writes a file for each test that has a stored record and passes over the others.
void BehaviorsManager::ApplyStoredDataToFiles() {
    for (const auto& test : All())
        if (const TestSaveToken* record = TestsNode::GetTestDataByName(test->Name)) TestsNode::CreateTestFile(*record);
}
