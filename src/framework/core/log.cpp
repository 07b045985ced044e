#include "framework/core/log.h"

#include <boost/core/demangle.hpp>

#include "engine/base/log.h"
#include "engine/core/asset.h"
#include "engine/core/scenes.h"
#include "engine/core/type.h"
#include "engine/trees/behavior_tree.h"

namespace {

// "\nat Hotel_01/Reception/desk"
std::string PlaceOf(const Tracked* sender) {
    if (const auto* component = dynamic_cast<const Component*>(sender)) {
        const std::string& scene = component->Object().GetScene()->name;
        return "\nat " + (scene.empty() ? "" : scene + "/") + component->Object().Path();
    }
    if (const auto* asset = dynamic_cast<const Asset*>(sender)) return "\nat " + asset->Name();
    if (const auto* task = dynamic_cast<const TreeTask*>(sender)) {
        const BehaviorTree& tree = task->Tree();
        return "\nat " + tree.Name() + "/" + tree.treeName + "/" + task->GetType().name;
    }
    return {};
}

void Write(LogLevel level, std::string_view senderName, std::string_view message, const std::string& place = {}) {
    LogLine(level, "[" + std::string(senderName) + "] " + std::string(message) + place);
}

}  // namespace

std::string Log::ShortName(const std::type_info& type) {
    const std::string name = boost::core::demangle(type.name());
    return name.substr(name.rfind(':') + 1);
}

void Log::Info(const Tracked* sender, std::string_view message) { Write(LogLevel::Info, ShortName(typeid(*sender)), message, PlaceOf(sender)); }
void Log::Warning(const Tracked* sender, std::string_view message) { Write(LogLevel::Warning, ShortName(typeid(*sender)), message, PlaceOf(sender)); }
void Log::Error(const Tracked* sender, std::string_view message) { Write(LogLevel::Error, ShortName(typeid(*sender)), message, PlaceOf(sender)); }

void Log::Info(std::string_view senderName, std::string_view message) { Write(LogLevel::Info, senderName, message); }
void Log::Warning(std::string_view senderName, std::string_view message) { Write(LogLevel::Warning, senderName, message); }
void Log::Error(std::string_view senderName, std::string_view message) { Write(LogLevel::Error, senderName, message); }
