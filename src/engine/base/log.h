#pragma once

#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Info, Warning, Error };

// The engine's log: one line on standard error each, and to whoever listens. May be called from any thread.
void LogInfo(std::string_view line);
void LogWarning(std::string_view line);
void LogError(std::string_view line);
void LogLine(LogLevel level, std::string_view line);

// Listeners get every line, on the thread that wrote it. A test reads the log this way, a crash report as well.
class LogListener {
public:
    explicit LogListener(std::function<void(LogLevel, std::string_view)> listener);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;

private:
    int number;
};

// Off: nothing goes to standard error. Listeners hear it all the same.
void SetLogToStandardError(bool on);
