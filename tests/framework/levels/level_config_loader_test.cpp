#include "framework/levels/level_config_loader.h"

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "framework/config/global_config.h"
#include "framework/levels/cloud_level_downloader.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/game_prefs.h"
#include "platform/stand_in.h"
#include "profile/encryption_manager.h"
#include "profile/firebase_storage_manager.h"
#include "world.h"

// A folder plays the cloud.
class LevelConfigLoaderTest : public WorldTest {
protected:
    // The address has to be in place before Initialize, and twelve frames pass before a test asks
    // for anything.
    LevelConfigLoaderTest() {
        GlobalConfigManager::Main().StorageUrl = folder + "/cloud";
        FirebaseStorageManager::Instance().Initialize();
        Wait(0.2);
    }

    // The path may name folders that don't exist yet, so the part up to the last slash is created
    // first. A failed ASSERT_TRUE leaves just this helper, and the test goes on.
    void PutIntoCloud(const std::string& path, const std::string& text) {
        const std::string file = folder + "/cloud/" + path;
        Files::CreateFolder(file.substr(0, file.rfind('/')));
        ASSERT_TRUE(Files::Write(file, text));
    }

    // It has one hotel with one level, fewer than the game's own catalogue, so a count of 1 shows
    // that this one is in use. The version tells several of them apart.
    static std::string Catalogue(const std::string& version) {
        return R"({"_localInstance": {"Version": ")" + version + R"(", "Locations": [{"LocationMainScene": "Hotel_01", "Difficulties": [{"Chapters":
                  [{"Levels": [{"LevelScene": "Hotel_01", "LevelBehavior": "L"}]}]}]}]}})";
    }

    // Counts frames at 60 to the second, so Wait(0.5) runs 30. Background jobs are finished before
    // each frame, so that the frame can act on their results.
    static void Wait(double seconds) {
        for (int i = 0; i < seconds * 60; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
    }

    // Notes the version at the moment of the call, so the list shows how many callbacks came and
    // what each one found.
    struct Caller : Tracked {
        std::vector<std::string> versions;  // of the catalogue, whenever it was called back
        void Ready() { versions.push_back(LevelConfigManager::Main().Version); }
    } caller;

    LevelConfigLoader& loader = LevelConfigLoader::Instance();
};

TEST_F(LevelConfigLoaderTest, TheCloudsCatalogueTakesThePlaceOfTheGamesOwn) {
    // The cloud is still empty here, yet the caller is called back and finds the game's own
    // catalogue, "Main".
    loader.LoadDefaultConfig(Bind<&Caller::Ready>(&caller));
    Wait(1);
    PutIntoCloud("LevelConfig/prod/DefaultConfig/LevelConfigManager.json", Catalogue("Cloud"));
    loader.LoadDefaultConfig(Bind<&Caller::Ready>(&caller));
    Wait(1);
    PutIntoCloud("LevelConfig/dev/LevelTestBehavior/Config_2.json", EncryptionManager::EncryptDecryptString(Catalogue("Ciphered")));
    // The file lies under dev only, so the preference must be set before the load. Its text is
    // ciphered, where the one before was plain.
    GamePrefs::SetUseDevConfigTests(true);
    loader.LoadLevelConfig("LevelTestBehavior/Config_2", Bind<&Caller::Ready>(&caller));
    Wait(1);
    EXPECT_EQ(caller.versions, (std::vector<std::string>{"Main", "Cloud", "Ciphered"}));
    EXPECT_EQ(loader.currentActiveConfig, "Config_2");
}

