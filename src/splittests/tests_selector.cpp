/*
 * Builds a window with a tab for each name in Tests and switches for how the tests are used. Wake
 * fills the tabs from BehaviorsManager and sets the switches to the current values. The three
 * switches it listens to are written as soon as they are flipped, while the choices in the tabs
 * wait for Apply. Apply hands them to the tests, clears the progress if that is ticked, and quits
 * the game.
 */
#include "splittests/tests_selector.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/text.h"
#include "framework/config/global_config.h"
#include "framework/services/game_prefs.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "splittests/behaviors_manager.h"

REGISTER(TestTab);
REGISTER(TestsSelector);

namespace {
// The first one is over: its row stays blank.
constexpr const char* Tests[] = {"LevelTestDecember21", "NewBalance", "PreLevelBooster", "Narrative", "PetGum", "BankWheel", "MaxAdUnits_2",
                                 "MaxAdUnitsSegmentation", "Weekend", "InstantCleaning", "HotelLux", "MiniGame", "PermanentHotelver2"};
}

void TestTab::Init(IGameBehavior& shown) {
    test = &shown;
    _labelTestName->SetText(test->Name);
    // The options have to be there before a value is chosen among them, and ApplyChanges later
    // looks the group's name up in this same list.
    _currencyTest->SetOptions(test->GroupNames());
    _currencyTest->SetValue(test->CurrentVariant);
    _currencyTestActive->SetOn(test->isTesting);
    _testIsNew->SetOn(test->IsNew);
}

void TestTab::ApplyChanges(bool clearForeverTests) const {
    // The dropdown's value is an index into its options, and WriteState gets the name found there.
    // A tab that was never given a test writes nothing.
    if (test) test->WriteState(_currencyTest->Options()[static_cast<std::size_t>(_currencyTest->Value())], _currencyTestActive->IsOn(), _testIsNew->IsOn(), clearForeverTests);
}

// Switches show how things stand before they are listened to: a look at the window changes nothing.
void TestsSelector::Wake() {
    for (const char* name : Tests) {
        TestTab& tab = Instantiate(*_testPrefab, _testPrefab->Object().Parent());
        tab.Object().SetActive(true);
        // A name that BehaviorsManager doesn't know still gets its tab, but without Init, so its
        // test stays null and ApplyChanges passes over it.
        if (IGameBehavior* test = BehaviorsManager::GetBehavior(name)) tab.Init(*test);
        _spawnedTests.push_back(&tab);
    }
    overrideTestUsage->SetOn(GlobalConfigManager::Main().OverrideTestUsage);
    simulateTestsRandom->SetOn(GlobalConfigManager::Main().SimulateTestsRandom);
    useDevConfigs->SetOn(GamePrefs::UseDevConfigTests());
    overrideTestUsage->onValueChanged.Add(Bind<&TestsSelector::OnOverrideTest>(this));
    simulateTestsRandom->onValueChanged.Add(Bind<&TestsSelector::OnApplyTestsRandom>(this));
    useDevConfigs->onValueChanged.Add(Bind<&TestsSelector::OnUseDevConfigs>(this));
    applyButton->Add(Bind<&TestsSelector::Apply>(this));
}

void TestsSelector::OnOverrideTest(bool isOverrided) {
    // The config in memory and the stored setting are changed together, so the running game and
    // the saved value agree.
    GlobalConfigManager::Main().OverrideTestUsage = isOverrided;
    StoredSettings::SetInt("TestsOverride", isOverrided);
}

void TestsSelector::OnApplyTestsRandom(bool isRandom) {
    GlobalConfigManager::Main().SimulateTestsRandom = isRandom;
    StoredSettings::SetInt("TestsSimulateRandom", isRandom);
}

void TestsSelector::OnUseDevConfigs(bool isUsing) { GamePrefs::SetUseDevConfigTests(isUsing); }

// The next start reads what is written here.
void TestsSelector::Apply() {
    for (const Ref<TestTab>& tab : _spawnedTests) tab->ApplyChanges(clearForeverTests->IsOn());
    if (clearProgressOnApply->IsOn()) ClearProgress();
    Application::Quit();
}

void TestsSelector::ClearProgress() {
    StoredSettings::DeleteAll();
    // DeleteAll has just wiped the stored settings. The switches for dev configs and for the
    // override are therefore written again from what the window shows, so that clearing the
    // progress doesn't turn them off.
    OnUseDevConfigs(useDevConfigs->IsOn());
    StoredSettings::SetInt("TestsOverride", overrideTestUsage->IsOn());
    ProfileManager::Data().IsNew = true;
    ProgressNode::Reset();
    ProgressNode::ClearTutorEvents();
    UpgradesNode::Reset();
}
