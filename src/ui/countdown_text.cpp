#include "ui/countdown_text.h"

#include "engine/ui/localization.h"

namespace {

std::string Part(int number, const char* unit) { return std::to_string(number) + Localization::Get(std::string("FreeGemsWindowTab/") + unit); }

}  // namespace

std::string CountdownText(TimeSpan left) {
    if (left.TotalMinutes() < 1) return Part(left.Seconds(), "Seconds");
    if (left.TotalHours() < 1) return Part(left.Minutes(), "Minutes") + " " + Part(left.Seconds(), "Seconds");
    if (left.TotalDays() < 1) return Part(left.Hours(), "Hours") + " " + Part(left.Minutes(), "Minutes");
    return Part(left.Days(), "Days") + " " + Part(left.Hours(), "Hours");
}

std::string DurationText(TimeSpan duration) {
    if (duration.Hours() == 0) return Localization::Format("LivesTab/Mins", duration.Minutes());
    if (duration.Minutes() == 0) return Localization::Format("LivesTab/HoursTime", duration.Hours());
    return Localization::Format("LivesTab/HoursMins", duration.Hours(), duration.Minutes());
}
