#pragma once

#include <string>

#include "engine/core/callbacks.h"
#include "engine/core/describe.h"

enum class Platform { Android, Ios, MacOs, Other };
DESCRIBE_ENUM(Platform, Android, Ios, MacOs, Other);

// Facts about this run of the game, and what it may ask of the device.
class Application {
public:
    static const std::string& Version();     // "1.2.0"
    static const std::string& Identifier();  // "com.quendale.hotel"
    static Platform GetPlatform();           // Android unless set
    static std::string DeviceId();            // 32 hexadecimal digits, made when the game first runs on a device
    static std::string DeviceBoot();          // another one after each start of the device
    static std::string DeviceModel();         // "x86_64"
    static std::string OperatingSystem();     // "Linux 6.1.0"
    static std::string DeviceName();          // as its owner calls it
    static std::string DeviceManufacturer();  // empty if the device doesn't say, like the next two
    static std::string DeviceLocale();        // "de_AT"
    static std::string TimeZone();            // its usual time and its name: "CET Europe/Vienna"
    static bool IsEditor();                  // inside the development editor; off unless set
    static bool IsHeadless();                // no window, no sound, time in steps
    static const std::string& PersistentDataPath();  // the folder for everything that is kept between runs

    static void SetVersion(std::string version);
    static void SetPlatform(Platform platform);
    static void SetEditor(bool editor);
    static void SetHeadless(bool headless);
    static void SetPersistentDataPath(std::string folder);  // creates it

    // Ends the game the orderly way, after this frame.
    static void Quit();
    static bool IsQuitting();

    // Only http, https, mailto and the store's own addresses are opened.
    static void OpenUrl(const std::string& url);

    static bool HasInternet();  // as the device says; without a window always
    static void SetInternet(bool reachable);

    static void Reset();
};

// Numbers of two versions compared one by one: below 0 if a is older. "1.10" is newer than "1.9".
int CompareVersions(const std::string& a, const std::string& b);

// Small values that the device keeps apart from the player's profile. Absent is not 0.
class StoredSettings {
public:
    static bool Has(const std::string& key);
    static int GetInt(const std::string& key, int fallback = 0);
    static float GetFloat(const std::string& key, float fallback = 0);
    static std::string GetString(const std::string& key, const std::string& fallback = {});
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);
    static void Delete(const std::string& key);
    static void DeleteAll();
    static bool Flush();  // to the disk, at once; a change gets there by itself at the end of its frame. False if it couldn't
};
