#pragma once

#include "engine/base/date_time.h"
#include "engine/core/component.h"
#include "framework/core/dont_destroy_singleton.h"

// The clock that every wall-clock rule asks. It takes the network's time at start and goes on with the device's uptime,
// so that moving the device's clock changes nothing.
class TimeHelper : public DontDestroySingleton<TimeHelper> {
public:
    // In whole-second steps. The device's local time until the first initialisation has ended.
    static DateTime Now();

    // Takes the time anew, for a profile that has just been exchanged.
    void ReinitSave();

    static int GetUptime();  // seconds since the device was started
    static DateTime FromUnixTimeSeconds(long long seconds);
    static long long ToUnixTimeSeconds(DateTime date);

protected:
    void Wake() override;
    void Start() override;
    void ApplicationPaused(bool paused) override;
    void ApplicationQuit() override;

private:
    Routine Initialize();
    DateTime CurrentTime() const;
    DateTime UtcNow() const;
    void RecordOnlineTime() const;

    bool _inited = false;
    int _rawTimeNow = 0;    // the uptime that belongs to _nowOnStart
    DateTime _nowOnStart;
    TimeSpan _timeOffset;

    DESCRIBE(TimeHelper, (Component), ())
};
