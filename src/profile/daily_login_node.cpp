#include "profile/daily_login_node.h"

#include "engine/core/register.h"
#include "framework/time/time_helper.h"

REGISTER(DailyLoginContainer);

DailyLoginContainer DailyLoginNode::GetDefaultData() {
    const DateTime now = TimeHelper::Now();
    return {0, now - TimeSpan(now.Hour(), 0, 0)};
}
