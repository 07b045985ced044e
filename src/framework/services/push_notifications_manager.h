#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/core/component.h"

// Calls a player back who hasn't played for so long. Texts are terms.
struct RemindNotification {
    int daysWithoutPlaying = 0, hoursWithoutPlaying = 0;
    std::string titleKey, bodyKey;

    DESCRIBE(RemindNotification, (), (daysWithoutPlaying, hoursWithoutPlaying, titleKey, bodyKey))
};

// Says that something in the game is ready.
struct PlayNotification {
    enum class Type { Lives, LocationGoldCollect, FreeSpins, UpgradeDelivery, LocationEventSoon, LocationEventStart, Debug };
    DESCRIBE_NESTED_ENUM(Type, Lives, LocationGoldCollect, FreeSpins, UpgradeDelivery, LocationEventSoon, LocationEventStart, Debug)

    Type notificationType = Type::Lives;
    std::string titleKey, bodyKey;

    DESCRIBE(PlayNotification, (), (notificationType, titleKey, bodyKey))
};

// Schedules the phone's notifications whenever the game goes to the background. Back in the game, nobody needs them.
class PushNotificationsManager : public Component {
public:
    std::vector<RemindNotification> remindNotifications;
    std::vector<PlayNotification> playNotifications;

    // So long from now, or the next morning if that is at night.
    static DateTime GetNotificationTime(int daysWithoutPlaying, int hoursWithoutPlay);

    // For debugging: shows everything that it says about the game, one text every five seconds.
    void TestNotification() const;

protected:
    void Wake() override;
    void ApplicationPaused(bool paused) override;

private:
    void ScheduleRemindNotifications() const;
    void ScheduleGameNotifications() const;

    DESCRIBE(PushNotificationsManager, (Component), (remindNotifications, playNotifications))
};
