/*
 * Checks how the profile gets to the disk and back. A test changes a node, lets SaveAndWait finish
 * the files, has Reload throw away what is in memory, and then compares what the nodes read back.
 * Two files carry the same text, so the tests spoil one, the other or both and look at what
 * survives, at what is put aside under another name and at how many errors were reported. The last
 * two tests belong together: one saves in a loop in a process of its own, the other starts and
 * kills that process and checks what it left.
 */
#include <csignal>
#include <nlohmann/json.hpp>
#include <spawn.h>
#include <sys/wait.h>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/random.h"
#include "engine/core/text.h"
#include "profile/balance_node.h"
#include "profile/encryption_manager.h"
#include "profile/lives_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "profile/version_node.h"

class SaveTest : public ProfileTest {
protected:
    std::string Path(const std::string& name) const { return folder + "/saves/" + name; }

    // The files are finished by background jobs, so a test that reads or spoils them has to wait
    // first. With force a save is written even when nothing has changed.
    static void SaveAndWait(bool force = false) {
        ProfileManager::Save(force);
        Jobs::WaitForAll();
    }

    // As if the program had ended: what isn't on the disk is gone.
    void Reload() {
        // Forgetting comes first: otherwise Data() would go on with the profile in memory and the
        // disk would not be tested at all.
        ProfileManager::Forget();
        ProfileManager::Data();
    }
};

TEST_F(SaveTest, ANewProfileHasItsDefaultsAndComesBackByteForByte) {
    const ProfileData& profile = ProfileManager::Data();
    EXPECT_TRUE(profile.IsNew);
    EXPECT_TRUE(profile.UpdateGiftReceived);
    EXPECT_EQ(profile.saveVersion, 0);
    EXPECT_EQ(profile.Version, Application::Version());
    EXPECT_EQ(VersionNode::Data().PlayerVersion, 0);
    // Each node is kept in Dict as a string of JSON text, not as a nested object, which is why its
    // quotes stand escaped in the whole profile.
    EXPECT_EQ(profile.Dict.at("VersionDataContainer"), R"({"UseDevBalance":false,"PlayerVersion":0})");

    BalanceNode::AddResource(5, ResourceType::Gold);
    SaveAndWait();
    const std::string before = ProfileManager::GetJson();
    EXPECT_TRUE(before.starts_with(R"({"Version":")" + Application::Version() + R"(","UpdateGiftReceived":true,"IsNew":true,"Dict":{)"));
    EXPECT_TRUE(before.ends_with(R"(},"saveVersion":1,"uid":null,"migratedFrom":null})"));
    Reload();
    // Both nodes are written back into the profile after being read from the disk. The comparison
    // then covers parsing and writing, so a changed order of fields or number format would show up
    // here.
    LivesNode::Save();
    BalanceNode::Save();
    EXPECT_EQ(ProfileManager::GetJson(), before);
}

TEST_F(SaveTest, IsWrittenTwiceAndOnlyAfterAChange) {
    SettingsNode::SetUserName("Ира");
    SaveAndWait();
    // Nothing has changed since the first save, so this one must not raise saveVersion. It stays
    // at 1 until the forced save makes it 2.
    SaveAndWait();
    EXPECT_EQ(ProfileManager::Data().saveVersion, 1);
    SaveAndWait(true);
    EXPECT_EQ(ProfileManager::Data().saveVersion, 2);
    const std::string text = *Files::Read(Path("game.json"));
    EXPECT_EQ(text, *Files::Read(Path("backup.json")));
    EXPECT_EQ(text.find("Ира"), std::string::npos);
    const std::string json = ProfileManager::GetJson();
    // The same call encrypts and decrypts. The closing brace is cut off the expected text because
    // the file may carry more after the last field than GetJson gives.
    EXPECT_TRUE(EncryptionManager::EncryptDecryptString(text).starts_with(json.substr(0, json.size() - 1)));
}

TEST_F(SaveTest, AFailedWriteIsTriedAgain) {
    SettingsNode::SetUserName("Anna");
    Files::CreateFolder(Path("game.json.new"));  // in the way
    SaveAndWait();
    RunFrame();
    EXPECT_FALSE(TakeErrors().empty());
    Files::Remove(Path("game.json.new"));
    // The name was not set again and the save is not forced, yet it has to write: a failed write
    // must leave the profile counted as changed.
    SaveAndWait();
    Reload();
    EXPECT_EQ(SettingsNode::Data().UserName, "Anna");
}

