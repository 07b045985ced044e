#pragma once

// Switches for developers, kept by the device apart from the profile.
class GamePrefs {
public:
    static bool Offline();  // levels and the catalogue come from the game's own data
    static void SetOffline(bool on);
    static bool UseDevConfigTests();  // downloads come from the development folders
    static void SetUseDevConfigTests(bool on);
};
