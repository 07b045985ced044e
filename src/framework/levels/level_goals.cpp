/*
 * Goals keep a score, a count or a failure flag, which the level reads through the base class's
 * questions. Most are driven by events: a handler changes the state and fires LevelGoalUpdateEvent
 * so that listeners ask again, while a dropped item is reported by a direct call. Subscriptions
 * outlast a level until RemoveEvents, so it must be called before other goals take over. What lost
 * the level is shared in GoalsConfigManager::FailedGoalType.
 */
#include "framework/levels/level_goals.h"

#include <algorithm>

#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "framework/util/helper.h"

LevelMainGoal::LevelMainGoal(const LevelSettings* level) {
    // Without a level the target stays 0, and a score of 0 already meets it.
    if (!level) return;
    _targetScore = level->GoalTargetValue;
    _goalType = Helper::ConvertLevelGoalTypeFromConfig(level->MainGoalType);
}

void LevelMainGoal::SetScore(int score) {
    _score = score;
    EventsController::Fire(LevelGoalUpdateEvent{Type()});
}

void LevelAdditionalGoal::SetFailed(bool failed) {
    // The exchange stores the new flag and yields the old one, so listeners hear of a change but
    // not of a second failure in a row.
    if (std::exchange(_isFailed, failed) != failed) EventsController::Fire(LevelGoalUpdateEvent{Type()});
}

void LevelAdditionalGoal::Fail() {
    SetFailed(true);
    // An inactive goal gets its flag too but is never named as the cause. The check for None keeps
    // the first cause when several goals fail.
    if (IsActiveOnLevel() && GoalsConfigManager::FailedGoalType == LevelGoalType::None) GoalsConfigManager::FailedGoalType = Type();
}

ItemsDropGoal::ItemsDropGoal(const LevelSettings* level) : isActive(level && level->ItemDropGoal) {}

SpecialRequestsFailGoal::SpecialRequestsFailGoal(const LevelSettings* level) : isActive(level && level->FailedRequestGoal) {
    // Subscribes even if the goal isn't active on this level; Fail() tells the two cases apart.
    if (level) EventsController::Subscribe<&SpecialRequestsFailGoal::OnRequestFailed>(this);
}

void SpecialRequestsFailGoal::RemoveEvents() { EventsController::Unsubscribe<&SpecialRequestsFailGoal::OnRequestFailed>(this); }

void SpecialRequestsFailGoal::OnRequestFailed(const GoalRequestFailed& event) {
    if (event.isSpecial) Fail();
}

RequestsFailedGoal::RequestsFailedGoal(const LevelSettings* level) : isActive(level && level->ExpireRequestGoal) {
    if (level) EventsController::Subscribe<&RequestsFailedGoal::OnRequestFailed>(this);
}

void RequestsFailedGoal::RemoveEvents() { EventsController::Unsubscribe<&RequestsFailedGoal::OnRequestFailed>(this); }

void RequestsFailedGoal::OnRequestFailed(const GoalRequestFailed& event) {
    if (!event.isForgiven) Fail();
}

InspectorGoal::InspectorGoal() { EventsController::Subscribe<&InspectorGoal::OnInspectorFailed>(this); }
void InspectorGoal::RemoveEvents() { EventsController::Unsubscribe<&InspectorGoal::OnInspectorFailed>(this); }

// He has the last word on what lost the level.
void InspectorGoal::OnInspectorFailed(const GoalIspectorFailed&) {
    SetFailed(true);
    // Overwrites a cause that is already there, which Fail() would leave alone.
    GoalsConfigManager::FailedGoalType = LevelGoalType::Inspector;
}

GuestsServedGoal::GuestsServedGoal(int guestCount, int tutorGuestCount) : _totalGuestsOnLevel(guestCount + tutorGuestCount) {}

void GuestsServedGoal::Start() { EventsController::Subscribe<&GuestsServedGoal::OnGuestServed>(this); }
void GuestsServedGoal::RemoveEvents() { EventsController::Unsubscribe<&GuestsServedGoal::OnGuestServed>(this); }
void GuestsServedGoal::OnGuestServed(const GoalGuestServed&) { SetGuestsServed(_guestsServed + 1); }

void GuestsServedGoal::SetGuestsServed(int guests) {
    _guestsServed = guests;
    EventsController::Fire(LevelGoalUpdateEvent{Type()});
}

void GuestsServedGoal::SetGuestsCheckedIn(int guests) {
    _guestsCheckedIn = guests;
    EventsController::Fire(GuestCheckedInEvent{});
}

// Guests already served stay counted. With 10 of 10 served and no regular guests, 3 more make
// GuestsToCome() 3, so this goal no longer ends the level.
void GuestsServedGoal::AddExtraResources(int guests) {
    _totalGuestsOnLevel += guests;
    SetGuestsCheckedIn(_guestsCheckedIn);  // the guest counter shows the new total
}

// Regular guests count too: 8 in total plus 2 regular minus 10 served leaves 0. Then the level
// ends here only if the main goal is still unmet.
bool GuestsServedGoal::IsFinishingLevel() const { return GuestsToCome() <= 0 && !GoalsConfigManager::LevelMainGoal->IsGoalComplete(); }
