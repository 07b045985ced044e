#pragma once

#include <string>

// The analytics back end, to which events go by name. This one stands in for it: it writes them to the log.
class EventBackend {
public:
    static void LogEvent(const std::string& name, const std::string& parameter, const std::string& value);
};
