#pragma once

#include <string>

#include "framework/core/dont_destroy_singleton.h"

// Reports to the platform how smoothly the game runs.
class GamePerformanceManager : public DontDestroySingleton<GamePerformanceManager> {
public:
    void Initialize() { StartRoutine(InitCoroutine()); }
    Routine InitCoroutine();

    // A scene is being loaded: its slow frames don't count.
    void MarkAsLoading(bool isLoading);

private:
    void OnUploaded(const std::string& request);

    DESCRIBE(GamePerformanceManager, (Component), ())
};
