/*
 * Keeps the next day of the streak and the date of the last gift. CurrentDay turns the stored day
 * into one the table has, and TakeGift pays for it, then stores the day after.
 */
#include "profile/daily_login_node.h"

#include <algorithm>

#include "engine/core/register.h"
#include "framework/time/time_helper.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/skins_manager.h"

REGISTER(DailyLoginContainer);

void DailyLoginNode::Join(DailyLoginContainer& ours, const DailyLoginContainer& theirs) {
    const bool isLater = theirs.LastLoginDate > ours.LastLoginDate && theirs.LastLoginDate <= TimeHelper::Now();
    if (theirs.CurrentDay > 0 && isLater) ours = theirs;  // one gift a day, whichever phone gave it
}

DailyLoginContainer DailyLoginNode::GetDefaultData() {
    const DateTime now = TimeHelper::Now();
    return {0, now - TimeSpan(now.Hour(), 0, 0)};
}

int DailyLoginNode::CurrentDay() {
    const int day = Data().CurrentDay, days = static_cast<int>(DailyLoginConfigManager::Main().DailyLogins.size());
    // TakeGift stores the start of its day: after a gift on Monday at 18:00, Tuesday evening is
    // still less than two days away, and on Wednesday the row is broken.
    const bool hasMissedOne = (TimeHelper::Now() - Data().LastLoginDate).TotalDays() >= 2;
    return hasMissedOne || day <= 0 || day > days ? 1 : day;
}

const DailyLoginConfig::DailyLoginInfo* DailyLoginNode::TakeGift() {
    const int day = CurrentDay();
    const DailyLoginConfig::DailyLoginInfo* gift = DailyLoginConfigManager::Get(day);
    if (!gift || !DailyLoginConfigManager::ReadyToReceive()) return nullptr;
    for (const ResourceRewardInfo& resource : gift->Resources) BalanceNode::AddResource(resource.Value, resource.Type);
    for (const BoosterGiftSettings& booster : gift->Boosters) BoostersNode::AddBooster(booster.Type, booster.Amount, booster.Time);
    SkinsManager::OnDailyLogin(day);
    const DateTime now = TimeHelper::Now();
    Data() = {day + 1, now - TimeSpan(now.Hour(), now.Minute(), 0)};
    Save();
    return gift;
}

void DailyLoginNode::FollowClock() {
    const DateTime today = TimeHelper::Now().Date();
    // A date in the future becomes today, one from last week yesterday, so CurrentDay sees less
    // than two days and keeps the streak.
    Data().LastLoginDate = std::clamp(Data().LastLoginDate, today.AddDays(-1), today);
}
