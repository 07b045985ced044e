#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "splittests/game_behavior.h"

// Where the game finds the split tests: BehaviorsManager::RunningTest<ClockBehavior>(). Ask each time.
//
// Which tests run, and for whom, says a file in the cloud. Its last sound copy takes its place without a connection, and the
// game's own one where none has ever come. The tests are made when they are first asked for, with the profile as it is then.
class BehaviorsManager {
public:
    static bool behaviorsInitialized;  // the tests have been applied after the start

    // Applies the tests, then calls back and fires BehaviorsInitializedEvent: always, whatever the cloud answers.
    static void Init(Action<> completeCallback);
    static void Reinitialize();  // with another profile

    // None for a test that is over.
    template <class T>
    static T* GetBehavior() {
        for (const auto& test : All())
            if (T* found = dynamic_cast<T*>(test.get())) return found;
        return nullptr;
    }
    // The test if the player takes part in it and it is on, or none.
    template <class T>
    static T* RunningTest() {
        T* test = GetBehavior<T>();
        return test && test->isTesting && test->Enabled ? test : nullptr;
    }
    // By the name in the configuration: none, and an empty text, for what isn't tested.
    static IGameBehavior* GetBehavior(const std::string& name);
    static std::string GetVariant(const std::string& name);
    static const std::vector<std::unique_ptr<IGameBehavior>>& All();
    static std::vector<IGameBehavior*> GetActiveTests();  // those that the player takes part in
    static std::vector<IGameBehavior*> RunningTests();    // those of them that are on

    // A save from the cloud brings its own groups.
    static void ApplyStoredDataToFiles();
};
