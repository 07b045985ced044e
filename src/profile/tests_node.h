#pragma once

#include <string>
#include <vector>

#include "profile/profile_node.h"

struct TestSaveToken {
    std::string Name;     // the test's
    std::string Variant;  // the group that was drawn
    bool IsNew = false;
    bool IsTestForeverApplied = false;
    bool IsTesting = false;      // the player takes part
    float VariantsVersion = 0;  // when the group was drawn

    DESCRIBE(TestSaveToken, (), (Name, Variant, IsNew, IsTestForeverApplied, IsTesting, VariantsVersion))
};

struct TestsDataContainer {
    std::vector<TestSaveToken> testsData;

    DESCRIBE(TestsDataContainer, (), (testsData))
};

// The groups of the split tests, so that a player keeps them on a new phone.
class TestsNode : public ProfileNode<TestsDataContainer, TestsNode> {
public:
    static TestsDataContainer GetDefaultData() { return {}; }
    static void Join(TestsDataContainer& ours, const TestsDataContainer& theirs);

    static TestSaveToken* GetTestDataByName(const std::string& name);  // or none
    static void UpdateTestData(const TestSaveToken& test);

    // Writes the file that the test itself reads its state from.
    static void CreateTestFile(const TestSaveToken& test);
};
