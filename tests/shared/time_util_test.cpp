/*
 * Checks how time spans are written as clocks and how times are kept in whole milliseconds.
 */
#include "shared/time_util.h"

#include <gtest/gtest.h>

TEST(TimeUtilTest, CountdownsReadLikeClocks) {
    // Without a field for days, 2 days and 1 hour read as 49 hours. A negative span has a minus on
    // each part that isn't zero.
    const struct {
        TimeSpan span;
        const char *time, *days;
    } cases[] = {
        {TimeSpan(0, 0, 0), "00:00:00", "0:00:00:00"},
        {TimeSpan(2, 1, 5, 9), "49:05:09", "2:01:05:09"},
        {TimeSpan(-(TimeSpan(1, 5, 9).Ticks())), "-01:-05:-09", "0:-01:-05:-09"},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(TimeUtil::FromSpan(one.span).FormattedTime(), one.time);
        EXPECT_EQ(TimeUtil::FromSpan(one.span).FormattedTimeDays(), one.days);
    }
}

TEST(TimeUtilTest, CountsInWholeMilliseconds) {
    EXPECT_EQ(TimeUtil::FromSeconds(1.2345f).Milliseconds(), 1235);
    EXPECT_EQ(TimeUtil::FromSeconds(-1.5f).ToString(), "(-1500)");
    // 1001 * 0.5 is 500.5, and the half is dropped.
    EXPECT_EQ((TimeUtil::FromMsLong(1001) * 0.5f).Milliseconds(), 500);
    EXPECT_EQ(TimeUtil::FromHours(2) - TimeUtil::FromMinutes(119), TimeUtil::FromSeconds(60));
}
