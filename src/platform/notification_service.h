#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/date_time.h"

// What a phone shows while the game is closed.
struct LocalNotification {
    std::string title, body;
    std::string smallIcon, largeIcon;
    DateTime deliveryTime;  // by the device's clock
};

// The phone's notifications, all of one channel. This one stands in for them: what is due while the game is open is shown
// by a NotificationBanner.
class NotificationService {
public:
    struct Channel {
        std::string id, name, description;
        bool showsBadge = false, showsLights = false, vibrates = false;
        std::vector<int> vibrationPattern;  // milliseconds
    };
    static void Register(const Channel& channel);

    static bool Schedule(LocalNotification notification);  // false if the phone takes none
    static void CancelAll();                               // those that weren't delivered yet
    static const std::vector<LocalNotification>& Scheduled();
    static std::optional<LocalNotification> TakeDue();  // the first one whose time has come
};
