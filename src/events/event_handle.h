#pragma once

#include <string>
#include <vector>

#include "engine/core/bind.h"

// The subscribers of one type of event, called in the order in which they came.
//
// Handlers may fire, subscribe and unsubscribe as they like, the same event included. Who subscribes during a dispatch
// is still called in it; who unsubscribes isn't called any more, but keeps its place until the outermost dispatch has
// ended, so that nobody else moves.
class EventHandle {
public:
    // A method of an object, or a static function. Equal when both are.
    struct Handler {
        ObjectId owner;  // none for a static function
        CallId call;
        void (*invoke)(Tracked* owner, const void* event);

        bool IsGone() const { return owner && !Tracked::Find(owner); }
        bool operator==(const Handler& other) const { return owner == other.owner && call == other.call; }
    };

    explicit EventHandle(std::string eventName);

    void Subscribe(const Handler& handler);  // one that is there keeps its place
    void Unsubscribe(const Handler& handler);
    void Fire(const void* event);

    // Takes out who has unsubscribed, unless a dispatch is running, which will do it.
    void CleanUp();
    // Takes out whose owner is gone without having unsubscribed. True when there was none.
    bool FixWatchers();

    // The subscribed objects in their order; none for a static function and for what is gone.
    std::vector<Tracked*> Watchers() const;

    // For the developer: writes to the log what looks like a mistake, and every event.
    static inline bool LogsEnabled = false, AllFireLogs = false;

private:
    struct Subscription {
        Handler handler;
        bool removed = false;
    };
    Subscription* Find(const Handler& handler);

    std::string eventName;
    std::vector<Subscription> subscriptions;
    bool anyRemoved = false;
    int dispatches = 0;  // that are running, one inside the other
};
