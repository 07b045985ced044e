/*
 * Remembers where the person stood on waking, and puts them back there at each start and each
 * clearing of a game. Overrides have to call the base methods to keep this.
 */
#include "gameplay/staff/stationed_person.h"

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"

REGISTER(StationedPerson);

void StationedPerson::Wake() {
    Personality::Wake();
    place = Object().LocalPosition();
    EventsController::Subscribe<&StationedPerson::OnGameStart>(this);
    EventsController::Subscribe<Game_Clear, &StationedPerson::OnGameClear>(this);
}

void StationedPerson::OnGameStart(const GameStartEvent&) {
    Object().SetLocalPosition(place);
    StopMovement(false);
}

void StationedPerson::OnGameClear() {
    if (BehaviorTree* logic = LogicBehavior()) {
        // Off and on again, so that the next level finds the tree at its beginning.
        logic->SetEnabled(false);
        logic->SetEnabled(true);
    }
    ResetBehaviours();
    Object().SetLocalPosition(place);
}
