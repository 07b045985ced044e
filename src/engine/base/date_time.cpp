/*
 * Does the arithmetic and the text forms of time spans and calendar dates, and answers what the
 * device's clocks say. Both types hold a count of 100 ns ticks, and calendar parts are worked out
 * from it when asked for. The parsers share small readers that cut what they understood off the
 * front of the text, and they store a result only once the whole text has passed. The clocks come
 * from the system unless a set device stands in, which then moves on with Clock::Real. JSON uses
 * the same ToString and Parse.
 */
#include "engine/base/date_time.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/core/clock.h"
#include "engine/core/register.h"

namespace {

constexpr std::int64_t TicksPerDay = 86400 * TimeSpan::TicksPerSecond;
// Counted from 1 January of year 1, which is tick 0, to the day where sys_days start; it turns one
// count into the other.
constexpr int DaysBefore1970 = 719162;
constexpr std::int64_t UnixStart = DaysBefore1970 * TicksPerDay;
constexpr std::int64_t LastTick = 3652059 * TicksPerDay - 1;  // the end of the year 9999

std::chrono::year_month_day Calendar(std::int64_t ticks) {
    using namespace std::chrono;
    // The division drops the time of day. Tick 0 becomes day -719162, the first of year 1. Ticks
    // must not be negative: division rounds towards zero and would give the day after.
    return year_month_day(sys_days(days(ticks / TicksPerDay - DaysBefore1970)));
}

// Reads the next number of a text, which has no sign.
bool TakeNumber(std::string_view& text, int& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The error has to be looked at first: from_chars fails on an empty text, which has no text[0]
    // to test. The digit test turns away a minus, which from_chars would accept.
    if (error != std::errc() || !std::isdigit(static_cast<unsigned char>(text[0]))) return false;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return true;
}

// Cuts the character off only if it is there, so callers can also use it to try optional ones.
bool Take(std::string_view& text, char c) {
    if (text.empty() || text[0] != c) return false;
    text.remove_prefix(1);
    return true;
}

// ".5" is half a second: the digits after the point, as ticks.
bool TakeFraction(std::string_view& text, std::int64_t& ticks) {
    // No point at all is fine and adds nothing, but a point needs at least one digit after it.
    if (!Take(text, '.')) return true;
    std::int64_t unit = TimeSpan::TicksPerSecond / 10;
    if (text.empty() || !std::isdigit(static_cast<unsigned char>(text[0]))) return false;
    // ".25" adds 2 * 1,000,000 + 5 * 100,000 = 2,500,000 ticks. After seven digits unit is 0, so
    // further ones are read but don't count.
    for (; !text.empty() && std::isdigit(static_cast<unsigned char>(text[0])); text.remove_prefix(1), unit /= 10) ticks += (text[0] - '0') * unit;
    return true;
}

bool IsDate(int year, int month, int day) {
    return year >= 1 && year <= 9999 && month <= 12 && day <= 31 &&  // the calendar's own numbers would wrap round
           std::chrono::year_month_day(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)), std::chrono::day(static_cast<unsigned>(day))).ok();
}

// Has no lower bounds because TakeNumber lets no negative number through.
bool IsTime(int hour, int minute, int second) { return hour < 24 && minute < 60 && second < 60; }

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    // Clamped before rounding, since llround has no defined result for what doesn't fit into 64
    // bits. The limit there is about 9.22e18.
    return TimeSpan(static_cast<std::int64_t>(std::llround(std::clamp(seconds * TicksPerSecond, -9.2e18, 9.2e18))));
}

std::string TimeSpan::ToString() const {
    // The parts are taken from the positive length, so that the sign stands once, in front: -90
    // seconds is "-00:01:30".
    const std::int64_t size = ticks < 0 ? -ticks : ticks;
    const TimeSpan positive(size);
    char text[48];
    int length = std::snprintf(text, sizeof text, "%s", ticks < 0 ? "-" : "");
    if (positive.Days()) length += std::snprintf(text + length, sizeof text - static_cast<std::size_t>(length), "%d.", positive.Days());
    length += std::snprintf(text + length, sizeof text - static_cast<std::size_t>(length), "%02d:%02d:%02d", positive.Hours(), positive.Minutes(), positive.Seconds());
    if (size % TicksPerSecond) std::snprintf(text + length, sizeof text - static_cast<std::size_t>(length), ".%07lld", static_cast<long long>(size % TicksPerSecond));
    return text;
}

