#include "profile/at_event_level_data.h"

#include "engine/core/register.h"
#include "framework/levels/game_progress_stats.h"
#include "profile/game_events_node.h"

REGISTER(AtEventLevelData);

namespace {

// The number of the level that comes next there; 0 in an event that nobody knows.
int NextLevelOf(GameEventName event) {
    const GameEventSaveToken* run = GameEventsNode::GetRunOfEvent(event);
    return run ? run->eventProgress->LocationTotalLevel + 1 : 0;
}

}  // namespace

bool AtEventLevelData::IsOpenByProgress() const { return NextLevelOf(_eventName) >= _levelInHardness; }
bool AtEventLevelData::IsCurrentLevel() const { return NextLevelOf(_eventName) == _levelInHardness; }
