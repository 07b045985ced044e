#include "framework/time/time_helper.h"

#include <algorithm>
#include <cmath>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/time/network_time.h"
#include "framework/time/timers_manager.h"
#include "profile/settings_node.h"

REGISTER(TimeHelper);

namespace {

const DateTime UnixEpoch = DateTime::FromUnixSeconds(0);

// Where versions before the profile kept the time.
void TakeOverStoredTime(const char* key, DateTime& time) {
    if (!StoredSettings::Has(key)) return;
    time = TimeHelper::FromUnixTimeSeconds(StoredSettings::GetInt(key));
    StoredSettings::Delete(key);
    SettingsNode::Save();
}

}  // namespace

DateTime TimeHelper::FromUnixTimeSeconds(long long seconds) { return UnixEpoch + TimeSpan(seconds * TimeSpan::TicksPerSecond); }
long long TimeHelper::ToUnixTimeSeconds(DateTime date) { return (date - UnixEpoch).Ticks() / TimeSpan::TicksPerSecond; }
long long TimeHelper::GetUptime() { return std::llrint(DeviceTime::UptimeSeconds()); }

DateTime TimeHelper::Now() {
    const TimeHelper* clock = Instance();
    if (!clock || !clock->_inited || SettingsNode::TimeRewind()) return DeviceTime::Now();
    const DateTime utc = Application::IsEditor() ? DeviceTime::UtcNow() : clock->_nowOnStart + TimeSpan((GetUptime() - clock->_rawTimeNow) * TimeSpan::TicksPerSecond);
    return utc + clock->_timeOffset;
}

// Doesn't register or keep its object over scenes: another manager's object carries it.
void TimeHelper::Wake() {
    TakeOverStoredTime("lastUptime", SettingsNode::Data().LastRawOnlineTime);
    TakeOverStoredTime("lastNow", SettingsNode::Data().LastOnlineTime);
}

void TimeHelper::Start() {
    if (!_inited) StartRoutine(Initialize());
}

void TimeHelper::ReinitSave() { StartRoutine(Initialize()); }

Routine TimeHelper::Initialize() {
    const NetworkTime network;
    const double giveUpAt = Clock::Real() + NetworkTime::Limit;
    co_await Until([&] { return network.IsDone() || Clock::Real() >= giveUpAt; });
    Begin(network.Time());
}

void TimeHelper::Begin(std::optional<DateTime> networkTime) {
    _rawTimeNow = GetUptime();
    _timeOffset = SettingsNode::Data().TimeZoneOffset;
    LogInfo("<color=green>STORED</color> <color=red>TIME OFFSET = " + _timeOffset.ToString() + "</color>");
    _nowOnStart = networkTime.value_or(DeviceTime::UtcNow());

    // What the last run recorded, as long as the device wasn't restarted in between.
    const SettingsDataContainer& settings = SettingsNode::Data();
    if (settings.LastRawOnlineTime > UnixEpoch) {
        const TimeSpan passed((_rawTimeNow - ToUnixTimeSeconds(settings.LastRawOnlineTime)) * TimeSpan::TicksPerSecond);
        if (networkTime) {
            const TimeSpan ahead = settings.LastOnlineTime + passed - (_nowOnStart + _timeOffset);
            if (ahead > TimeSpan(1, 0, 0)) TimersManager::Instance()->GlobalTimerReset();
        } else {
            _nowOnStart = settings.LastOnlineTime + std::max(passed, TimeSpan());
            LogInfo("!!!!!!!!! _nowOnStart  " + _nowOnStart.ToString());
        }
    }

    SettingsNode::UpdateLastOnlineTime(_nowOnStart + _timeOffset, FromUnixTimeSeconds(_rawTimeNow));
    _inited = true;
    EventsController::Fire(TimeInitializationProcessCompleteEvent{});
    LogInfo("!!!!!!!! dateTime now " + Now().ToString());
}

void TimeHelper::RecordOnlineTime() const {
    if (_inited) SettingsNode::UpdateLastOnlineTime(Now(), FromUnixTimeSeconds(GetUptime()));
}
