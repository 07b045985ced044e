/*
 * Turns time spans into localized text in three styles. TotalMinutes() and its like measure the
 * whole span and choose the format; Minutes() and its like give just that unit's share and fill it
 * in.
 */
#include "ui/countdown_text.h"

#include "engine/ui/localization.h"

namespace {

std::string Unit(const char* unit) { return Localization::Get(std::string("FreeGemsWindowTab/") + unit); }
std::string Part(int number, const char* unit) { return std::to_string(number) + Unit(unit); }

}  // namespace

std::string CountdownText(TimeSpan left) {
    // The first limit that the span stays under decides. 260 seconds are over a minute but under
    // an hour: "4m 20s". 27 hours are over a day: "1 d 3h".
    if (left.TotalMinutes() < 1) return Part(left.Seconds(), "Seconds");
    if (left.TotalHours() < 1) return Part(left.Minutes(), "Minutes") + " " + Part(left.Seconds(), "Seconds");
    if (left.TotalDays() < 1) return std::to_string(left.Hours()) + " " + Unit("Hours") + " " + Part(left.Minutes(), "Minutes");
    return std::to_string(left.Days()) + " " + Unit("Days") + " " + Part(left.Hours(), "Hours");
}

std::string FullCountdownText(TimeSpan left) {
    const std::string minutesAndSeconds =
        Localization::Format("UpgradesWindowTab/MinLong", left.Minutes()) + " " + Localization::Format("UpgradesWindowTab/SecLong", left.Seconds());
    // Hours are left out when zero, minutes and seconds never are.
    return left.Hours() <= 0 ? minutesAndSeconds : Localization::Format("UpgradesWindowTab/HourLong", left.Hours()) + " " + minutesAndSeconds;
}

std::string DurationText(TimeSpan duration) {
    // Seconds are dropped, and a zero part is left out: 60 minutes give hours only, 90 give both.
    // Below a minute it shows 0 minutes.
    if (duration.Hours() == 0) return Localization::Format("LivesTab/Mins", duration.Minutes());
    if (duration.Minutes() == 0) return Localization::Format("LivesTab/HoursTime", duration.Hours());
    return Localization::Format("LivesTab/HoursMins", duration.Hours(), duration.Minutes());
}
