/*
 * Reckons in days of the week, and in hours on the first and last day, whether an event may run or
 * be prepared and when a given hour of a given day comes next.
 */
#include "profile/event_calendar.h"

#include "framework/config/game_events_config.h"

namespace event_calendar {

constexpr int DaysInWeek = 7;

// The first day of the calendar was a Monday.
int DayOfWeek(DateTime time) { return ((time - DateTime::MinValue()).Days() + 1) % DaysInWeek; }

bool InBetweenDaysInclusive(int today, int start, int end) {
    // With start 5 and end 1 the days 5, 6, 0 and 1 are in, and 3 is out.
    return end < start ? today >= start || today <= end : start <= today && today <= end;
}

DateTime GetNextWeekday(DateTime start, int day) {
    // The added week keeps the remainder from going negative: from day 5 to day 1 it is (1 - 5 +
    // 7) % 7 = 3.
    const int days = (day - DayOfWeek(start) + DaysInWeek) % DaysInWeek;
    return start.AddDays(days == 0 ? DaysInWeek : days);
}

DateTime Next(DateTime now, int day, int hour) {
    const TimeSpan time(hour, 0, 0);
    // At exactly that hour the answer is a week later, so the result lies after now.
    const bool isToday = DayOfWeek(now) == day && now.TimeOfDay() < time;
    return (isToday ? now : GetNextWeekday(now, day)).Date() + time;
}

bool IsSuitableDateToStartEvent(const GameEventsConfig& config, DateTime now) {
    const int today = DayOfWeek(now);
    if (!InBetweenDaysInclusive(today, config.eventStartDay, config.eventEndDay)) return false;
    if (today == config.eventStartDay) return now.Hour() >= config.eventStartHours;
    return today != config.eventEndDay || now.Hour() < config.eventEndHours;
}

bool IsSuitableDateToPrepareEvent(const GameEventsConfig& config, DateTime now) {
    if (IsSuitableDateToStartEvent(config, now)) return false;
    const TimeSpan left = Next(now, config.eventStartDay, config.eventStartHours) - now;
    return left <= TimeSpan(config.eventPreparationTimeHours, 0, 0);
}

}  // namespace event_calendar
