/*
 * Declares a label that follows the guests through two events and one direct call.
 */
#pragma once

#include "engine/core/component.h"
#include "shared/level_goal_type.h"

class Text;
struct GameStartEvent;
struct GuestCheckedInEvent;

// How many of the level's guests have a room.
class GuestsLeftCounter : public Component {
public:
    // Types other than Served are ignored.
    void OnObjectiveUpdate(LevelGoalType type);

protected:
    void Wake() override;
    void Enabled() override;

private:
    void OnGameStart(const GameStartEvent& event);
    void OnCheckedIn(const GuestCheckedInEvent& event);
    // Puts off the first count until the frame's end.
    Routine ShowAtEndOfFrame();
    void ShowGuests();

    Ref<Text> progressLabel;

    DESCRIBE(GuestsLeftCounter, (Component), (progressLabel))
};