bool TimeSpan::Parse(std::string_view text, TimeSpan& span) {
    const bool negative = Take(text, '-');
    int days = 0, hours, minutes, seconds;
    std::int64_t fraction = 0;
    if (!TakeNumber(text, hours)) return false;
    // Only the point tells that the first number was days: in "1.02:03:04" the 1 is read as hours,
    // moved to days, and 02 is read as the hours.
    if (Take(text, '.')) {
        days = hours;
        if (!TakeNumber(text, hours)) return false;
    }
    if (!Take(text, ':') || !TakeNumber(text, minutes) || !Take(text, ':') || !TakeNumber(text, seconds) || !TakeFraction(text, fraction) || !text.empty()) return false;
    constexpr std::int64_t MostDays = std::numeric_limits<std::int64_t>::max() / TicksPerDay;
    // MostDays is 10675199. That number itself is refused too, which leaves room for the time of
    // day, so the ticks can't overflow.
    if (!IsTime(hours, minutes, seconds) || days >= MostDays) return false;
    const std::int64_t ticks = TimeSpan(days, hours, minutes, seconds).Ticks() + fraction;
    span = TimeSpan(negative ? -ticks : ticks);
    return true;
}

// Doesn't check its numbers; the parsers ask IsDate and IsTime before they come here.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    using namespace std::chrono;
    const sys_days date = std::chrono::year(year) / static_cast<unsigned>(month) / static_cast<unsigned>(day);
    ticks = (date.time_since_epoch().count() + DaysBefore1970) * TicksPerDay + TimeSpan(hour, minute, second).Ticks();
}

DateTime DateTime::FromUnixSeconds(double seconds) { return DateTime(UnixStart) + TimeSpan::FromSeconds(seconds); }
double DateTime::UnixSeconds() const { return TimeSpan(ticks - UnixStart).TotalSeconds(); }

int DateTime::Year() const { return static_cast<int>(Calendar(ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(ticks).day())); }
// Tick 0 is a midnight, so what is left over from whole days is the time of day.
DateTime DateTime::Date() const { return DateTime(ticks - ticks % TicksPerDay); }

DateTime operator+(DateTime a, TimeSpan b) {
    std::int64_t ticks = 0;
    // A sum beyond 64 bits has wrapped round, so the sign of b tells which end of the calendar was
    // passed. Sums that fit can still lie outside it, hence the clamp below.
    if (__builtin_add_overflow(a.ticks, b.Ticks(), &ticks)) ticks = b.Ticks() < 0 ? 0 : LastTick;
    return DateTime(std::clamp<std::int64_t>(ticks, 0, LastTick));
}

std::string DateTime::ToString() const {
    char fraction[12];
    std::snprintf(fraction, sizeof fraction, ".%07lld", static_cast<long long>(ticks % TimeSpan::TicksPerSecond));
    return Format("yyyy-MM-ddTHH:mm:ss") + fraction;
}

std::string DateTime::Format(std::string_view pattern) const {
    const auto part = [&](char letter) {
        switch (letter) {
            case 'y': return Year();
            case 'M': return Month();
            case 'd': return Day();
            case 'H': return Hour();
            case 'm': return Minute();
            case 's': return Second();
            default:  return -1;
        }
    };
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        // Takes a run of one repeated letter, whose length is the least number of digits: on the
        // 5th, "d" gives 5 and "dd" gives 05. For the last run the search finds nothing and
        // returns npos, which min turns into the pattern's end.
        const std::size_t end = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size());
        const int length = static_cast<int>(end - i);
        const int value = part(pattern[i]);
        char number[16];
        std::snprintf(number, sizeof number, "%0*d", length, pattern[i] == 'y' && length == 2 ? value % 100 : value);
        // Only letters that part doesn't know give -1, so an hour of 0 is still printed, while the
        // T in ToString's pattern is copied.
        text += value < 0 ? std::string(pattern.substr(i, end - i)) : number;
        i = end;
    }
    return text;
}

bool DateTime::Parse(std::string_view text, DateTime& time) {
    int year, month, day, hour = 0, minute = 0, second = 0;
    std::int64_t fraction = 0;
    if (!TakeNumber(text, year) || !Take(text, '-') || !TakeNumber(text, month) || !Take(text, '-') || !TakeNumber(text, day)) return false;
    // A date alone means its midnight. Once a T or a space follows, hours, minutes and seconds
    // must all be there.
    if (Take(text, 'T') || Take(text, ' ')) {
        if (!TakeNumber(text, hour) || !Take(text, ':') || !TakeNumber(text, minute) || !Take(text, ':') || !TakeNumber(text, second) || !TakeFraction(text, fraction))
            return false;
    }
    // May be there or not and changes nothing. An offset such as "+01:00" stays in the text and
    // fails the next check.
    Take(text, 'Z');
    if (!text.empty() || !IsDate(year, month, day) || !IsTime(hour, minute, second)) return false;
    time = DateTime(year, month, day, hour, minute, second) + TimeSpan(fraction);
    return true;
}

