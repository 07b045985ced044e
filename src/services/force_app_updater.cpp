/*
 * Asks the update server whether the installed version is still accepted and reduces the reply to
 * one ResultVersionValidation. Validate posts the bundle id and version as JSON, and Judge sorts
 * the response: first failures of the connection, then HTTP errors, then the text of the body.
 */
#include "services/force_app_updater.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/json.h"
#include "engine/core/text.h"
#include "platform/http_client.h"
#include "platform/service_settings.h"

namespace {

constexpr const char* ValidationApi = "api/v1/validate";
constexpr double TimeLimit = 5;            // seconds
constexpr std::size_t LongestAnswer = 1000;  // bytes

void LogValidation(const std::string& line) { LogInfo("[AppVersionValidation] " + line); }

// The service knows the game as an application for Android, on every platform.
std::string GetPostRequestBody() {
    return Json{{"bundleID", Application::Identifier()}, {"platform", "android"}, {"version", Application::Version()}}.dump();
}

ResultVersionValidation Judge(const HttpResponse& response) {
    using Result = HttpResponse::Result;
    LogValidation(response.body);
    // Tested before Succeeded, because a call that reached nobody would otherwise be reported as
    // InternalError.
    if (response.result == Result::Unreachable || response.result == Result::TimedOut) {
        LogValidation("NetworkError: " + response.error);
        return ResultVersionValidation::NetworkError;
    }
    if (!response.Succeeded()) {
        LogValidation("HttpError: " + response.error);
        return ResultVersionValidation::InternalError;
    }
    // Trimming and ignoring case let an answer such as "True" with a line break after it count as
    // true.
    const std::string answer = Trim(response.body);
    if (EqualsIgnoringCase(answer, "true")) {
        LogValidation("Version correct");
        return ResultVersionValidation::CorrectVersion;
    }
    if (EqualsIgnoringCase(answer, "false")) {
        LogValidation("incorrect version");
        return ResultVersionValidation::IncorrectVersion;
    }
    // This known answer only gets a log line of its own; like other unexpected text it ends as
    // InternalError, not as a wrong version.
    if (answer == "undefined bundle id") LogValidation("Incorrect bundle id");
    return ResultVersionValidation::InternalError;
}

void OnAnswered(Action<ResultVersionValidation> callback, const HttpResponse& response) { callback(Judge(response)); }

}  // namespace

void ForceAppUpdater::Validate(Action<ResultVersionValidation> callback) {
    const std::string& server = ServiceSettings::Main().UpdateServer;
    if (server.empty()) {
        // The callback is copied into the job, since it has to outlive this call.
        Jobs::OnMainThread([callback] { callback(ResultVersionValidation::InternalError); });
        return;
    }
    const std::string body = GetPostRequestBody();
    LogValidation("Try validate with data: " + body);
    // The last two values limit the wait in seconds and the size of the answer in bytes.
    HttpClient::Send({server + ValidationApi, "POST", {{"Content-Type", "application/json"}}, body, TimeLimit, LongestAnswer}, Bind<&OnAnswered>(callback));
}
