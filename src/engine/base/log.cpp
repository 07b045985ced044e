/*
 * Writes log lines to standard error, unless that is switched off, and hands them to the
 * registered listeners on the calling thread. The short functions go through LogLine, which shares
 * one mutex and one numbered map of listeners with LogListener's constructor and destructor.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace {
struct Listeners {
    // Recursive, since listeners run with the lock held and may log, or add or remove a listener,
    // on the same thread.
    std::recursive_mutex mutex;
    std::map<int, std::function<void(LogLevel, std::string_view)>> all;
    int next = 1;
    bool toStandardError = true;
};
Listeners& Get() {
    static Listeners* listeners = new Listeners;  // outlives every static object that logs in its destructor
    return *listeners;
}
}  // namespace

void LogInfo(std::string_view line) { LogLine(LogLevel::Info, line); }
void LogWarning(std::string_view line) { LogLine(LogLevel::Warning, line); }
void LogError(std::string_view line) { LogLine(LogLevel::Error, line); }

void LogLine(LogLevel level, std::string_view line) {
    static constexpr const char* marks[] = {"", "warning: ", "error: "};
    const std::lock_guard lock(Get().mutex);
    if (Get().toStandardError) std::fprintf(stderr, "%s%.*s\n", marks[static_cast<int>(level)], static_cast<int>(line.size()), line.data());
    // A copy, so that a listener may change the map during the loop.
    const auto listeners = Get().all;
    for (const auto& [number, listener] : listeners) listener(level, line);
}

LogListener::LogListener(std::function<void(LogLevel, std::string_view)> listener) {
    const std::lock_guard lock(Get().mutex);
    number = Get().next++;
    Get().all.emplace(number, std::move(listener));
}

LogListener::~LogListener() {
    const std::lock_guard lock(Get().mutex);
    Get().all.erase(number);
}

void SetLogToStandardError(bool on) { Get().toStandardError = on; }
