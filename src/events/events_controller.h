#pragma once

#include <type_traits>
#include <typeinfo>

#include "events/event_handle.h"

// Parts that must not know each other talk through events: small records, named after what happened (events/records/).
// Whoever has subscribed to that type gets it at once, inside Fire.
//
//     EventsController::Fire(GameStartEvent{SessionType::Main});
//
//     EventsController::Subscribe<&Station::OnGameStart>(this);                // void OnGameStart(const GameStartEvent&)
//     EventsController::Subscribe<GameForceQuitEvent, &Station::Clear>(this);  // void Clear()
//     EventsController::Subscribe<&ProgressNode::OnIncome>();                  // a static function
//
// Subscribing a second time changes nothing. Nobody needs to unsubscribe before it is destroyed.
class EventsController {
public:
    template <class Event>
    static void Fire(const Event& event) {
        HandleOf<Event>().Fire(&event);
    }

    template <auto Method, class Owner>
    static void Subscribe(Owner* owner) { Subscribe<EventOf<Method>, Method>(owner); }
    template <auto Method, class Owner>
    static void Unsubscribe(Owner* owner) { Unsubscribe<EventOf<Method>, Method>(owner); }

    template <class Event, auto Method, class Owner>
    static void Subscribe(Owner* owner) { HandleOf<Event>().Subscribe(HandlerOf<Event, Method>(owner)); }
    template <class Event, auto Method, class Owner>
    static void Unsubscribe(Owner* owner) {
        if (handle<Event>) handle<Event>->Unsubscribe(HandlerOf<Event, Method>(owner));
    }

    template <auto Function>
    static void Subscribe() { HandleOf<EventOf<Function>>().Subscribe(HandlerOf<Function>()); }
    template <auto Function>
    static void Unsubscribe() {
        if (handle<EventOf<Function>>) handle<EventOf<Function>>->Unsubscribe(HandlerOf<Function>());
    }

    // For all types of events: EventHandle::CleanUp and EventHandle::FixWatchers.
    static void CleanUp();
    static void CheckHandlersOnLoad();

    // The subscribers of one type of event.
    template <class Event>
    static EventHandle& HandleOf() { return handle<Event> ? *handle<Event> : AddHandle(handle<Event>, typeid(Event)); }

private:
    template <class Event>
    static inline EventHandle* handle = nullptr;

    static EventHandle& AddHandle(EventHandle*& place, const std::type_info& event);

    // The event that a method takes.
    template <class Result, class Class, class Event>
    static std::remove_cvref_t<Event> Taken(Result (Class::*)(Event));
    template <class Result, class Class, class Event>
    static std::remove_cvref_t<Event> Taken(Result (Class::*)(Event) const);
    template <class Result, class Event>
    static std::remove_cvref_t<Event> Taken(Result (*)(Event));
    template <auto Method>
    using EventOf = decltype(Taken(Method));

    template <class Event, auto Method, class Owner>
    static EventHandle::Handler HandlerOf(Owner* owner) {
        return {owner->Id(), binding::IdOfMethod<Method>(), [](Tracked* self, const void* event) {
            Owner* target = static_cast<Owner*>(self);
            if constexpr (std::is_invocable_v<decltype(Method), Owner*>) (target->*Method)();
            else (target->*Method)(*static_cast<const Event*>(event));
        }};
    }

    template <auto Function>
    static EventHandle::Handler HandlerOf() {
        return {ObjectId{}, binding::IdOfMethod<Function>(),
                [](Tracked*, const void* event) { Function(*static_cast<const EventOf<Function>*>(event)); }};
    }
};
