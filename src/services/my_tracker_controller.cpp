/*
 * Sends named events to the tracker service through ReportService. Both Track methods end in Send,
 * which alone deals with the debug log and keeps events from leaving the editor.
 */
#include "services/my_tracker_controller.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/core/text.h"
#include "framework/core/log.h"
#include "framework/time/time_helper.h"
#include "platform/report_service.h"
#include "platform/store.h"

MyTrackerController::MyTrackerController(std::string trackerId, int timeZoneForTrackEvents, bool debugMode)
    : _myTrackerId(std::move(trackerId)), _timeZoneForTrackEvents(timeZoneForTrackEvents), _debugMode(debugMode) {}

std::string MyTrackerController::UserId() { return Application::IsEditor() ? "unknown" : Application::DeviceId(); }

void MyTrackerController::TrackCustomEvent(const std::string& name, Json parameters) const {
    // Shifts Unix time by the configured hours, so 3 adds 10800 seconds. It overwrites a timestamp
    // that the caller has set.
    parameters["timestamp"] = std::to_string(TimeHelper::ToUnixTimeSeconds(TimeHelper::Now()) + _timeZoneForTrackEvents * 3600);
    Send(name, parameters);
}

// Goes to Send directly, so a purchase carries no timestamp parameter.
void MyTrackerController::TrackPurchaseEvent(const StoreProduct& product) const {
    Send("purchase", {{"productId", product.id}, {"price", NumberText(product.price)}, {"currency", product.currencyCode}});
}

void MyTrackerController::Send(const std::string& name, const Json& parameters) const {
    if (_debugMode) {
        std::string text = "Track event: " + name + ", params: ";
        // In debug mode each value must be a string, or get<std::string>() throws.
        for (const auto& [key, value] : parameters.items()) text += "\n" + key + ": " + value.get<std::string>();
        Log::Info("MyTrackerController", text);
    }
    if (!Application::IsEditor()) ReportService::Send(ReportService::Name::Tracker, name, parameters);
}
