#pragma once

// Switches for developers, kept by the device apart from the profile.
class GamePrefs {
public:
    static bool Offline();  // stations and tests ask the director that was made from a template about the level
    static void SetOffline(bool on);
    static bool UseDevConfigTests();  // downloads come from the development folders
    static void SetUseDevConfigTests(bool on);
};
