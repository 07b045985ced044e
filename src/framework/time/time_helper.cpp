/*
 * Keeps a wall clock as one moment taken at initialisation plus the uptime that has passed since.
 * Initialize waits for NetworkTime and hands the result to Begin, which chooses the best source,
 * compares it with the stored record, tells TimersManager of a wrong clock, saves a new record and
 * fires the event. That record pairs a local time with the uptime at which it held, and is written
 * again on pause and quit, so that the next start can reckon on from it.
 */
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
constexpr TimeSpan Tolerance(1, 0, 0);  // between two clocks

// Where versions before the profile kept the time.
void TakeOverStoredTime(const char* key, DateTime& time) {
    if (!StoredSettings::Has(key)) return;
    time = TimeHelper::FromUnixTimeSeconds(StoredSettings::GetInt(key));
    // If the old key stayed, the next start would put its value over the newer record in the
    // profile.
    StoredSettings::Delete(key);
    SettingsNode::Save();
}

// By which a shifted timer can be explained.
void LogRecord(const SettingsDataContainer& record, long long storedUptime, long long uptime, DateTime expected, std::optional<DateTime> networkTime) {
    std::string line = "stored time " + record.LastOnlineTime.ToString() + " at uptime " + std::to_string(storedUptime) + " s, uptime now " +
                       std::to_string(uptime) + " s, expected time " + expected.ToString();
    // The expected time is local and the network's is UTC, so the offset is taken off before they
    // are compared.
    if (!networkTime) line += ", no network time";
    else line += ", network time " + networkTime->ToString() + ", difference " + (expected - *networkTime - record.TimeZoneOffset).ToString();
    LogInfo(line);
}

}  // namespace

DateTime TimeHelper::FromUnixTimeSeconds(long long seconds) { return UnixEpoch + TimeSpan(seconds * TimeSpan::TicksPerSecond); }
long long TimeHelper::ToUnixTimeSeconds(DateTime date) { return (date - UnixEpoch).Ticks() / TimeSpan::TicksPerSecond; }
long long TimeHelper::GetUptime() { return std::llrint(DeviceTime::UptimeSeconds()); }

DateTime TimeHelper::Now() {
    const TimeHelper* clock = Instance();
    const bool isTrusted = clock && clock->_inited && !SettingsNode::TimeRewind();
    return isTrusted ? clock->UtcNow() + clock->_timeOffset : DeviceTime::Now();
}

// With _nowOnStart at 12:00:00, _rawTimeNow at 500 and an uptime of 560, this gives 12:01:00.
DateTime TimeHelper::UtcNow() const { return Application::IsEditor() ? DeviceTime::UtcNow() : _nowOnStart + TimeSpan::FromSeconds(GetUptime() - _rawTimeNow); }

bool TimeHelper::IsReady() {
    const TimeHelper* clock = Instance();
    return !clock || clock->_inited;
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
    // Begin follows in either case. If the limit passes without an answer, it gets no time and
    // falls back on its other sources.
    co_await Until([&] { return network.IsDone() || Clock::Real() >= giveUpAt; });
    Begin(network.Time());
}

void TimeHelper::Begin(std::optional<DateTime> networkTime) {
    const SettingsDataContainer& settings = SettingsNode::Data();
    const long long uptime = GetUptime();
    // What the profile's clock should say now. Its uptime counts only if it is this device's, which wasn't restarted.
    const bool isOwnRecord = settings.LastRawOnlineTime > UnixEpoch;
    const long long storedUptime = isOwnRecord ? ToUnixTimeSeconds(settings.LastRawOnlineTime) : uptime;
    // An uptime below the stored one proves a restart, but a device that has since been up for
    // longer than before would hide it. The boot value catches that case.
    const bool wasRestarted = isOwnRecord && (uptime < storedUptime || settings.LastBoot != Application::DeviceBoot());
    // A record of 10:00 at uptime 1000 gives 11:00 at uptime 4600. After a restart it stays at
    // 10:00, since nothing here tells how long the device was off.
    const DateTime expected = settings.LastOnlineTime + TimeSpan::FromSeconds(wasRestarted ? 0 : uptime - storedUptime);
    const bool wasGuessed = settings.IsOnlineTimeGuessed;
    if (NetworkTime::IsOnlyCalendar() && (_inited || (isOwnRecord && !wasRestarted))) networkTime.reset();  // the uptime knows better
    if (isOwnRecord) LogRecord(settings, storedUptime, uptime, expected, networkTime);

    const auto set = [this](DateTime now, bool isGuessed) {
        _nowOnStart = now;
        _isGuessed = isGuessed;
    };
    if (networkTime) set(*networkTime, false);
    else if (_inited) set(UtcNow(), _isGuessed);
    else if (isOwnRecord) set(expected, wasGuessed || wasRestarted);
    else set(DeviceTime::UtcNow(), true);
    // Set only after the choice above, because UtcNow() there still reckons with the previous
    // start value.
    _rawTimeNow = uptime;
    _timeOffset = settings.TimeZoneOffset;
    LogInfo("<color=green>STORED</color> <color=red>TIME OFFSET = " + _timeOffset.ToString() + "</color>");

    // A clock that was wrong must not cost what the player has for some hours, nor make him wait for days.
    const TimeSpan difference = _nowOnStart + _timeOffset - expected;
    // After a restart, three hours switched off also appear as a difference of +3 hours. With a
    // confirmed time before and now, that is time which really passed, so being behind counts only
    // if one of the two was a guess.
    const bool wasAhead = difference < -Tolerance, wasPerhapsBehind = difference > Tolerance && (wasGuessed || _isGuessed);
    // Has to come before the event below, on which TimersManager restores its tasks and uses up
    // this difference.
    if (settings.LastOnlineTime > UnixEpoch && (wasAhead || wasPerhapsBehind)) TimersManager::Instance()->GlobalTimerReset(difference);

    SettingsNode::Data().IsOnlineTimeGuessed = _isGuessed;
    SettingsNode::UpdateLastOnlineTime(_nowOnStart + _timeOffset, FromUnixTimeSeconds(uptime));
    // Set before the event, so that listeners who ask Now() get this clock and not the device's.
    _inited = true;
    EventsController::Fire(TimeInitializationProcessCompleteEvent{});
    LogInfo("!!!!!!!! dateTime now " + Now().ToString());
}

void TimeHelper::RecordOnlineTime() const {
    // Until then Now() gives the device's time, which would replace the record that Begin still
    // has to read.
    if (_inited) SettingsNode::UpdateLastOnlineTime(Now(), FromUnixTimeSeconds(GetUptime()));
}
