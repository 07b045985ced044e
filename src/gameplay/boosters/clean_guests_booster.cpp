/*
 * Sets the count of automatic cleanings back to zero at each GameStartEvent, so that
 * AutoCleanAmount applies anew from there.
 */
#include "gameplay/boosters/clean_guests_booster.h"

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"

REGISTER(CleanGuestsBooster);

void CleanGuestsBooster::Wake() {
    Singleton::Wake();
    EventsController::Subscribe<&CleanGuestsBooster::OnGameStart>(this);
}

void CleanGuestsBooster::OnGameStart(const GameStartEvent&) {
    _autoCleanCounter = 0;
}
