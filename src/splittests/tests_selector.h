#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Dropdown;
class IGameBehavior;
class Text;
class Toggle;

// A test in that window.
class TestTab : public Component {
public:
    void Init(IGameBehavior& test);
    void ApplyChanges(bool clearForeverTests) const;

private:
    IGameBehavior* test = nullptr;  // lives as long as the game runs
    Ref<Text> _labelTestName;
    Ref<Dropdown> _currencyTest;
    Ref<Toggle> _currencyTestActive, _testIsNew;

    DESCRIBE(TestTab, (Component), (_labelTestName, _currencyTest, _currencyTestActive, _testIsNew))
};

// For testers: puts this device into chosen groups of the split tests. They hold from the next start on.
class TestsSelector : public BaseWindow {
protected:
    void Wake() override;

private:
    void OnOverrideTest(bool isOverrided);
    void OnApplyTestsRandom(bool isRandom);
    void OnUseDevConfigs(bool isUsing);
    void Apply();
    void ClearProgress();

    Ref<TestTab> _testPrefab;
    std::vector<Ref<TestTab>> _spawnedTests;
    Ref<Toggle> overrideTestUsage, useDevConfigs, simulateTestsRandom, clearForeverTests, clearProgressOnApply;
    Ref<Button> applyButton;

    DESCRIBE(TestsSelector, (BaseWindow), (_testPrefab, overrideTestUsage, useDevConfigs, simulateTestsRandom, clearForeverTests, clearProgressOnApply, applyButton))
};
