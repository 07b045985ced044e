/*
 * Turns events into lines of JSON and appends them to one file for each service. Until a service
 * is started its lines gather in memory; Start writes them after the line with the settings, and
 * from then on Send passes each line straight to a job. A frame reset drops what was kept and
 * marks the services as not started.
 */
#include "platform/report_service.h"

#include <array>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/frame.h"

namespace {

struct Service {
    const char* file;
    bool isStarted;
    std::string kept;  // lines from before the start
};

// ReportService::Name is the index here, so both must keep the same order.
std::array<Service, 4> services = {{
    {"attribution.jsonl", false, {}},
    {"token_attribution.jsonl", false, {}},
    {"backend.jsonl", false, {}},
    {"tracker.jsonl", false, {}},
}};

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    for (Service& service : services) service = {service.file, false, {}};
});

Service& Of(ReportService::Name service) { return services[static_cast<std::size_t>(service)]; }

std::string Folder() { return Application::PersistentDataPath() + "/reports"; }

std::string Line(const std::string& event, const Json& parameters) {
    // Without indentation an event stays on one line. Invalid UTF-8 is replaced; by default the
    // dump would throw.
    return Json{{"event", event}, {"parameters", parameters}}.dump(-1, ' ', false, Json::error_handler_t::replace) + "\n";
}

void Append(const Service& service, std::string lines) {
    // The job owns its lines and folder, so it doesn't depend on a service that a reset may change
    // meanwhile. Running in order keeps the lines as they were sent.
    Jobs::RunInOrder([folder = Folder(), name = service.file, lines = std::move(lines)] {
        if (Files::CreateFolder(folder)) std::ofstream(folder + "/" + name, std::ios::app) << lines;
    });
}

}  // namespace

std::string ReportService::FileOf(Name service) { return Folder() + "/" + Of(service).file; }

void ReportService::Start(Name name) { Start(name, "", Json()); }

void ReportService::Start(Name name, const std::string&, const Json& settings) {
    Service& service = Of(name);
    service.isStarted = true;
    std::string lines = settings.is_null() ? "" : Line("start", settings);
    // The exchange empties the kept lines, so another Start doesn't write them twice.
    lines += std::exchange(service.kept, {});
    if (!lines.empty()) Append(service, std::move(lines));
}

void ReportService::Send(Name name, const std::string& event, const Json& parameters) {
    Service& service = Of(name);
    if (service.isStarted)
        Append(service, Line(event, parameters));
    else
        service.kept += Line(event, parameters);
}
