#include "platform/event_backend.h"

#include "engine/base/log.h"

void EventBackend::LogEvent(const std::string& name, const std::string& parameter, const std::string& value) {
    LogInfo("[EventBackend] " + name + ": " + parameter + " = " + value);
}
