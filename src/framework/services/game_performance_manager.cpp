/*
 * Starts the platform's telemetry after a frame has ended, logs whether it runs, and passes on
 * when the game is loading.
 */
#include "framework/services/game_performance_manager.h"

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "platform/performance_telemetry.h"

REGISTER(GamePerformanceManager);

Routine GamePerformanceManager::InitCoroutine() {
    // Initialize therefore returns before telemetry has started.
    co_await EndOfFrame();
    const PerformanceTelemetry::Result result = PerformanceTelemetry::Start();
    LogInfo(result == PerformanceTelemetry::Result::Ok ? "Ok" : "Disabled");
    // Added whatever the result was; a disabled start is logged and otherwise treated alike.
    PerformanceTelemetry::Uploaded().Add(Bind<&GamePerformanceManager::OnUploaded>(this));
}

void GamePerformanceManager::OnUploaded(const std::string& request) { LogInfo("Telemetry uploaded with request name: " + request); }

void GamePerformanceManager::MarkAsLoading(bool isLoading) {
    LogInfo(std::string("Marking game as loading: ") + (isLoading ? "True" : "False"));
    PerformanceTelemetry::SetLoading(isLoading);
}
