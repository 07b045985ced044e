/*
 * Hands notifications to the phone when the game goes to the background and withdraws them on
 * return. ApplicationPaused drives it: it clears what was scheduled, then walks the reminders,
 * whose delay is in their own data, and the game messages, whose time ReadyAt works out from the
 * player's profile. Both end in Schedule, which turns text keys into texts for
 * NotificationService. Each time is a forecast made at the moment of the pause.
 */
#include "framework/services/push_notifications_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/ui/localization.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "framework/time/time_helper.h"
#include "framework/time/timer_task.h"
#include "platform/notification_service.h"
#include "profile/analytics_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

REGISTER(RemindNotification);
REGISTER(PlayNotification);
REGISTER(PushNotificationsManager);

namespace {

constexpr TimeSpan Morning(10, 0, 0), Night(22, 0, 0);
constexpr float EarliestHour = 10, LatestHour = 12;  // of what would have come at night
constexpr TimeSpan ShortestIncome(0, 5, 0);          // for less the player doesn't come back
constexpr double HoursBeforeEvent = 12;

// Takes the shortest wait among unlocked hotels with a running timer, leaving out waits of five
// minutes or less. With 4, 20 and 90 minutes left, the answer is 20 minutes from now.
std::optional<DateTime> NextGoldIncome() {
    std::optional<TimeSpan> next;
    for (const LocationsDataContainer& hotel : ProgressNode::Data().LocationsData) {
        if (!hotel.LocationUnlocked || !hotel.IncomeTimer) continue;
        const TimeSpan left = hotel.IncomeTimer->LeftTime();
        if (left > ShortestIncome && (!next || left < *next)) next = left;
    }
    if (next) LogInfo("Closest location gold income, that more than 5 minutes, in " + next->ToString());
    return next ? std::optional(DeviceTime::Now() + *next) : std::nullopt;
}

// Counts on the clock of TimeHelper. Callers add the result to the device's time, so just the
// length of the wait passes from one clock to the other.
std::optional<TimeSpan> TimeUntilEvent() {
    const GameEventSaveToken* event = GameEventsNode::CurrentGameEventData();
    const bool isDue = event && (event->eventState == EventState::Pending || event->eventState == EventState::Preparing);
    if (!isDue || !GameEventsNode::Data().eventStatesTimer) return std::nullopt;
    return GameEventsNode::GetEventStartDate() - TimeHelper::Now();
}

// When the thing is ready, by the device's clock; none if there is nothing to wait for.
std::optional<DateTime> ReadyAt(PlayNotification::Type type) {
    using enum PlayNotification::Type;
    const DateTime now = DeviceTime::Now();
    switch (type) {
        case Lives: {
            const int missing = GlobalConfigManager::Main().MaxLives - LivesNode::Lives();
            // Full when the last missing life is back, not the next one: 2 missing at 600 seconds
            // each give 1200 seconds from now.
            return missing > 0 ? std::optional(now.AddSeconds(missing * GlobalConfigManager::Main().LiveRestoreTime)) : std::nullopt;
        }
        case LocationGoldCollect:
            return NextGoldIncome();
        case FreeSpins: {
            const int missing = FortuneWheelNode::MaxFreeSpins() - FortuneWheelNode::FreeSpins();
            return missing > 0 ? std::optional(now.AddSeconds(missing * FortuneWheelConfigManager::Main().FreeSpinGetTimeSeconds)) : std::nullopt;
        }
        case UpgradeDelivery: {
            const TimeSpan left = UpgradesNode::GetClosestDeliveryTime(true);
            return left != TimeSpan() ? std::optional(now + left) : std::nullopt;
        }
        case LocationEventSoon: {
            const std::optional<TimeSpan> left = TimeUntilEvent();
            // With 30 hours left this comes in 18; with 5 left the difference is negative, and max
            // turns it into now.
            return left ? std::optional(now + std::max(*left - TimeSpan::FromHours(HoursBeforeEvent), TimeSpan())) : std::nullopt;
        }
        case LocationEventStart: {
            const std::optional<TimeSpan> left = TimeUntilEvent();
            // Rounded up so that it doesn't come before the start: 5.2 hours become 6. Unlike the
            // other cases, this one is also moved out of the night.
            return left ? std::optional(PushNotificationsManager::GetNotificationTime(0, static_cast<int>(std::ceil(left->TotalHours())))) : std::nullopt;
        }
        default:
            return now;
    }
}

// False tells the calling loop to give up the rest of its list.
bool Schedule(const char* kind, const std::string& titleKey, const std::string& bodyKey, DateTime delivery) {
    const std::string& body = Localization::Get(bodyKey);
    if (!NotificationService::Schedule({Localization::Get(titleKey), body, "push_icon_small", "push_icon_big", delivery})) {
        LogError("Failed to create notification.");
        return false;
    }
    LogInfo(std::string("Scheduled a ") + kind + " notification at " + delivery.Format("yyyy.MM.dd") + " on " + delivery.Format("H:m") + "with text \"" +
            body + "\".");
    return true;
}

}  // namespace

// Both limits belong to the day: 10:00 and 22:00 sharp are kept. 23:30 moves to the next date and
// 3:00 stays on its own, each to a random moment from 10 to 12.
DateTime PushNotificationsManager::GetNotificationTime(int daysWithoutPlaying, int hoursWithoutPlay) {
    const DateTime time = DeviceTime::Now() + TimeSpan(daysWithoutPlaying, hoursWithoutPlay, 0, 0);
    if (time.TimeOfDay() >= Morning && time.TimeOfDay() <= Night) return time;
    const DateTime day = time.TimeOfDay() > Night ? time.Date().AddDays(1) : time.Date();
    return day + TimeSpan::FromHours(Random::Range(EarliestHour, LatestHour));
}

void PushNotificationsManager::Wake() {
    NotificationService::Register({"hotel game channel", "Hotel Game Channel", "Hotel Game notifications", true, false, true, {500, 100, 100, 100}});
    Object().KeepOverScenes();
}

void PushNotificationsManager::ApplicationPaused(bool paused) {
    // Comes before the check, so that notifications also go when the player returns or has push
    // turned off, and a second pause doesn't schedule them twice.
    NotificationService::CancelAll();
    if (!paused || !AnalyticsNode::PushEnabled()) return;
    ScheduleRemindNotifications();
    ScheduleGameNotifications();
}

void PushNotificationsManager::ScheduleRemindNotifications() const {
    for (const RemindNotification& reminder : remindNotifications) {
        const DateTime delivery = GetNotificationTime(reminder.daysWithoutPlaying, reminder.hoursWithoutPlaying);
        if (!Schedule("REMIND", reminder.titleKey, reminder.bodyKey, delivery)) return;
    }
}

void PushNotificationsManager::ScheduleGameNotifications() const {
    for (const PlayNotification& one : playNotifications) {
        const std::optional<DateTime> delivery = ReadyAt(one.notificationType);
        // A message with nothing to wait for is skipped and the loop goes on; a failed one ends
        // it.
        if (delivery && !Schedule("GAME", one.titleKey, one.bodyKey, *delivery)) return;
    }
}

void PushNotificationsManager::TestNotification() const {
    DateTime delivery = DeviceTime::Now();
    for (const PlayNotification& one : playNotifications) {
        delivery = delivery.AddSeconds(5);
        if (!Schedule("TEST", one.titleKey, one.bodyKey, delivery)) return;
    }
}
