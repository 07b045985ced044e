#pragma once

#include <string>
#include <vector>

#include "profile/profile_node.h"

struct TestSaveToken {
    std::string Name;     // the test's
    std::string Variant;  // the group that was drawn
    bool IsNew = false;
    bool IsTestForeverApplied = false;

    DESCRIBE(TestSaveToken, (), (Name, Variant, IsNew, IsTestForeverApplied))
};

struct TestsDataContainer {
    std::vector<TestSaveToken> testsData;

    DESCRIBE(TestsDataContainer, (), (testsData))
};

// The groups of the split tests, so that a player keeps them on a new phone.
class TestsNode : public ProfileNode<TestsDataContainer, TestsNode> {
public:
    static TestsDataContainer GetDefaultData() { return {}; }

    static TestSaveToken* GetTestDataByName(const std::string& name);  // or none
    static void UpdateTestData(const std::string& name, const std::string& variant, bool isNew, bool isForever);
    static TestSaveToken CreateNewTestData(const std::string& name, const std::string& variant, bool isForever);  // always one that isn't new

    // Writes the file that the test itself reads its state from.
    static void CreateTestFile(const TestSaveToken& test);
};
