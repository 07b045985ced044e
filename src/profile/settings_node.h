#pragma once

#include <string>

#include "engine/base/date_time.h"
#include "profile/profile_node.h"

// A save that is older than a field reads as false, zero or empty there.
struct SettingsDataContainer {
    bool MusicOn = false, SoundsOn = false;
    bool EnableFileLogs = false;
    bool EnableAutoWin = false;
    bool IsFacebookConnected = false, IsAppleConnected = false;  // the first sign-in of either kind was rewarded
    TimeSpan TimeZoneOffset;
    DateTime LastRawOnlineTime;  // UTC
    DateTime LastOnlineTime;     // by the trusted clock, at the same moment
    bool IsOnlineTimeGuessed = false;  // that clock had only the device's word
    std::string LastBoot;              // since which the device's uptime counts
    std::string UserName;
    bool CanRewindT = false;     // the game follows the device's clock, so that a tester can move it
    bool SkipAds = false, SkipDelivery = false;
    std::string UserSupportID, UserSupportName;
    bool PermanentKeysConverted = false;

    DESCRIBE(SettingsDataContainer, (), (MusicOn, SoundsOn, EnableFileLogs, EnableAutoWin, IsFacebookConnected, IsAppleConnected, TimeZoneOffset,
                                         LastRawOnlineTime, LastOnlineTime, IsOnlineTimeGuessed, LastBoot, UserName, CanRewindT, SkipAds, SkipDelivery,
                                         UserSupportID, UserSupportName, PermanentKeysConverted))
};

class SettingsNode : public ProfileNode<SettingsDataContainer, SettingsNode> {
public:
    static SettingsDataContainer GetDefaultData();
    static void Join(SettingsDataContainer& ours, const SettingsDataContainer& theirs);

    static bool MusicOn() { return Data().MusicOn; }
    static void SetMusicOn(bool on);
    static bool SoundsOn() { return Data().SoundsOn; }
    static void SetSoundsOn(bool on);

    // Switches for testers.
    static bool FileLogsOn() { return Data().EnableFileLogs; }
    static void SetFileLogsOn(bool on);
    static bool Autowin() { return Data().EnableAutoWin; }
    static void SetAutowin(bool on);
    static bool TimeRewind() { return Data().CanRewindT; }
    static void SetTimeRewind(bool on);
    static bool SkipAds() { return Data().SkipAds; }
    static void SetSkipAds(bool on);
    static bool SkipDelivery() { return Data().SkipDelivery; }
    static void SetSkipDelivery(bool on);

    static void SetUserName(const std::string& name);
    static void SetUserSupportName(const std::string& name);
    static void GenerateSupportId();  // not saved by itself
    static std::string GenerateSomeUniqString();

    static void SetTimeZoneOffset(TimeSpan value);
    static void UpdateLastOnlineTime(DateTime normalTime, DateTime rawTime);

    // The first sign-in brings gems, whatever its kind.
    static bool HaveAnyConnectedProfileToCloud() { return Data().IsFacebookConnected || Data().IsAppleConnected; }
    static void SetFacebookConnected();
    static void SetAppleConnected();

    // Players from before there were keys get those that they would have.
    static void ConvertKeys();

    static bool gameInitializationStarted;  // the player has pressed Play
};
