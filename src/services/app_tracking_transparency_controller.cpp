/*
 * Asks a web service whether the tracking prompt may be shown and, if so, has the platform show
 * it. SendRequestIDFA posts to the given address and waits; ApplyRemote turns the answer into
 * _checkTransparency, and CheckTransparency then requests authorization unless it is already
 * granted.
 */
#include "services/app_tracking_transparency_controller.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "platform/http_client.h"
#include "platform/service_settings.h"
#include "platform/tracking_authorization.h"

REGISTER(AppTrackingTransparencyController);

namespace {

constexpr double TimeLimit = 10;  // seconds

// true, a number other than 0, or "true".
bool IsOn(const Json& document) {
    const auto value = document.find("enabled");
    if (value == document.end()) return false;
    if (value->is_string()) return EqualsIgnoringCase(value->get<std::string>(), "true");
    return value->is_boolean() ? value->get<bool>() : value->is_number() && value->get<double>() != 0;
}

}  // namespace

std::string AppTrackingTransparencyController::WebConfigUrl() {
    const std::string& service = ServiceSettings::Main().StatusService;
    // Service is joined to the path as it stands, so the setting has to end in a slash.
    return service.empty() ? "" : service + "idfa/status";
}

// The service may say it with any status.
Routine AppTrackingTransparencyController::SendRequestIDFA(std::string url) {
    LogInfo("IDFA request send!");
    const HttpCall call = HttpClient::Send({url, "POST", {{"Content-Type", "application/x-www-form-urlencoded"}}, "", TimeLimit});
    // Suspends the routine until there is a response, so the pointer dereferenced below isn't
    // null.
    co_await Until([&] { return call.Response() != nullptr; });
    const HttpResponse& response = *call.Response();
    if (response.status == 0) {
        LogInfo(response.error);
        // An empty object has no "enabled", so a failed request sets the flag to false instead of
        // leaving an earlier answer in force.
        ApplyRemote("{}");
    } else {
        LogInfo("POST successful!");
        LogInfo("text " + response.body);
        ApplyRemote(response.body);
    }
}

void AppTrackingTransparencyController::ApplyRemote(const std::string& content) {
    // The false turns exceptions off: malformed text gives a discarded value, which is no object
    // and so counts as not enabled.
    const Json document = Json::parse(content, nullptr, false);
    _checkTransparency = document.is_object() && IsOn(document);
    LogInfo(std::string("CAT ") + (_checkTransparency ? "True" : "False"));
    CheckTransparency();
}

void AppTrackingTransparencyController::CheckTransparency() const {
    if (!_checkTransparency) return;
    const TrackingAuthorization::Status status = TrackingAuthorization::Current();
    LogInfo("Current authorization status: " + EnumName(status));
    if (status == TrackingAuthorization::Status::Authorized) return;
    LogInfo("Requesting authorization...");
    TrackingAuthorization::Request();
}
