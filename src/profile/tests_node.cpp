/*
 * Keeps saved rows for split tests, found by Name, and can write the state of one into a JSON file
 * named after the test. Join settles rows that two saves share by a rank, while UpdateTestData
 * replaces a whole row or adds it.
 */
#include "profile/tests_node.h"

#include <nlohmann/json.hpp>
#include <tuple>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "framework/config/rows.h"
#include "profile/encryption_manager.h"
#include "profile/join.h"

REGISTER(TestSaveToken);
REGISTER(TestsDataContainer);

void TestsNode::Join(TestsDataContainer& ours, const TestsDataContainer& theirs) {
    // Of two groups for good the later one counts: the first one of a test is that of players without its novelty.
    const auto rank = [](const TestSaveToken& test) { return std::tie(test.IsTestForeverApplied, test.IsTesting, test.Variant); };
    join::Rows(ours.testsData, theirs.testsData, &TestSaveToken::Name, [&](TestSaveToken& test, const TestSaveToken& other) {
        // The flags decide before the variant: a row applied for good beats one that isn't,
        // whatever their variants. Only with both flags equal are the variants compared, as text,
        // so "B" beats "A".
        if (rank(test) < rank(other)) test = other;
    });
}

// Points into the vector, so it mustn't be kept past a call that may add a row.
TestSaveToken* TestsNode::GetTestDataByName(const std::string& name) { return FindRow(Data().testsData, &TestSaveToken::Name, name); }

// Changes the data in memory only; saving is up to the caller.
void TestsNode::UpdateTestData(const TestSaveToken& test) {
    if (TestSaveToken* known = GetTestDataByName(test.Name)) {
        *known = test;
        return;
    }
    LogInfo("*** New test data for " + test.Name + " was created! ***");
    Data().testsData.push_back(test);
}

void TestsNode::CreateTestFile(const TestSaveToken& test) {
    // The name may come from an edited save, and names a file.
    if (test.Name.empty() || test.Name.find_first_of("/\\") != std::string::npos) {
        LogWarning("there is no test called " + test.Name);
        return;
    }
    const Json state = {{"isTesting", test.IsTesting}, {"analyticsEnabled", false}, {"variant", test.Variant}, {"isNew", test.IsNew},
                        {"testForeverApplied", test.IsTestForeverApplied}, {"variantsVersion", test.VariantsVersion}};
    const std::string text = state.dump();
    // In the editor the file stays readable text; elsewhere it goes through EncryptionManager, so
    // a reader has to undo that.
    Files::Write(Application::PersistentDataPath() + "/" + test.Name + ".json",
                 Application::IsEditor() ? text : EncryptionManager::EncryptDecryptString(text));
}