// What stands in the two files, and whose name the next start knows.
TEST_F(SaveTest, DamagedFilesFallBackToTheBackupAndThenToANewProfile) {
    SettingsNode::SetUserName("Anna");
    SaveAndWait();
    const std::string good = *Files::Read(Path("game.json")), plain = ProfileManager::GetJson();
    // The version is replaced in the plain JSON, so this row is both unencrypted and from a later
    // version than the running one.
    const std::string newer = ReplaceAll(plain, Application::Version(), "99.0");
    // Each row gives the text of both files, the name that must be found after loading and the
    // exact number of errors. Two unreadable files give two errors and a profile without a name.
    const struct {
        std::string game, backup, name;
        std::size_t errors;
    } cases[] = {
        {good, "", "Anna", 0},
        {plain, "", "Anna", 0},
        {"\xEF\xBB\xBF\n" + plain, "", "Anna", 0},  // as some text editors write it
        {newer, "", "Anna", 0},
        {"", good, "Anna", 0},
        {"garbage", good, "Anna", 1},
        {good.substr(0, good.size() / 2), good, "Anna", 1},
        {R"({"Dict": []})", good, "Anna", 1},
        {"{}", good, "Anna", 1},
        {"garbage", "{", "", 2},
    };
    for (const auto& one : cases) {
        // Both files are written anew for each row, since the load before may have moved or
        // replaced them.
        Files::Write(Path("game.json"), one.game);
        Files::Write(Path("backup.json"), one.backup);
        Reload();
        // Taking the errors also clears them, so each row is counted alone.
        EXPECT_EQ(TakeErrors().size(), one.errors) << one.game.substr(0, 20);
        EXPECT_EQ(SettingsNode::Data().UserName, one.name) << one.game.substr(0, 20);
        if (one.game == "garbage") {
            EXPECT_EQ(Files::Read(Path("game.json.damaged")), "garbage");
        }
    }
    // The save of the later version was the fourth row. Its copy must still be there, unchanged,
    // after the six rows that follow.
    EXPECT_EQ(Files::Read(Path("game.json.newer")), newer);
}

// Many of them still leave a text that can be read, with a wallet of another size.
TEST_F(SaveTest, OneWrongBitCostsNothingWhileTheBackupIsSound) {
    BalanceNode::AddResource(1234, ResourceType::Gold);
    ProgressNode::CompleteLevel();
    SaveAndWait();
    const std::string good = *Files::Read(Path("game.json")), before = ProfileManager::GetJson();
    // The step is a 25th of the size in bytes while the loop runs over bits, which makes about 200
    // tries whatever the size: 2500 bytes give steps of 100 over 20,000 bits. A text under 25
    // bytes would give a step of 0 and no end.
    for (std::size_t bit = 0; bit < good.size() * 8; bit += good.size() / 25) {
        std::string damaged = good;
        // The byte is bit / 8 and the place in it bit % 8: bit 100 is byte 12, mask 16.
        damaged[bit / 8] = static_cast<char>(damaged[bit / 8] ^ (1 << bit % 8));
        Files::Write(Path("game.json"), damaged);
        Reload();
        ASSERT_EQ(ProfileManager::GetJson(), before) << "bit " << bit;
    }
    // The number of errors is not checked here, but they have to be taken off the list.
    TakeErrors();
}

TEST_F(SaveTest, WhatOneDamagedFileLacksTheOtherOneMayHold) {
    BalanceNode::AddResource(50, ResourceType::Gold);
    SettingsNode::SetUserName("Anna");
    SaveAndWait();
    const std::string json = EncryptionManager::EncryptDecryptString(*Files::Read(Path("game.json")));
    // Overwrites the first character of the given text in the decrypted save and encrypts it
    // again, so that exactly one node is hurt. The text must occur in the save, as the result of
    // find is used as an index unchecked.
    const auto damage = [&](const std::string& file, const std::string& text) {
        std::string damaged = json;
        damaged[damaged.find(text)] = '?';
        Files::Write(Path(file), EncryptionManager::EncryptDecryptString(damaged));
    };
    // 100 gold at the start and 50 added make 150, so this spoils the wallet in one file. The next
    // line spoils the settings in the other; its backslash is there because node texts are escaped
    // inside Dict.
    damage("game.json", "150,");
    damage("backup.json", ":\\\"Anna");
    Reload();
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), 150);
    EXPECT_EQ(SettingsNode::Data().UserName, "Anna");
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(SaveTest, AFileThatCantBeOpenedIsKept) {
    SettingsNode::SetUserName("Anna");
    SaveAndWait();
    Files::Remove(Path("game.json"));
    // The file has to go first, as a folder can't take the name of an existing file.
    Files::CreateFolder(Path("game.json/x"));  // nobody can read it, not even root
    Reload();
    EXPECT_EQ(SettingsNode::Data().UserName, "Anna");
    EXPECT_EQ(TakeErrors().size(), 1u);
    // Nothing has changed since loading, so the save must be forced to write game.json again. The
    // folder in its place is moved aside with its content, not deleted.
    SaveAndWait(true);
    EXPECT_TRUE(Files::Exists(Path("game.json.damaged/x")));
    EXPECT_EQ(Files::Read(Path("game.json")), Files::Read(Path("backup.json")));
}

