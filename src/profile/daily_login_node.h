#pragma once

#include "engine/base/date_time.h"
#include "profile/profile_node.h"

struct DailyLoginContainer {
    int CurrentDay = 0;  // of the streak, the next one to claim; 0: never claimed
    DateTime LastLoginDate;

    DESCRIBE(DailyLoginContainer, (), (CurrentDay, LastLoginDate))
};

// How many days in a row the player came. The daily-login window counts.
class DailyLoginNode : public ProfileNode<DailyLoginContainer, DailyLoginNode> {
public:
    static DailyLoginContainer GetDefaultData();
};
