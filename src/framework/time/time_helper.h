#pragma once

#include <optional>

#include "engine/base/date_time.h"
#include "framework/core/dont_destroy_singleton.h"

// The clock that every wall-clock rule asks. It takes the network's time at the start and goes on with the device's
// uptime, so that moving the device's clock changes nothing.
class TimeHelper : public DontDestroySingleton<TimeHelper> {
public:
    // In whole-second steps; the device's local time until the first initialisation has ended.
    static DateTime Now();
    static bool IsReady();  // it has; always where nothing keeps this clock

    // Takes the time anew: another profile has taken the place of this one.
    void ReinitSave();

    static long long GetUptime();  // seconds since the device was started, sleep included

    static DateTime FromUnixTimeSeconds(long long seconds);
    static long long ToUnixTimeSeconds(DateTime date);

protected:
    void Wake() override;
    void Start() override;
    void ApplicationPaused(bool) override { RecordOnlineTime(); }
    void ApplicationQuit() override { RecordOnlineTime(); }

private:
    Routine Initialize();
    void Begin(std::optional<DateTime> networkTime);
    void RecordOnlineTime() const;
    DateTime UtcNow() const;

    bool _inited = false;
    bool _isGuessed = false;  // no network has confirmed it yet
    DateTime _nowOnStart;
    long long _rawTimeNow = 0;  // the uptime at that moment
    TimeSpan _timeOffset;

    DESCRIBE(TimeHelper, (Component), ())
};
