/*
 * Looks after all event handles: erases unsubscribed entries roughly every ten game seconds, drops
 * handlers of destroyed owners after a scene load, and loads the GameStart scene on a ReloadSystem
 * event.
 */
#include "events/events_controller_setup.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"

REGISTER(EventsControllerSetup);

void EventsControllerSetup::Wake() {
    // Scene changes must not destroy this object, or the upkeep would end with the first scene.
    Object().KeepOverScenes();
    EventsController::Subscribe<&EventsControllerSetup::GameReload>(this);
}

void EventsControllerSetup::Enabled() { Scenes::Loaded().Add(Bind<&EventsControllerSetup::OnSceneLoaded>(this)); }
void EventsControllerSetup::Disabled() { Scenes::Loaded().Remove(Bind<&EventsControllerSetup::OnSceneLoaded>(this)); }

void EventsControllerSetup::Update() {
    if (_cleanupTimer > 10) {
        EventsController::CleanUp();
        _cleanupTimer = 0;
    } else {
        _cleanupTimer += Clock::Delta();
    }
}

void EventsControllerSetup::OnSceneLoaded() { EventsController::CheckHandlersOnLoad(); }
void EventsControllerSetup::GameReload(const ReloadSystem&) { Scenes::Load("GameStart"); }
