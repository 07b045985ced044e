#include "profile/lives_node.h"

#include "events/records/economy_events.h"
#include "profile/immortality_node.h"
#include "profile/node_timers.h"
#include "profile/profile_world.h"

class LivesTest : public ProfileTest {
protected:
    static TimeSpan Due() { return LivesNode::Data().LiveTimer->LeftTime(); }

    // So many lives, the next of which fell due so many seconds before the game starts again.
    void StartOverdue(int lives, int seconds) {
        LivesNode::DropLive();
        LivesNode::Data().Lives = lives;
        LivesNode::Save();
        Restart(TimeSpan::FromSeconds(1800 + seconds));
    }
};

TEST_F(LivesTest, ALostLevelTakesALifeAndTimeBringsItBack) {
    const Heard<LivesAmountChangedEvent> heard;
    LivesNode::DropLive();
    EXPECT_EQ(LivesNode::Lives(), 4);
    EXPECT_NEAR(Due().TotalSeconds(), 1800, 1);
    Pass(TimeSpan::FromSeconds(1700));
    EXPECT_EQ(LivesNode::Lives(), 4);
    Pass(TimeSpan::FromSeconds(101));
    EXPECT_EQ(LivesNode::Lives(), 5);
    EXPECT_EQ(LivesNode::Data().LiveTimer, nullptr);
    EXPECT_EQ(heard.events.size(), 2u);

    LivesNode::DropLive();
    LivesNode::RestoreDroppedLive();
    LivesNode::AddLive();
    EXPECT_EQ(LivesNode::Lives(), 5);
    for (int i = 0; i < 7; i++) LivesNode::DropLive();
    EXPECT_EQ(LivesNode::Lives(), 0);
}

// Lives come back while the game is closed, and what has passed of the next one's time counts.
TEST_F(LivesTest, LivesThatFellDueWhileClosedComeAtTheStart) {
    const struct {
        int lives, overdue;  // seconds
        int after;
        double nextDue;  // seconds, 0 for none
    } cases[] = {{1, 4000, 4, 1400}, {4, 100, 5, 0}, {3, 10, 4, 1800}, {0, 100'000, 5, 0}, {0, 3600, 3, 1800}};
    for (const auto& one : cases) {
        LivesNode::Reset();
        StartOverdue(one.lives, one.overdue);
        EXPECT_EQ(LivesNode::Lives(), one.after) << one.lives << " lives, " << one.overdue << " s late";
        if (one.nextDue > 0) EXPECT_NEAR(Due().TotalSeconds(), one.nextDue, 3) << one.overdue;
        else EXPECT_EQ(LivesNode::Data().LiveTimer, nullptr);
    }
}

TEST_F(LivesTest, EventLivesAreCountedApart) {
    LivesNode::DropEventLive();
    EXPECT_EQ(LivesNode::EventLives(), 2);
    EXPECT_EQ(LivesNode::Lives(), 5);
    Pass(TimeSpan::FromSeconds(600));
    EXPECT_EQ(LivesNode::EventLives(), 3);
}

TEST_F(LivesTest, UnlimitedLivesTakeNoneAndCanBeProlonged) {
    const Heard<InfinityLivesTimerChangedEvent> heard;
    LivesNode::DropLive();
    ImmortalityNode::BecomeImmortal(700);
    EXPECT_EQ(LivesNode::Lives(), 5);
    Pass(TimeSpan::FromSeconds(99));
    LivesNode::DropLive();
    EXPECT_EQ(LivesNode::Lives(), 5);
    ImmortalityNode::BecomeImmortal(3600);
    EXPECT_NEAR(ImmortalityNode::ImmortalLeftTime().Seconds(), 4200, 2);
    EXPECT_TRUE(heard.events.back().IsAvailable);

    Restart(TimeSpan::FromSeconds(4201));
    EXPECT_FALSE(ImmortalityNode::IsImmortal());
    EXPECT_FALSE(heard.events.back().IsAvailable);
    EXPECT_TRUE(heard.events.back().Timer.IsZero());
}

// The countdown is told once a second, however often the game was started.
TEST_F(LivesTest, CountdownsAreToldOnceASecond) {
    LivesNode::DropLive();
    Restart();
    Restart();
    const Heard<LiveTimerChangedEvent> heard;
    Run(3);
    EXPECT_NEAR(static_cast<double>(heard.events.size()), 3, 1);
}

TEST_F(LivesTest, AnyPeriodEndsTheWait) {
    const DateTime now = Start;
    EXPECT_EQ(node_timers::Restore(0, 5, now, {}, now.AddDays(1)).count, 5);
    EXPECT_EQ(node_timers::Restore(0, 5, DateTime::MinValue(), TimeSpan(1), now).count, 5);
    EXPECT_EQ(node_timers::Restore(0, 5, now.AddDays(1), TimeSpan(0, 1, 0), now).count, 1);
}
