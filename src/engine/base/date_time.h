#pragma once

#include <compare>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// A length of time, in steps of 100 ns.
class TimeSpan {
public:
    static constexpr std::int64_t TicksPerSecond = 10'000'000;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : ticks(ticks) {}
    constexpr TimeSpan(int hours, int minutes, int seconds) : ticks(((hours * 60LL + minutes) * 60 + seconds) * TicksPerSecond) {}
    constexpr TimeSpan(int days, int hours, int minutes, int seconds) : ticks((((days * 24LL + hours) * 60 + minutes) * 60 + seconds) * TicksPerSecond) {}

    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr std::int64_t Ticks() const { return ticks; }
    // Parts of the length, as on a clock; all negative if it is.
    constexpr int Days() const { return static_cast<int>(ticks / (86400 * TicksPerSecond)); }
    constexpr int Hours() const { return static_cast<int>(ticks / (3600 * TicksPerSecond) % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks / (60 * TicksPerSecond) % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(ticks / 10'000 % 1000); }
    // The whole length in one unit.
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalSeconds() const { return static_cast<double>(ticks) / TicksPerSecond; }

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks + b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks - b.ticks); }
    constexpr TimeSpan operator-() const { return TimeSpan(-ticks); }
    auto operator<=>(const TimeSpan&) const = default;

    // "1.02:03:04.5000000": days and the fraction only where there are any.
    std::string ToString() const;
    static bool Parse(std::string_view text, TimeSpan& span);

private:
    std::int64_t ticks = 0;
};

// A day and time of the calendar, in steps of 100 ns since the first day of year 1. The first moment means "unset".
class DateTime {
public:
    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks) : ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static constexpr DateTime MinValue() { return DateTime(); }
    static DateTime FromUnixSeconds(double seconds);
    double UnixSeconds() const;

    constexpr std::int64_t Ticks() const { return ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return static_cast<int>(ticks / (3600 * TimeSpan::TicksPerSecond) % 24); }
    int Minute() const { return static_cast<int>(ticks / (60 * TimeSpan::TicksPerSecond) % 60); }
    int Second() const { return static_cast<int>(ticks / TimeSpan::TicksPerSecond % 60); }
    DateTime Date() const;    // midnight of that day
    TimeSpan TimeOfDay() const { return *this - Date(); }

    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }

    // Stays within the calendar: what would lie before its first moment is that moment.
    friend DateTime operator+(DateTime a, TimeSpan b);
    friend DateTime operator-(DateTime a, TimeSpan b) { return a + -b; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ticks - b.ticks); }
    auto operator<=>(const DateTime&) const = default;

    std::string ToString() const;  // "2026-12-22T23:37:16.0000000", which reads back as the same
    // yyyy, yy, MM, M, dd, d, HH, H, mm, m, ss, s; everything else stands for itself: "yyyy.MM.dd.HH.mm.ss".
    std::string Format(std::string_view pattern) const;
    static bool Parse(std::string_view text, DateTime& time);
    static bool ParseHttp(std::string_view text, DateTime& time);  // "Tue, 22 Dec 2026 23:37:16 GMT"

private:
    std::int64_t ticks = 0;
};

// What the device says. Game rules ask the trusted clock instead. A scripted run sets it.
class DeviceTime {
public:
    static DateTime UtcNow();
    static DateTime Now();              // local
    static TimeSpan ZoneOffset();
    static double UptimeSeconds();      // since the device started, sleep included

    static void Set(DateTime utc, double uptime, TimeSpan zoneOffset);  // from now on it follows the game's real time
    static void Shift(TimeSpan by);                                     // only what the calendar says
    static void Reset();
};
