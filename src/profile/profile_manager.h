#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/describe.h"
#include "engine/core/json.h"

// All that the player owns and has reached, as the save file and its copy in the cloud hold it.
struct ProfileData {
    std::string Version;             // of the application that last started with it
    bool UpdateGiftReceived = true;  // false: there is a newer application, and a reward for updating
    bool IsNew = true;               // made on this device, and its split tests were never drawn
    std::map<std::string, std::string> Dict;  // the text of each node's record, by the record's name
    std::int64_t saveVersion = 0;    // how often it was written
    std::optional<std::string> uid;  // the cloud user to whom it belongs
    std::optional<std::string> migratedFrom;  // to whom it belonged before

    ProfileData();

    // Throws DataError unless the text is a profile. Single fields that can't be read keep their defaults.
    static ProfileData Parse(std::string_view text, const std::string& source);
    // What this version can read of a record: all, all but what a newer version may have added, or not even that.
    enum class Sense { Whole, Newer, Damaged };
    static Sense Judge(const std::string& record, const std::string& text);

    DESCRIBE(ProfileData, (), (Version, UpdateGiftReceived, IsNew, Dict, saveVersion, uid, migratedFrom))
};

// Keeps the profile. Nodes change it in memory, as often as they like; the disk is written whole and twice, so that a
// crash costs at most what came after the last save.
class ProfileManager {
public:
    static ProfileData& Data();  // loads it on first use
    static void SetData(ProfileData data);  // followed by LoadDataFromSave
    // Two devices of a player meet: whatever only the other profile has comes into this one. True if there was anything.
    static bool Join(const ProfileData& other);

    // Writes the profile if it has changed, or if forced, and hands it to the cloud save. Called when a window opens
    // or closes, after a purchase, and when the game pauses or ends.
    static void Save(bool force);
    // For what must not be lost any more: returns once it is on the disk. False if it couldn't be written.
    static bool SaveAndWait();

    static void Forget();  // what isn't on the disk, as at the program's end

    static std::string GetJson();
    static std::string GetSavePath();

    // After another profile took its place: the wallet's books, the clock and the timers follow.
    static void LoadDataFromSave();

    static void UpdateData();  // the split tests are drawn: the profile isn't new any more
    static void SetUpdateGiftReceivedState(bool state);
    static void DeleteAll();
    static void DeleteSaves();  // and writes none until the game has started anew

    // A node's record, from the profile and into it. False if the profile has none that can be read.
    static bool GetNode(const Type& type, void* record);
    static void SaveNode(const Type& type, const void* record);
    static bool DeserializeNode(const Type& type, void* record, std::string_view text);
};
