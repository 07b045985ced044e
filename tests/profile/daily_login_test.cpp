/*
 * Moves the clock through days of login gifts and checks how many gems each visit brings. Take
 * measures the difference in the balance, so 0 stands for no gift and 1 to 3 for the day of the
 * row, as each day of the table pays its own number.
 */
#include "profile/balance_node.h"
#include "profile/daily_login_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"

namespace {

// Three days with one, two and three gems.
class DailyLoginTest : public ProfileTest {
protected:
    DailyLoginTest() {
        // Registered first, because Main() is filled with rows just below.
        Assets::Add(std::make_unique<DailyLoginConfigManager>(), "Configs/DailyLoginConfigManager");
        ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationUnlocked = true;
        ProgressNode::Save();
        for (int day = 1; day <= 3; day++) DailyLoginConfigManager::Main().DailyLogins.push_back({day, {}, {{ResourceType::Gems, day}}});
    }

    static int Take() {
        const int before = BalanceNode::GetResourceCount(ResourceType::Gems);
        DailyLoginNode::TakeGift();
        return BalanceNode::GetResourceCount(ResourceType::Gems) - before;
    }
};

}  // namespace

TEST_F(DailyLoginTest, EachDayBringsItsGiftOnceAndWhoMissesOneBeginsAnew) {
    struct Visit {
        int hoursLater, gems;
    };
    // The first one is at noon.
    for (const Visit& visit : {Visit{0, 1}, {0, 0}, {11, 0}, {2, 2}, {22, 0}, {1, 3}, {24, 1}, {24, 2}, {48, 1}, {47, 2}, {24 * 30, 1}}) {
        // Calendar days count, not hours: 11 hours after noon it is 23:00 and there is nothing, 2
        // hours later it is the next day. The 47 hours lead from midnight to 23:00 of the
        // following day and still continue the row, while 48 skip a day.
        Restart(TimeSpan::FromHours(visit.hoursLater));
        EXPECT_EQ(DailyLoginConfigManager::ReadyToReceive(), visit.gems > 0);
        EXPECT_EQ(Take(), visit.gems) << "on " << DeviceTime::Now().ToString();
    }
}

TEST_F(DailyLoginTest, TheGiftAndItsDayAreSavedTogether) {
    ProfileManager::SaveAndWait();
    EXPECT_EQ(Take(), 1);
    ProfileManager::Forget();  // killed before anything was written
    EXPECT_EQ(Take(), 1);
    ProfileManager::SaveAndWait();
    ProfileManager::Forget();
    EXPECT_EQ(Take(), 0);
    // 20 to begin with and 1 from the gift: the one lost with the unsaved profile isn't counted
    // twice.
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), 21);
}

TEST_F(DailyLoginTest, AWrongClockNeitherBreaksTheRowNorMakesThePlayerWait) {
    struct Case {
        int days, hoursToWait;
    };
    // A date 40 days back pays at once. One 40 days ahead pays after the next midnight, as 13
    // hours after noon it is 01:00. Both bring the second gift, so the row goes on.
    for (const Case& wrong : {Case{-40, 0}, {40, 13}}) {
        DailyLoginNode::Data() = {2, DeviceTime::Now().Date().AddDays(wrong.days)};
        DailyLoginNode::FollowClock();
        DeviceTime::Shift(TimeSpan::FromHours(wrong.hoursToWait));
        EXPECT_EQ(Take(), 2) << wrong.days;
    }
}

TEST_F(DailyLoginTest, ADayWithoutAGiftDoesNotCount) {
    // Now no entry is left for day 1.
    DailyLoginConfigManager::Main().DailyLogins[0].Day = 9;
    EXPECT_EQ(Take(), 0);
    EXPECT_EQ(DailyLoginNode::Data().CurrentDay, 0);
}
