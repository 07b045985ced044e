#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "engine/core/bind.h"
#include "splittests/game_behavior.h"

// Where the game finds the split tests: BehaviorsManager::GetBehavior<ClockBehavior>(). Ask each time.
class BehaviorsManager {
public:
    static bool behaviorsInitialized;  // the tests have been applied after the start

    // Applies the tests, then calls back and fires BehaviorsInitializedEvent.
    static void Init(Action<> completeCallback);
    static void Reinitialize(Action<> completeCallback = {});

    // None for a test that is over.
    template <class T>
    static T* GetBehavior() {
        if constexpr (std::is_base_of_v<RetiredBehavior, T>) return nullptr;
        else return static_cast<T*>(Find(typeid(T), []() -> std::unique_ptr<GameBehavior> { return std::make_unique<T>(); }));
    }
    // By the name in the configuration: none, and an empty text, for what isn't tested.
    static GameBehavior* GetBehavior(const std::string& /*name*/) { return nullptr; }
    static std::string GetVariant(const std::string& /*name*/) { return {}; }

    // A save from the cloud brings its own groups.
    static void ApplyStoredDataToFiles() {}

private:
    static GameBehavior* Find(const std::type_info& type, std::unique_ptr<GameBehavior> (*create)());
};
