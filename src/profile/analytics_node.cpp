/*
 * Keeps the numbers about the player that analytics and offers rest on, and sends some events when
 * a threshold is met. CheckAfterOffline opens a session: it counts it, then resumes the first-day
 * timer or, for a new profile, starts the windows of 24 and 48 hours. While these run, their
 * timers and the first-day flag decide which events may still go out; their callbacks close them.
 * The other methods change a field of the saved data and save, or work out a group or a time span
 * from it.
 */
#include "profile/analytics_node.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "framework/time/time_helper.h"
#include "profile/join.h"
#include "profile/node_timers.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"

REGISTER(AnalyticsDataContainer);

namespace {

constexpr int FirstDayHours = 24, NewPlayerHours = 48;

// Older versions kept some fields apart from the profile. They move into it when somebody asks for them.
template <class T>
T TakeOver(const char* oldKey, T AnalyticsDataContainer::*field) {
    // While the old key exists, its number replaces the value in the profile. Deleting the key
    // makes this happen once; later calls just return the field. For a bool, any number but 0
    // becomes true.
    T& value = AnalyticsNode::Data().*field;
    if (!StoredSettings::Has(oldKey)) return value;
    value = static_cast<T>(StoredSettings::GetInt(oldKey));
    StoredSettings::Delete(oldKey);
    AnalyticsNode::Save();
    return value;
}

// The pointer to a member picks the counter, so one function serves them all and none is changed
// without a save.
void Count(int AnalyticsDataContainer::*counter, int by = 1) {
    AnalyticsNode::Data().*counter += by;
    AnalyticsNode::Save();
}

// Doesn't save by itself; CheckAfterOffline does so at its end.
void StartNewPlayersWindows() {
    AnalyticsDataContainer& data = AnalyticsNode::Data();
    const DateTime now = TimeHelper::Now();
    LogInfo("*** Play first launch date: " + data.FirstLaunchTime.ToString());
    data.FirstLaunchTime = now;
    LogInfo("*** Start First Day Rewards Counter");
    data.RewardsWatchedEventAvailableTime =
        node_timers::Start(now + TimeSpan::FromHours(FirstDayHours), Bind<&AnalyticsNode::DisableRewardsWatchedInFirstDayEventSending>());
    data.IsFirstDayRewardsEventAvailable = true;
    LogInfo("*** Start User play counter");
    data.NewUserPlayCounter = node_timers::Start(now + TimeSpan::FromHours(NewPlayerHours), Bind<&AnalyticsNode::EndNewUserPlayCounter>());
}

}  // namespace

// Only the event marks and the rating take in the other save. Sums, counters, dates and timers
// stay ours.
void AnalyticsNode::Join(AnalyticsDataContainer& ours, const AnalyticsDataContainer& theirs) {
    join::Marks(ours.EventsCollection, theirs.EventsCollection);
    join::Any(ours.IsRated, theirs.IsRated);
}

void AnalyticsNode::SetPushEnabled(bool on) {
    Data().EnablePush = on;
    EventsController::Fire(NotificationStateChangedEvent{on});
    Save();
}

bool AnalyticsNode::PlayerRatedGamePref() { return TakeOver("PlayerRatedGame", &AnalyticsDataContainer::IsRated); }

void AnalyticsNode::SetPlayerRatedGamePref(bool rated) {
    Data().IsRated = rated;
    Save();
}

int AnalyticsNode::PlayerRateShowCounterPref() { return TakeOver("PlayerRateShow", &AnalyticsDataContainer::RateUpCounter); }

void AnalyticsNode::SetPlayerRateShowCounterPref(int count) {
    Data().RateUpCounter = count;
    Save();
}

void AnalyticsNode::PlayerRatedGame() { SetPlayerRatedGamePref(true); }
// Leaves IsRated alone, so the game still counts as not rated.
void AnalyticsNode::PlayerBadRate() { Count(&AnalyticsDataContainer::RateUpCounter); }

bool AnalyticsNode::CheckForEvent(const std::string& eventKey) {
    // An unknown key is inserted here with 0. The first call for "x" thus returns false and stores
    // 1, and the second returns true. Asking is what marks the event, so ask only when it is
    // really going to be sent.
    int& sent = Data().EventsCollection[eventKey];
    if (sent != 0) return true;
    sent = 1;
    Save();
    return false;
}

// The sum feeds GetMGroup, the time GetRGroup. Both have to be set for a purchase to show in the
// two groups.
void AnalyticsNode::UpdateRFMAnalytics(float fixedDollarPrice) {
    Data().AllPurchasesValue += fixedDollarPrice;
    Data().LastPurchaseTime = TimeHelper::Now();
    Save();
}