TEST_F(SaveTest, ADamagedNodeAloneStartsAnew) {
    BalanceNode::AddResource(50, ResourceType::Gold);
    SettingsNode::SetUserName("Anna");
    // The closing brace is missing, so this node can't be parsed while the JSON around it is still
    // whole.
    ProfileManager::Data().Dict["BalanceDataContainer"] = "{\"Coins\":1";
    SaveAndWait();
    const std::string damaged = ProfileManager::GetJson();
    Reload();
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), 100);
    EXPECT_EQ(SettingsNode::Data().UserName, "Anna");
    // The copy put aside is the plain JSON, not the encrypted text of the save. Both files hold
    // the broken node, yet one error is reported.
    EXPECT_EQ(Files::Read(Path("game.json.damaged")), damaged);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(SaveTest, AnEditedSaveKeepsWhatIsSound) {
    // Every value here is valid JSON, but some have the wrong type or are out of range. A bad
    // field must not take its neighbours along: Tokens stays 7 beside the unusable Gems.
    ProfileManager::Data().Dict["BalanceDataContainer"] = R"({
        "Coins": 2147483647, "Gems": "many", "Tokens": 7,
        "ResourcesAccountant": {"ResourceAccountsByType": {"Gold": {"ResourceType": 0, "CurrentValue": 1}, "Stones": {}}}})";
    ProfileManager::Data().Dict["LivesDataContainer"] = R"({"LiveTimer": {"EventInvokeTime": "soon"}, "Lives": -4, "EventLives": 1e40})";
    ProfileManager::Data().Dict["ProgressDataContainer"] = R"({
        "gameProgressStats": {"LocationIndex": 77, "Difficulty": 9, "ChapterNumber": -3, "LevelInChapter": 900},
        "CurrentLocation": 55, "TotalLevelsPassed": 12, "LocationsData": [{"LocationName": 0}]})";
    SaveAndWait(true);
    Reload();
    // The wallet already holds the largest 32-bit int. Adding 10 must leave it there and not wrap
    // round to a negative number.
    BalanceNode::AddResource(10, ResourceType::Gold);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), 2147483647);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), 7);
    // The saved -4 is raised to 0.
    EXPECT_EQ(LivesNode::Lives(), 0);
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 12);
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    EXPECT_EQ(ProgressNode::CurrentDifficultyOnLocation(), LevelDifficulty::Starting);
    EXPECT_EQ(ProgressNode::GameProgressStats().LocationIndex, 0);
    // No result is checked for these two calls. They have to get through with a location list and
    // progress that were partly dropped.
    ProgressNode::CheckForProgressUpdates();
    ProgressNode::CheckLocationsForUnlock();
    // True if any captured log line contains the text. The messages name the node first and then
    // the dotted path to the dropped value.
    const auto said = [&](const std::string& what) {
        return std::any_of(lines.begin(), lines.end(), [&](const std::string& line) { return line.find(what) != std::string::npos; });
    };
    EXPECT_TRUE(said("Dropped from the save: BalanceDataContainer: Gems: "));
    EXPECT_TRUE(said("Dropped from the save: ProgressDataContainer: gameProgressStats.Difficulty: "));
}

// Version 1.1.0 may take over a save of this one that holds nothing new yet, and write what it has into it. That copy in the
// cloud must not pass for one of a newer game.
TEST_F(SaveTest, RecordsOfTheLastVersionHoldNothingNew) {
    const char* events = R"({"eventsData":[{"eventName":1,"collectedRewards":{"collectedGems":5,"collectedSkins":[]}}]})";
    EXPECT_EQ(ProfileData::Judge("GameEventsDataContainer", events), ProfileData::Sense::Whole);
}

