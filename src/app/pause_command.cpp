#include <algorithm>
#include <ostream>
#include <vector>

#include "app/script_player.h"
#include "engine/base/date_time.h"
#include "engine/core/world.h"
#include "platform/notification_service.h"

namespace {

// pause S: the game lies in the background for S seconds. What the phone says meanwhile is printed, with its local time.
void Pause(ScriptPlayer& player, const Arguments& arguments) {
    if (arguments.size() != 1) throw ScriptError("takes a number of seconds");
    const double seconds = ScriptPlayer::Number(arguments[0]);
    World::Pause(true);
    DeviceTime::Set(DeviceTime::UtcNow().AddSeconds(seconds), DeviceTime::UptimeSeconds() + seconds, DeviceTime::ZoneOffset());
    std::vector<LocalNotification> shown = NotificationService::Scheduled();
    std::erase_if(shown, [](const LocalNotification& one) { return one.deliveryTime > DeviceTime::Now(); });
    std::ranges::stable_sort(shown, {}, &LocalNotification::deliveryTime);
    for (const LocalNotification& one : shown)
        player.Output() << one.deliveryTime.Format("yyyy-MM-dd HH:mm") << " " << one.title << ": " << one.body << std::endl;
    World::Pause(false);
    player.RunFrame();
}
[[maybe_unused]] const bool added = ScriptPlayer::AddCommand("pause", Pause);

}  // namespace
