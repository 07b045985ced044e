#include "profile/tests_node.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "framework/config/rows.h"
#include "profile/encryption_manager.h"

REGISTER(TestSaveToken);
REGISTER(TestsDataContainer);

TestSaveToken* TestsNode::GetTestDataByName(const std::string& name) { return FindRow(Data().testsData, &TestSaveToken::Name, name); }

void TestsNode::UpdateTestData(const std::string& name, const std::string& variant, bool isNew, bool isForever) {
    if (TestSaveToken* test = GetTestDataByName(name)) *test = {name, variant, isNew, isForever};
    else Data().testsData.push_back(CreateNewTestData(name, variant, isForever));
}

TestSaveToken TestsNode::CreateNewTestData(const std::string& name, const std::string& variant, bool isForever) {
    LogInfo("*** New test data for " + name + " was created! ***");
    return {name, variant, false, isForever};
}

void TestsNode::CreateTestFile(const TestSaveToken& test) {
    // The name may come from an edited save, and names a file.
    if (test.Name.empty() || test.Name.find_first_of("/\\") != std::string::npos) {
        LogWarning("there is no test called " + test.Name);
        return;
    }
    const Json state = {{"isTesting", false}, {"analyticsEnabled", false}, {"variant", test.Variant}, {"isNew", test.IsNew},
                        {"testForeverApplied", test.IsTestForeverApplied}};
    const std::string text = state.dump();
    Files::Write(Application::PersistentDataPath() + "/" + test.Name + ".json",
                 Application::IsEditor() ? text : EncryptionManager::EncryptDecryptString(text));
}
