#pragma once

#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "profile/profile_world.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

class SplitTestWorld : public ProfileTest {
protected:
    // The player is put into the group: as one who takes part, or because the test ended with this result.
    template <class Test>
    Test& Put(const char* group, bool isNew = true, bool isRunning = true) {
        Test& test = *BehaviorsManager::GetBehavior<Test>();
        Put(test, group, isNew, isRunning);
        return test;
    }
    void Put(IGameBehavior& test, const char* group, bool isNew = true, bool isRunning = true) {
        Files::Write(folder + "/" + test.Name + ".json", isNew ? R"({"isNew": true})" : "{}");  // whatever there was before
        test.Deserialize();
        test.ProcessConfig({{"Variants", {{group, {{"Weight", 1}}}}}, {"TestResult", group}, {"TestingNow", isRunning},
                            {"AnalyticsEnabled", true}, {"Source", "InstallAndUpdate"}});
    }
};
