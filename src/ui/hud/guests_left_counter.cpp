/*
 * Writes guest numbers from the served goal into one label. A game start and each check-in lead to
 * ShowGuests, while OnObjectiveUpdate is called from outside and writes a different number.
 * Without the goal or the label nothing is written.
 */
#include "ui/hud/guests_left_counter.h"

#include "engine/core/register.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/levels/goals_config.h"

REGISTER(GuestsLeftCounter);

void GuestsLeftCounter::Wake() { EventsController::Subscribe<&GuestsLeftCounter::OnCheckedIn>(this); }
void GuestsLeftCounter::Enabled() { SubscribeWhileEnabled<&GuestsLeftCounter::OnGameStart>(this); }

// Others set up the level's guests on the same event.
void GuestsLeftCounter::OnGameStart(const GameStartEvent&) {
    StartRoutine(ShowAtEndOfFrame());
}

Routine GuestsLeftCounter::ShowAtEndOfFrame() {
    // By then the other handlers of the start event have run, so the totals are set.
    co_await EndOfFrame();
    ShowGuests();
}

void GuestsLeftCounter::OnCheckedIn(const GuestCheckedInEvent&) { ShowGuests(); }

// 3 checked in, 10 on the level and 2 regular ones read "3/12".
void GuestsLeftCounter::ShowGuests() {
    const auto& guests = GoalsConfigManager::GuestsServedGoal;
    if (guests && progressLabel)
        progressLabel->SetText(std::to_string(guests->GuestsCheckedIn()) + "/" + std::to_string(guests->TotalGuestsOnLevel() + guests->RegularGuestsCounter()));
}

// 10 on the level with 4 served reads "6".
void GuestsLeftCounter::OnObjectiveUpdate(LevelGoalType type) {
    const auto& guests = GoalsConfigManager::GuestsServedGoal;
    if (type == LevelGoalType::Served && guests && progressLabel) progressLabel->SetText(std::to_string(guests->TotalGuestsOnLevel() - guests->GuestsServed()));
}
