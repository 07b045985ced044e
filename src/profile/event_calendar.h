#pragma once

#include "engine/base/date_time.h"

struct GameEventsConfig;

// The week of live events: from one day and hour to another. Days count from Sunday 0.
namespace event_calendar {

int DayOfWeek(DateTime time);
bool InBetweenDaysInclusive(int today, int start, int end);  // a window may reach over the week's end
DateTime GetNextWeekday(DateTime start, int day);            // never the same day: at least one later

// The next time that it is this hour of this day, perhaps today.
DateTime Next(DateTime now, int day, int hour);

bool IsSuitableDateToStartEvent(const GameEventsConfig& config, DateTime now);
bool IsSuitableDateToPrepareEvent(const GameEventsConfig& config, DateTime now);

}  // namespace event_calendar
