#pragma once

#include "engine/core/until_disabled.h"
#include "events/events_controller.h"

// What a component hears only while it is enabled. Its Enabled says so once, and nothing in Disabled:
//
//     SubscribeWhileEnabled<&Station::OnGameStart>(this);
//     SubscribeWhileEnabled<GameForceQuitEvent, &Station::Clear>(this);
template <auto Method, class Owner>
void SubscribeWhileEnabled(Owner* owner) {
    EventsController::Subscribe<Method>(owner);
    UntilDisabled(*owner, [](Component& self) { EventsController::Unsubscribe<Method>(static_cast<Owner*>(&self)); });
}

template <class Event, auto Method, class Owner>
void SubscribeWhileEnabled(Owner* owner) {
    EventsController::Subscribe<Event, Method>(owner);
    UntilDisabled(*owner, [](Component& self) { EventsController::Unsubscribe<Event, Method>(static_cast<Owner*>(&self)); });
}
