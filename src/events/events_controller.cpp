#include "events/events_controller.h"

#include <boost/core/demangle.hpp>
#include <memory>

#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "events/events_controller_setup.h"

namespace {

struct Entry {
    EventHandle*& place;
    std::unique_ptr<EventHandle> handle;
};

struct Hub {
    std::vector<Entry> entries;
    bool hasCompanion = false;
};

Hub& Get() {
    static Hub* hub = new Hub;  // static objects may still fire when the program ends
    return *hub;
}

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    for (const Entry& entry : Get().entries) entry.place = nullptr;
    Get() = Hub{};
});

}  // namespace

EventHandle& EventsController::AddHandle(EventHandle*& place, const std::type_info& event) {
    // Marked first: the companion subscribes while it is made.
    if (!std::exchange(Get().hasCompanion, true)) SceneObject::Create("[EventHelper]").AddComponent<EventsControllerSetup>();

    if (!place) {  // the companion may have made this very one
        Entry& entry = Get().entries.emplace_back(place, std::make_unique<EventHandle>(boost::core::demangle(event.name())));
        place = entry.handle.get();
    }
    return *place;
}

void EventsController::CleanUp() {
    for (const Entry& entry : Get().entries) entry.handle->CleanUp();
}

void EventsController::CheckHandlersOnLoad() {
    for (const Entry& entry : Get().entries) entry.handle->FixWatchers();
}
