/*
 * Keeps notifications in memory, in the order in which they were scheduled, and hands over those
 * whose time has come. Schedule refuses them until Register has been called. A frame reset forgets
 * both the list and the channel.
 */
#include "platform/notification_service.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/core/frame.h"

namespace {

std::vector<LocalNotification> scheduled;
bool hasChannel = false;

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    scheduled.clear();
    hasChannel = false;
});

}  // namespace

void NotificationService::Register(const Channel& channel) {
    hasChannel = true;
    LogInfo("[NotificationService] channel: " + channel.id);
}

bool NotificationService::Schedule(LocalNotification notification) {
    if (!hasChannel) return false;
    LogInfo("[NotificationService] " + notification.deliveryTime.ToString() + ": " + notification.title);
    scheduled.push_back(std::move(notification));
    return true;
}

void NotificationService::CancelAll() { scheduled.clear(); }
const std::vector<LocalNotification>& NotificationService::Scheduled() { return scheduled; }

// Goes by the order of scheduling, not by the earliest time: with 10:05 scheduled before 10:00, a
// call at 10:06 takes the one for 10:05. It leaves the list, so it is handed out once.
std::optional<LocalNotification> NotificationService::TakeDue() {
    const auto due = std::ranges::find_if(scheduled, [](const LocalNotification& one) { return one.deliveryTime <= DeviceTime::Now(); });
    if (due == scheduled.end()) return std::nullopt;
    // Moved out first, as the erase ends the element that the iterator points to.
    LocalNotification taken = std::move(*due);
    scheduled.erase(due);
    return taken;
}
