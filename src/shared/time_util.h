/*
 * Wraps a TimeSpan with conversions, arithmetic and text forms. Minutes and hours go through
 * FromSeconds and then FromMsLong, so they share its rounding to whole milliseconds.
 */
#pragma once

#include <string>

#include "engine/base/date_time.h"

// A length of time as timers and countdowns carry it.
struct TimeUtil {
    TimeSpan Span;

    static TimeUtil FromSpan(TimeSpan span) { return {span}; }
    // A tick is 100 nanoseconds, so 1500 milliseconds become 15,000,000 ticks.
    static TimeUtil FromMsLong(long long milliseconds) { return {TimeSpan(milliseconds * 10'000)}; }
    static TimeUtil FromSeconds(float seconds);  // to the nearest millisecond
    static TimeUtil FromMinutes(float minutes) { return FromSeconds(minutes * 60); }
    static TimeUtil FromHours(float hours) { return FromSeconds(hours * 60 * 60); }
    static TimeUtil Zero() { return {}; }

    // Integer division drops the part below a millisecond: 19,999 ticks give 1.
    long long Milliseconds() const { return Span.Ticks() / 10'000; }
    float Seconds() const { return static_cast<float>(Span.TotalSeconds()); }
    bool IsZero() const { return Span == TimeSpan(); }

    std::string FormattedTime() const;      // "49:05:09": hours, minutes, seconds
    std::string FormattedTimeDays() const;  // "2:01:05:09"
    std::string ToString() const { return "(" + std::to_string(Milliseconds()) + ")"; }

    bool operator==(const TimeUtil&) const = default;
    friend TimeUtil operator+(TimeUtil a, TimeUtil b) { return {a.Span + b.Span}; }
    friend TimeUtil operator-(TimeUtil a, TimeUtil b) { return {a.Span - b.Span}; }
    // Works on whole milliseconds and cuts the fraction off: 1001 ms times 0.5 is 500.5, which
    // becomes 500.
    friend TimeUtil operator*(TimeUtil time, float factor) {
        return FromMsLong(static_cast<long long>(static_cast<float>(time.Milliseconds()) * factor));
    }
};