// The game's own one has fewer levels than the player may have won.
TEST_F(LevelConfigLoaderTest, WithoutAnAnswerTheLastCatalogueGoesOnUntilTheGameIsUpdated) {
    const std::string path = "LevelConfig/prod/DefaultConfig/LevelConfigManager.json";
    // The hotels are cleared first, so the count can come only from this load. The six seconds
    // have to outlast the wait for a silent cloud.
    const auto hotelsAfter = [&](StandIn::Mood mood) {
        StandIn::Set("cloud", mood);
        LevelConfigManager::Main().Locations.clear();
        loader.LoadDefaultConfig(Bind<&Caller::Ready>(&caller));
        Wait(6);
        return LevelConfigManager::Main().Locations.size();
    };
    PutIntoCloud(path, Catalogue("Cloud"));
    EXPECT_EQ(hotelsAfter(StandIn::Mood::Ok), 1u);
    EXPECT_EQ(hotelsAfter(StandIn::Mood::Silent), 1u);
    // These brackets open 100,000 levels of nesting and close none. The text is refused and the
    // last good catalogue is used again.
    PutIntoCloud(path, std::string(100'000, '['));
    EXPECT_EQ(hotelsAfter(StandIn::Mood::Ok), 1u);

    PutIntoCloud(path, Catalogue("Cloud"));
    // After an update the kept catalogue no longer counts: silence now gives the game's own
    // hotels, until the cloud answers again.
    Application::SetVersion("9.0.0");
    EXPECT_GT(hotelsAfter(StandIn::Mood::Silent), 1u);
    EXPECT_EQ(hotelsAfter(StandIn::Mood::Ok), 1u);
    // A missing file is an answer too. It also ends the use of the kept catalogue, as the silent
    // load after it shows.
    Files::Remove(folder + "/cloud/" + path);
    EXPECT_GT(hotelsAfter(StandIn::Mood::Ok), 1u);
    EXPECT_GT(hotelsAfter(StandIn::Mood::Silent), 1u);
}

// As a hotel's wireless network does before one has signed in.
TEST_F(LevelConfigLoaderTest, APageInItsPlaceIsRefused) {
    PutIntoCloud("LevelConfig/prod/DefaultConfig/LevelConfigManager.json", "<html><body>Welcome! Please sign in.</body></html>");
    loader.LoadDefaultConfig(Bind<&Caller::Ready>(&caller));
    Wait(1);
    EXPECT_EQ(caller.versions, (std::vector<std::string>{"Main"}));
    EXPECT_GT(LevelConfigManager::Main().Locations.size(), 1u);
}

// The delay is set anew before each request, so the first request is answered after the second.
// Both callers are called back and both find "Fast", because the late catalogue is dropped.
TEST_F(LevelConfigLoaderTest, ASlowAnswerDoesNotUndoALaterOne) {
    PutIntoCloud("LevelConfig/prod/DefaultConfig/LevelConfigManager.json", Catalogue("Slow"));
    PutIntoCloud("LevelConfig/prod/NewBalanceBehavior/B_newbalance.json", Catalogue("Fast"));
    StandIn::Set("cloud", StandIn::Mood::Ok, 2);
    loader.LoadDefaultConfig(Bind<&Caller::Ready>(&caller));
    StandIn::Set("cloud", StandIn::Mood::Ok, 1);
    loader.LoadLevelConfig("NewBalanceBehavior/B_newbalance", Bind<&Caller::Ready>(&caller));
    Wait(3);
    EXPECT_EQ(caller.versions, (std::vector<std::string>{"Fast", "Fast"}));
    EXPECT_EQ(loader.currentActiveConfig, "B_newbalance");
}

TEST_F(LevelConfigLoaderTest, LevelsLieInTheFolderOfTheirVersion) {
    struct Reader : Tracked {
        std::string text;
        void Done(const std::string& bytes) { text += bytes; }
        void Failed() { text += "none "; }
    } reader;
    // Release levels lie under their version, as in prod/2.0.1, while development levels have no
    // version folder. Init runs again after each change of the preference.
    Application::SetVersion("2.0.1");
    PutIntoCloud("Levels/prod/2.0.1/Hotel_02/Hard/L12.json", "release ");
    PutIntoCloud("Levels/dev/Hotel_02/Hard/L12.json", "development ");
    for (const bool development : {false, true}) {
        GamePrefs::SetUseDevConfigTests(development);
        CloudLevelDownloader::Init();
        CloudLevelDownloader::Download("Hotel_02", LevelDifficulty::Hard, "L12", Bind<&Reader::Done>(&reader), Bind<&Reader::Failed>(&reader), 5000);
        Wait(0.5);
    }
    // This form takes the whole path under the version's folder. No L13 was put there, so the
    // failure callback adds "none ".
    CloudLevelDownloader::Download("Hotel_02/Hard/L13.json", Bind<&Reader::Done>(&reader), Bind<&Reader::Failed>(&reader), 5000);
    Wait(0.5);
    EXPECT_EQ(reader.text, "release development none ");
}
