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

    DESCRIBE(ProfileData, (), (Version, UpdateGiftReceived, IsNew, Dict, saveVersion, uid, migratedFrom))
};

// Keeps the profile, and writes it to the disk, twice, each time whole: a crash costs at most what came after the
// last save. Nodes change the profile in memory, as often as they like.
class ProfileManager {
public:
    static ProfileData& Data();  // loads it on first use
    static void SetData(ProfileData data);

    // Writes the profile if it has changed, or if forced, and hands it to the cloud save. Called when a window opens
    // or closes, after a purchase, and when the game pauses or ends.
    static void Save(bool force);

    static std::string GetJson();
    static std::string GetSavePath();

    // After another profile took its place: the nodes, the wallet's books, the clock and the timers follow.
    static void LoadDataFromSave();

    static void UpdateData();  // the split tests are drawn: the profile isn't new any more
    static void SetUpdateGiftReceivedState(bool state);
    static void DeleteAll();

    // What others save of a node; they change it with the next Save of that node.
    static void SaveNode(const Type& type, const void* record);
    // Fills a node's record from its text. Fields that can't be read keep their defaults. False if none can.
    static bool DeserializeNode(const Type& type, void* record, std::string_view text);
    static std::optional<ProfileData> Parse(std::string_view text, const std::string& source);
};
