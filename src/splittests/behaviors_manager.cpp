#include "splittests/behaviors_manager.h"

#include <typeindex>
#include <unordered_map>

#include "engine/core/frame.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"

bool BehaviorsManager::behaviorsInitialized = false;

namespace {

std::unordered_map<std::type_index, std::unique_ptr<GameBehavior>> behaviors;

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    behaviors.clear();
    BehaviorsManager::behaviorsInitialized = false;
});

}  // namespace

GameBehavior* BehaviorsManager::Find(const std::type_info& type, std::unique_ptr<GameBehavior> (*create)()) {
    std::unique_ptr<GameBehavior>& behavior = behaviors[type];
    if (!behavior) behavior = create();
    return behavior.get();
}

void BehaviorsManager::Init(Action<> completeCallback) { Reinitialize(std::move(completeCallback)); }

void BehaviorsManager::Reinitialize(Action<> completeCallback) {
    behaviorsInitialized = true;
    completeCallback();
    EventsController::Fire(BehaviorsInitializedEvent{});
}
