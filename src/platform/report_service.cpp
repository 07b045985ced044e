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

void Append(const Service& service, std::string lines) {
    Jobs::RunInOrder([folder = Folder(), name = service.file, lines = std::move(lines)] {
        if (Files::CreateFolder(folder)) std::ofstream(folder + "/" + name, std::ios::app) << lines;
    });
}

}  // namespace

std::string ReportService::FileOf(Name service) { return Folder() + "/" + Of(service).file; }

void ReportService::Start(Name name) {
    Service& service = Of(name);
    service.isStarted = true;
    if (!service.kept.empty()) Append(service, std::exchange(service.kept, {}));
}

void ReportService::Send(Name name, const std::string& event, const Json& parameters) {
    Service& service = Of(name);
    std::string line = Json{{"event", event}, {"parameters", parameters}}.dump(-1, ' ', false, Json::error_handler_t::replace) + "\n";
    if (service.isStarted)
        Append(service, std::move(line));
    else
        service.kept += line;
}