bool DateTime::ParseHttp(std::string_view text, DateTime& time) {
    static constexpr std::array<std::string_view, 12> months{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    // The weekday before the comma is skipped without comparing it to the date.
    const std::size_t comma = text.find(", ");
    if (comma == std::string_view::npos) return false;
    text.remove_prefix(comma + 2);
    int day, year, hour, minute, second;
    // At least four characters must be left, or cutting off the month's three below would run past
    // the end.
    if (!TakeNumber(text, day) || !Take(text, ' ') || text.size() < 4) return false;
    const auto month = std::find(months.begin(), months.end(), text.substr(0, 3));
    text.remove_prefix(3);
    if (month == months.end() || !Take(text, ' ') || !TakeNumber(text, year) || !Take(text, ' ') || !TakeNumber(text, hour) || !Take(text, ':') ||
        !TakeNumber(text, minute) || !Take(text, ':') || !TakeNumber(text, second) || text != " GMT")
        return false;
    // "Dec" is found at index 11 and becomes month 12.
    const int monthNumber = static_cast<int>(month - months.begin()) + 1;
    if (!IsDate(year, monthNumber, day) || !IsTime(hour, minute, second)) return false;
    time = DateTime(year, monthNumber, day, hour, minute, second);
    return true;
}

namespace {
// A device of our own, for scripted runs and tests: its clocks follow the game's real time from the moment of Set.
struct SetDevice {
    DateTime utc;
    double uptime;
    TimeSpan zone;
    double since;
};
std::optional<SetDevice> device;

// Needs a set device; callers test for one first.
double SinceSet() { return Clock::Real() - device->since; }

double SystemClock(clockid_t clock) {
    timespec time{};
    ::clock_gettime(clock, &time);
    // For today's calendar time a double is exact to about a quarter of a microsecond, so the last
    // digit of the ticks isn't reliable.
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}
}  // namespace

// A set device keeps its starting values and adds the time since then: set at real time 20 with an
// uptime of 100, it reports 105 at 25.
DateTime DeviceTime::UtcNow() { return device ? device->utc + TimeSpan::FromSeconds(SinceSet()) : DateTime::FromUnixSeconds(SystemClock(CLOCK_REALTIME)); }
DateTime DeviceTime::Now() { return UtcNow() + ZoneOffset(); }
double DeviceTime::UptimeSeconds() { return device ? device->uptime + SinceSet() : SystemClock(CLOCK_BOOTTIME); }

TimeSpan DeviceTime::ZoneOffset() {
    if (device) return device->zone;
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    ::localtime_r(&now, &local);
    // tm_gmtoff counts seconds east of UTC, summer time included: 3600 becomes 01:00:00.
    return TimeSpan::FromSeconds(static_cast<double>(local.tm_gmtoff));
}

void DeviceTime::Set(DateTime utc, double uptime, TimeSpan zoneOffset) { device = {utc, uptime, zoneOffset, Clock::Real()}; }
void DeviceTime::Shift(TimeSpan by) {
    // Without a set device the present readings become one first, so uptime and zone carry on from
    // where they were and only the date jumps.
    if (!device) Set(UtcNow(), UptimeSeconds(), ZoneOffset());
    device->utc = device->utc + by;
}
void DeviceTime::Reset() { device.reset(); }

namespace value_types {

template <class T>
void MakeTime(ValueType& type, const char* name, const char* example) {
    // Each T has its own copy, so the two types keep separate examples. The read function captures
    // nothing and reaches the example through this.
    static const char* like;
    like = example;
    MakeWhole<T>(type);
    type.name = name;
    type.read = [](const ValueType&, void* value, const Json& json, Reading& reading) {
        // The type is tested first because get would throw on anything but a string. When Parse
        // fails, the value stays as it was.
        if (!json.is_string() || !T::Parse(json.get<std::string>(), *static_cast<T*>(value)))
            reading.Fail("expected a time such as \"" + std::string(like) + "\", not " + json.dump());
    };
    type.write = [](const ValueType&, const void* value, Json& json) { json = static_cast<const T*>(value)->ToString(); };
}

void Make<DateTime>::Type(ValueType& type) { MakeTime<DateTime>(type, "date", "2026-12-22T23:37:16"); }
void Make<TimeSpan>::Type(ValueType& type) { MakeTime<TimeSpan>(type, "time span", "1.02:03:04"); }

}  // namespace value_types