RGroup AnalyticsNode::GetRGroup() {
    // A purchase 71 hours ago is recent; at exactly 72 hours it no longer is.
    const bool isRecent = (TimeHelper::Now() - Data().LastPurchaseTime).TotalHours() < 72;
    return isRecent ? RGroup::R_1_LastPurchaseLess72Hrs : RGroup::R_0_LastPurchaseMore72Hrs;
}

MGroup AnalyticsNode::GetMGroup() {
    const float dollars = Data().AllPurchasesValue;
    // 0 dollars is the first group, 49.99 the second, and exactly 50 already the third.
    if (dollars <= 0) return MGroup::M_0_NotPayed;
    return dollars < 50 ? MGroup::M_1_PayedLess50Dollars : MGroup::M_2_PayedMore50Dollars;
}

void AnalyticsNode::AddPurcasedBoostersStat(int value) { Count(&AnalyticsDataContainer::PurchasedBoosters, value); }

void AnalyticsNode::AddPurcasedResourseStat(int value, ResourceType type) {
    // Types other than gems and gold change no sum here.
    if (type == ResourceType::Gems) Data().PurchasedGems += value;
    if (type == ResourceType::Gold) Data().PurchasedGold += value;
    Save();
}

void AnalyticsNode::IncreaseFailedLevelCounter(bool isEventLevel) {
    Count(isEventLevel ? &AnalyticsDataContainer::CurrentEventLevelLostTimes : &AnalyticsDataContainer::CurrentLevelLostTimes);
}

// The choice yields the field itself, not a copy, so the zero lands in the counter of that kind of
// level and the other keeps its count.
void AnalyticsNode::ClearFailedLevelCounter(bool isEventLevel) {
    (isEventLevel ? Data().CurrentEventLevelLostTimes : Data().CurrentLevelLostTimes) = 0;
    Save();
}

void AnalyticsNode::AddCleanIsShownStat() { Count(&AnalyticsDataContainer::CleanIsShown); }
void AnalyticsNode::AddCleanIsUsedStat() { Count(&AnalyticsDataContainer::CleanIsUsed); }

TimeSpan AnalyticsNode::TimePassedFromFirstStart() {
    const DateTime first = Data().FirstLaunchTime;
    // A negative span says that no first launch is on record. Callers must tell it from a real one
    // before comparing.
    return first == DateTime::MinValue() ? TimeSpan(-1) : TimeHelper::Now() - first;
}

void AnalyticsNode::CheckForLevel30Event() {
    const auto& counter = Data().NewUserPlayCounter;
    // The total must be exactly 30, so this has to run right after the win that reaches it. Won
    // after 5.5 hours, the level counts; after 6 hours it doesn't. Without the timer, which lives
    // for 48 hours at most, nothing is sent.
    if (!counter || ProgressNode::TotalLevelsPassed() != 30 || counter->TimePassed().TotalHours() >= 6) return;
    AnalyticsManager::SendEventLevel30Reached();
    LogInfo("*** Send event level 30 reached in 6h");
}

void AnalyticsNode::CheckForUniqProgressEvent() {
    static const std::map<int, const char*> milestones{{1, "prog1"}, {3, "prog2"}, {10, "prog3"}, {25, "prog4"}, {50, "prog5"}, {100, "prog6"}};
    // Only an exact total matches: 3 sends "prog2", and 4 sends nothing.
    const auto milestone = milestones.find(ProgressNode::TotalLevelsPassed());
    if (milestone != milestones.end()) AnalyticsManager::SendCustomEvent(milestone->second);
}

void AnalyticsNode::CheckAfterOffline() {
    AnalyticsDataContainer& data = Data();
    data.SessionsCounter++;
    // The first session of a new player finds the flag still false, since the windows start
    // further down. From the third session on the first mark is due, from the sixth on the second
    // too, if the first day isn't over.
    if (data.IsFirstDayRewardsEventAvailable) {
        if (data.SessionsCounter > 2) AnalyticsManager::SendOnce("Session_3_d0");
        if (data.SessionsCounter > 5) AnalyticsManager::SendOnce("Session_6_d0");
    }
    if (data.RewardsWatchedEventAvailableTime)
        node_timers::Restart(data.RewardsWatchedEventAvailableTime, Bind<&DisableRewardsWatchedInFirstDayEventSending>());
    else if (ProfileManager::Data().IsNew) StartNewPlayersWindows();
    else LogInfo("*** Old user, dont start rewards counter");
    Save();
}

// Runs as the callback of the 24-hour timer. Timer and flag go together, so that no session event
// is sent after the first day.
void AnalyticsNode::DisableRewardsWatchedInFirstDayEventSending() {
    Data().RewardsWatchedEventAvailableTime = nullptr;
    Data().IsFirstDayRewardsEventAvailable = false;
    Save();
}

// With no timer, CheckForLevel30Event and the check for spent gems in BalanceNode return at once.
void AnalyticsNode::EndNewUserPlayCounter() { Data().NewUserPlayCounter = nullptr; }
