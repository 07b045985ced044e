#include "platform/crash_reports.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"

namespace {

constexpr std::streamoff MaxSize = 256 * 1024;  // bytes; a full file begins anew

class RunningLog {
public:
    explicit RunningLog(std::string path) : path(std::move(path)), file(this->path) {}
    ~RunningLog() { std::remove(path.c_str()); }  // an orderly end has nothing to report

private:
    // Flushed line by line: a crash asks nobody.
    void Write(std::string_view line) {
        if (file.tellp() > MaxSize) file = std::ofstream(path);
        file << line << std::endl;
    }

    std::string path;
    std::ofstream file;
    LogListener listener{[this](LogLevel, std::string_view line) { Write(line); }};
};

std::unique_ptr<RunningLog> running;
[[maybe_unused]] const bool resets = Frame::OnReset([] { running.reset(); });

}  // namespace

void CrashReports::Start() {
    running.reset();
    const std::string path = Application::PersistentDataPath() + "/running.log";
    std::error_code none;
    std::filesystem::rename(path, Application::PersistentDataPath() + "/crash.log", none);
    if (!none) LogWarning("the last run has ended in a crash: see crash.log");
    running = std::make_unique<RunningLog>(path);
}
