/*
 * Keeps the handlers of one event in order and calls them in turn. Unsubscribing and FixWatchers
 * only mark entries, and CleanUp erases the marked ones once no Fire is running. That keeps
 * indices valid while handlers change the list or fire the same event again.
 */
#include "events/event_handle.h"

#include <algorithm>
#include <boost/core/demangle.hpp>

#include "engine/base/log.h"

namespace {

std::string NameOf(const Tracked* watcher) { return watcher ? boost::core::demangle(typeid(*watcher).name()) : "A function"; }

}  // namespace

EventHandle::EventHandle(std::string eventName) : eventName(std::move(eventName)) { subscriptions.reserve(100); }

EventHandle::Subscription* EventHandle::Find(const Handler& handler) {
    const auto found = std::find_if(subscriptions.begin(), subscriptions.end(), [&](const Subscription& one) { return one.handler == handler; });
    return found == subscriptions.end() ? nullptr : &*found;
}

void EventHandle::Subscribe(const Handler& handler) {
    Subscription* known = Find(handler);
    if (!known) {
        subscriptions.push_back({handler});
        return;
    }
    if (LogsEnabled) LogInfo(NameOf(Tracked::Find(handler.owner)) + " tries to subscribe to " + eventName + " again.");
    // An entry that was marked but not yet erased comes back to life in its old place.
    known->removed = false;
}

void EventHandle::Unsubscribe(const Handler& handler) {
    if (Subscription* known = Find(handler)) known->removed = anyRemoved = true;
    else if (LogsEnabled) LogInfo("Trying to unsubscribe action " + eventName + " without watcher.");
}

void EventHandle::Fire(const void* event) {
    {
        // The destructor lowers the count even if a handler throws; otherwise CleanUp would never
        // erase again.
        struct Dispatch {
            int& running;
            explicit Dispatch(int& running) : running(running) { running++; }
            ~Dispatch() { running--; }
        } dispatch(dispatches);
        // The list may grow and move while it is walked.
        for (std::size_t i = 0; i < subscriptions.size(); i++) {
            // A handler that subscribes may move the list and leave these references dangling, so
            // nothing may read them after invoke.
            const auto& [handler, removed] = subscriptions[i];
            Tracked* owner = Tracked::Find(handler.owner);
            // A static function has no owner and is called with null; a handler whose owner is
            // gone is skipped.
            if (!removed && (owner || !handler.owner)) handler.invoke(owner, event);
        }
    }
    // After an inner Fire the count is still above 0 and this does nothing; the outermost one
    // erases.
    CleanUp();
    if (AllFireLogs) LogInfo("[" + eventName + "] fired (Listeners: " + std::to_string(subscriptions.size()) + ")");
}

void EventHandle::CleanUp() {
    if (!anyRemoved || dispatches > 0) return;
    std::erase_if(subscriptions, [](const Subscription& one) { return one.removed; });
    anyRemoved = false;
}

bool EventHandle::FixWatchers() {
    CleanUp();
    int gone = 0;
    for (Subscription& one : subscriptions) {
        if (one.removed || !one.handler.IsGone()) continue;
        one.removed = anyRemoved = true;
        gone++;
    }
    // During a dispatch the marks stay, and the end of the outermost Fire erases them.
    CleanUp();
    if (LogsEnabled && gone) LogInfo(std::to_string(gone) + " destroyed scripts subscribed to event " + eventName + ".");
    return gone == 0;
}

std::vector<Tracked*> EventHandle::Watchers() const {
    std::vector<Tracked*> watchers;
    for (const Subscription& one : subscriptions) watchers.push_back(Tracked::Find(one.handler.owner));
    return watchers;
}
