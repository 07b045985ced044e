/*
 * Checks that texts of DateTime and TimeSpan survive reading and writing unchanged, that the date
 * format of HTTP is read, and that malformed texts are refused.
 */
#include "engine/base/date_time.h"

#include <gtest/gtest.h>

TEST(DateTimeTest, TextsComeBackAsTheyWereWritten) {
    // The first and the last time there is, and a leap day; the fraction always has seven digits.
    for (const char* text : {"0001-01-01T00:00:00.0000000", "2024-02-29T23:59:59.5000000", "9999-12-31T23:59:59.9999999"}) {
        DateTime time;
        EXPECT_TRUE(DateTime::Parse(text, time)) << text;
        EXPECT_EQ(time.ToString(), text);
    }
    // A span's fraction is written only if it is not zero, and its days only if there are some.
    for (const char* text : {"00:00:00", "1.02:03:04.5000000", "-00:00:05", "10675198.23:59:59"}) {
        TimeSpan span;
        EXPECT_TRUE(TimeSpan::Parse(text, span)) << text;
        EXPECT_EQ(span.ToString(), text);
    }
    DateTime time;
    EXPECT_TRUE(DateTime::ParseHttp("Tue, 22 Dec 2026 23:37:16 GMT", time));
    EXPECT_EQ(time, DateTime(2026, 12, 22, 23, 37, 16));
}

TEST(DateTimeTest, WhatIsNoTimeIsRefused) {
    const DateTime before(2026, 12, 22);
    DateTime time = before;
    // 257 is 1 modulo 256, so a month or day cut down to a byte before the check would pass as 1.
    for (const char* text : {"", "2026-12", "2025-02-29", "2026-257-01", "2026-01-257", "2026-1-01T24:00:00", "2026-01-01 10:00", "10000-01-01", "2026-01--1", "2026-01-01x"})
        EXPECT_FALSE(DateTime::Parse(text, time)) << text;
    // A refused text must leave the caller's value as it was.
    EXPECT_EQ(time, before);
    TimeSpan span;
    // 2147483647 days are about 1.9e21 units of 100 ns, more than 64 bits can hold.
    for (const char* text : {"", "5", "1:2", "00:60:00", "25:00:00", "2147483647.00:00:00", "00:00:00.", "--1:00:00"}) EXPECT_FALSE(TimeSpan::Parse(text, span)) << text;
}