TEST_F(SaveTest, VersionsAreNumbers) {
    // Each part gets three digits: 1 * 1,000,000 + 1 * 1,000 + 14.
    EXPECT_EQ(VersionNode::ConvertVersion("1.1.14"), 1'001'014);
    // Compared as text, 1.10.0 would come before 1.9.0. As numbers they are 1,010,000 and
    // 1,009,000.
    EXPECT_LT(VersionNode::Compare("1.9.0", "1.10.0"), 0);
    // The missing third part counts as 0.
    EXPECT_EQ(VersionNode::ConvertVersion("2.10"), 2'010'000);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

// Saves without end, and says which save is on the disk. Started by the test below, which kills it.
TEST_F(SaveTest, DISABLED_SavesWithoutEnd) {
    // The variable must be set, as the test below does for its child.
    Application::SetPersistentDataPath(std::getenv("SAVES_WITHOUT_END"));
    // The profile is loaded again from the new folder, so the count goes on where the killed
    // process before this one stopped.
    Reload();
    for (;;) {
        // Gold, tokens and the length of the name all follow from the number of the save, so a mix
        // of two saves can be told from a whole one.
        BalanceNode::AddResource(1, ResourceType::Gold);
        BalanceNode::AddResource(1, ResourceType::Tokens);
        // Takes the number before the save raises it: save 52 is written with a name of 51 % 50 *
        // 1000 = 1000 letters. The changing length makes the files grow and shrink.
        SettingsNode::SetUserName(std::string(static_cast<std::size_t>(ProfileManager::Data().saveVersion % 50) * 1000, 'x'));
        SaveAndWait();
        // Written after the save is finished, so this number is never ahead of the disk.
        Files::Write(Application::PersistentDataPath() + "/written", std::to_string(ProfileManager::Data().saveVersion));
    }
}

// KILLS=1000 ./test 'SaveTest.*Killed*' does it a thousand times.
TEST_F(SaveTest, AProcessKilledAtAnyInstantLosesAtMostOneSave) {
    const int kills = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 5;
    const std::string data = folder + "/killed";
    // These strings must outlive the spawn, because the environment below points into them.
    const std::string variable = "SAVES_WITHOUT_END=" + data, temporary = "TMPDIR=" + folder;
    Files::CreateFolder(data);
    Application::SetPersistentDataPath(data);
    int last = 0;
    for (int i = 0; i < kills; i++) {
        // The filter picks the endless test alone, so the child doesn't start children itself.
        // Both arrays must end with a null pointer.
        char* arguments[] = {const_cast<char*>("quendale_tests"), const_cast<char*>("--gtest_also_run_disabled_tests"),
                             const_cast<char*>("--gtest_filter=*SavesWithoutEnd"), const_cast<char*>("--gtest_brief=1"), nullptr};
        // The child gets just these three variables and inherits none from this process.
        char* environment[] = {const_cast<char*>(variable.c_str()), const_cast<char*>(temporary.c_str()), const_cast<char*>("SDL_VIDEODRIVER=dummy"), nullptr};
        pid_t child = 0;
        ASSERT_EQ(::posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, arguments, environment), 0);
        // No file yet counts as 0. The loop waits until the child reports a save newer than the
        // last one seen, then lets up to 20 milliseconds pass so that the kill lands at a random
        // point. SIGKILL can't be caught, and waitpid makes sure that the child is gone before its
        // files are read.
        const auto written = [&] { return std::atoi(Files::Read(data + "/written").value_or("0").c_str()); };
        while (written() <= last) ::usleep(1000);
        ::usleep(static_cast<unsigned>(Random::Range(0, 20'000)));
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);

        const int promised = written();
        Reload();
        const int version = static_cast<int>(ProfileManager::Data().saveVersion);
        ASSERT_GE(version, promised);
        // The kill may fall between the end of a save and the writing of its number: with 7
        // promised, the disk may hold 7 or 8.
        ASSERT_LE(version, promised + 1);
        // All nodes are of the same save.
        ASSERT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), 100 + version);
        ASSERT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), 1 + version);
        ASSERT_EQ(SettingsNode::Data().UserName.size(), static_cast<std::size_t>((version - 1) % 50) * 1000);
        // The next child has to get beyond what is on the disk, not just beyond what was promised.
        last = version;
    }
    // An interrupted write must not be reported as damage either.
    EXPECT_TRUE(TakeErrors().empty());
}
