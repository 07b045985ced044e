#pragma once

#include "engine/core/geometry.h"
#include "gameplay/characters/personality.h"

struct GameStartEvent;

// Works for one station and has no task queue: the station calls, and the "Logic" tree knows what to do. Each level finds
// it in its place, and that tree at its beginning.
class StationedPerson : public Personality {
protected:
    void Wake() override;
    virtual void OnGameStart(const GameStartEvent& event);
    virtual void OnGameClear();

private:
    Vec2 place;  // where the scene has put it

    DESCRIBE(StationedPerson, (Personality), ())
};
