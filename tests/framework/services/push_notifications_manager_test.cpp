/*
 * Checks when PushNotificationsManager schedules reminders and how it shows one that falls due in
 * the open game. Pausing the world fills the NotificationService with what the profile gives
 * reason to wait for, and resuming empties it. The tests set the device clock by hand and read the
 * schedule back as hours since midnight of the start day, so values above 24 lie on the next day.
 */
#include "framework/services/push_notifications_manager.h"

#include "engine/core/enums.h"
#include "engine/core/templates.h"
#include "engine/core/world.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/time/time_helper.h"
#include "platform/notification_service.h"
#include "profile/analytics_node.h"
#include "profile/lives_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"

class PushNotificationsManagerTest : public ProfileTest {
protected:
    static void SetHour(double hour) { DeviceTime::Set(Start.Date() + TimeSpan::FromHours(hour), 1000, {}); }

    // Hours from the beginning of this day at which the phone will say something.
    static std::vector<double> Scheduled() {
        std::vector<double> hours;
        for (const LocalNotification& one : NotificationService::Scheduled()) hours.push_back((one.deliveryTime - Start.Date()).TotalHours());
        return hours;
    }
};

TEST_F(PushNotificationsManagerTest, NobodyIsWoken) {
    // Hours from..to bound the answer. A notice for the current hour stays put, even at 22. A
    // delay that ends at night moves to the morning: 15 + 8 = 23 and 15 + 16 = 31 (7 o'clock) both
    // land between 34 and 36, which is 10 to 12 the next day. At 7 it waits until 10 to 12 of the
    // same day.
    const struct {
        double hour;
        int later;
        double from, to;
    } rows[] = {{15, 0, 15, 15}, {10, 0, 10, 10}, {22, 0, 22, 22}, {15, 8, 34, 36}, {15, 16, 34, 36}, {7, 0, 10, 12}};
    for (const auto& row : rows) {
        SetHour(row.hour);
        const double hour = (PushNotificationsManager::GetNotificationTime(0, row.later) - Start.Date()).TotalHours();
        EXPECT_GE(hour, row.from) << row.hour << " and " << row.later;
        EXPECT_LE(hour, row.to) << row.hour << " and " << row.later;
    }
}

TEST_F(PushNotificationsManagerTest, APauseSchedulesWhatThereIsToWaitFor) {
    auto& manager = SceneObject::Create("Notifications").AddComponent<PushNotificationsManager>();
    manager.remindNotifications = {{1, 2, "", ""}};
    for (const auto type : EnumValues<PlayNotification::Type>())
        if (type != PlayNotification::Type::Debug && type != PlayNotification::Type::FreeSpins) manager.playNotifications.push_back({type, "", ""});
    SetHour(13);
    World::Pause(true);
    // Lives are full and no income is running, so only the reminder remains: 13 + 24 + 2 = 39.
    EXPECT_THAT(Scheduled(), testing::ElementsAre(39));

    LivesNode::DropLive();
    LivesNode::DropLive();
    LocationsDataContainer& hotel = *ProgressNode::GetLocationDataByName(HotelName::WestRoad);
    hotel.LocationUnlocked = true;
    hotel.IncomeTimer = std::make_shared<TimerTask>("income", TimeHelper::Now(), TimeHelper::Now().AddSeconds(40 * 60), nullptr);
    World::Pause(true);  // takes the place of what the last one has scheduled
    // The reminder comes first, then the two missing lives at 14, then the income after 40
    // minutes, at 13.67. The order of the list is part of the check, not the order of the times.
    EXPECT_THAT(Scheduled(), testing::ElementsAre(39, 14, testing::DoubleNear(13 + 2 / 3.0, 0.01)));
    World::Pause(false);
    EXPECT_TRUE(Scheduled().empty());
    AnalyticsNode::SetPushEnabled(false);
    World::Pause(true);
    EXPECT_TRUE(Scheduled().empty()) << "the player doesn't want to be reminded";

    // Pushes are still disabled here, yet the test call schedules one notification per play entry;
    // the second is due after 10 seconds.
    manager.TestNotification();
    ASSERT_EQ(Scheduled().size(), manager.playNotifications.size());
    EXPECT_EQ(NotificationService::Scheduled()[1].deliveryTime, DeviceTime::Now().AddSeconds(10));
}

TEST_F(PushNotificationsManagerTest, WhatIsDueWhileTheGameIsOpenIsShown) {
    const SceneObject& plate = *Instantiate("ui/notification_banner").Child("notification");
    // Remembered before anything is shown, to compare with at the very end.
    const Vec2 place = plate.Rect()->AnchoredPosition();
    auto& manager = SceneObject::Create("Notifications").AddComponent<PushNotificationsManager>();
    manager.playNotifications = {{PlayNotification::Type::Lives, "Notifications/LivesTitle", "Notifications/Lives"}};
    manager.TestNotification();
    Run(1);
    EXPECT_FALSE(plate.IsActive());
    // Moves the device clock past the due time without running five seconds of frames.
    DeviceTime::Shift(TimeSpan(0, 0, 5));
    Run(1);
    EXPECT_TRUE(plate.IsActive());
    EXPECT_EQ(plate.Child("title")->GetComponent<Text>()->GetText(), "Full of life");
    // Left alone, the plate goes away by itself.
    Run(5);
    EXPECT_FALSE(plate.IsActive());

    // The click comes once right after the plate is due and once a second later. Neither may leave
    // it displaced, which the last line of the test checks by showing it once more.
    for (const double seconds : {0.1, 1.0}) {  // until it is sent away
        manager.TestNotification();
        DeviceTime::Shift(TimeSpan(0, 0, 5));
        Run(seconds);
        plate.GetComponent<Button>()->Invoke();
        Run(0.5);
        EXPECT_FALSE(plate.IsActive());
    }
    manager.TestNotification();
    DeviceTime::Shift(TimeSpan(0, 0, 5));
    Run(1);
    EXPECT_EQ(plate.Rect()->AnchoredPosition(), place);
}
