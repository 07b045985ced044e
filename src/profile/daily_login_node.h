#pragma once

#include "engine/base/date_time.h"
#include "framework/config/reward_configs.h"
#include "profile/profile_node.h"

struct DailyLoginContainer {
    int CurrentDay = 0;  // of the streak, the next one to claim; 0: never claimed
    DateTime LastLoginDate;

    DESCRIBE(DailyLoginContainer, (), (CurrentDay, LastLoginDate))
};

// How many days in a row the player came, and the gift for it. A day begins at midnight.
class DailyLoginNode : public ProfileNode<DailyLoginContainer, DailyLoginNode> {
public:
    static DailyLoginContainer GetDefaultData();
    static void Join(DailyLoginContainer& ours, const DailyLoginContainer& theirs);

    // Whose gift is next: the first one's again after a day was missed, and after the last one.
    static int CurrentDay();
    // Gives it. None if there is nothing to take yet.
    static const DailyLoginConfig::DailyLoginInfo* TakeGift();
    // After a clock that was wrong: it neither breaks the row nor makes the player wait.
    static void FollowClock();
};
