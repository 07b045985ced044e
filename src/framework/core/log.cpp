/*
 * Turns a sender into a type name and a place, then joins both with the message into one line for
 * the engine's log.
 */
#include "framework/core/log.h"

#include <boost/core/demangle.hpp>

#include "engine/base/log.h"
#include "engine/core/asset.h"
#include "engine/core/scenes.h"
#include "engine/core/type.h"
#include "engine/trees/behavior_tree.h"

namespace {

// Components are named by scene and path, assets by name, tree tasks by their tree; other senders
// get no place.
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

}  // namespace

// Cuts off the namespaces: "game::Shop" becomes "Shop". Without a colon rfind gives npos, and npos
// + 1 wraps to 0, so nothing is erased.
Log::Sender::Sender(const std::type_info& type) : name(boost::core::demangle(type.name())) { name.erase(0, name.rfind(':') + 1); }
// Takes the object's actual class, not Tracked. The object must not be null, as typeid would throw
// std::bad_typeid.
Log::Sender::Sender(const Tracked* object) : Sender(typeid(*object)) { place = PlaceOf(object); }

void Log::Info(const Sender& sender, std::string_view message) { LogInfo(Line(sender, message)); }
void Log::Warning(const Sender& sender, std::string_view message) { LogWarning(Line(sender, message)); }
void Log::Error(const Sender& sender, std::string_view message) { LogError(Line(sender, message)); }

std::string Log::Line(const Sender& sender, std::string_view message) { return "[" + sender.name + "] " + std::string(message) + sender.place; }
