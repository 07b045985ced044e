/*
 * Takes CloudSaveController through sign-in, download, comparison and upload, with a folder on
 * disk as the cloud. A test shapes the local profile with Play, has it saved by SaveAndRun or
 * Upload, and lets RunFrames finish the jobs this starts. UseNewPhone changes the local folder but
 * not the cloud, so two profiles can meet, and the amount of gold tells which one went on. The
 * second fixture works in the menu world, where a further profile arrives during a level or an
 * event.
 */
#include "profile/cloud_save_controller.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "engine/core/world.h"
#include "events/records/level_events.h"
#include "events/records/startup_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/rows.h"
#include "framework/levels/goals_config.h"
#include "framework/services/scenes_manager.h"
#include "meta/menu/menu_world.h"
#include "platform/http_server.h"
#include "platform/stand_in.h"
#include "profile/balance_node.h"
#include "profile/game_events_node.h"
#include "profile/platform_sign_in.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "session/game_session_controller.h"

// Phones that share a folder as their cloud, and the account "player".
class CloudSaveTest : public ProfileTest {
protected:
    CloudSaveTest() {
        FirebaseStorageManager::Instance().Initialize();
        StartController();
        RunFrames();
    }

    // The earlier controller goes first, so one alone reacts to saves and sign-ins. Calling this
    // again stands for a new start of the game with the same profile.
    void StartController() {
        if (controller) controller->Object().Destroy();
        controller = &SceneObject::Create("Cloud").AddComponent<CloudSaveController>();
        controller->Initialize();
    }

    // A phone of the same player that has never seen the game. Its cloud client forgets who was signed in.
    void UseNewPhone(const std::string& name) {
        // The path changes before the profile is forgotten, so whatever is read next comes from
        // the new phone's folder.
        Application::SetPersistentDataPath(folder + "/" + name);
        ProfileManager::Forget();
        FirebaseStorageManager::Instance().SignOut();
        StartController();
        RunFrames();
    }

    void SignIn() {
        if (AppleAuthController::IsSupported()) controller->SignInByAppleId();
        else controller->SignInByPlayGames();
    }

    // A finished job hands over its result in a frame, and that may start the next job. Waiting
    // before each frame carries a chain such as sign-in, download, comparison and upload to its
    // end. It doesn't get past a cloud told to answer after some seconds; that takes Run.
    static void RunFrames(int count = 12) {
        for (int i = 0; i < count; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
    }
    static void SaveAndRun() {
        ProfileManager::Save(true);
        RunFrames();
    }

    // Without the force, a save soon after the last upload stays on the phone, as
    // OneSaveInFifteenSecondsIsUploadedUnlessItIsWorthIt shows.
    static void Upload() {
        CloudSaveController::ForceNextSaveToUpload();
        SaveAndRun();
    }

    // A profile that can be told by its gold.
    static void Play(int levels, std::int64_t saveVersion, int gold) {
        ProgressNode::Data().TotalLevelsPassed = levels;
        ProgressNode::Save();
        BalanceNode::Data().Coins = gold;
        BalanceNode::Save();
        ProfileManager::Data().saveVersion = saveVersion;
    }
    static int Gold() { return BalanceNode::GetResourceCount(ResourceType::Gold); }

    std::string CloudFile() const { return folder + "/cloud/users/" + FirebaseStorageManager::Instance().CurrentUserId() + "/game.json"; }
    // Gives -1 if there is no file, an amount no test plays with. A node lies in the file as text
    // within text, so the wallet is parsed in a second step; the escaped quotes in the
    // replacements below have the same reason.
    int GoldInCloud() const {
        const std::optional<std::string> text = Files::Read(CloudFile());
        if (!text) return -1;
        BalanceDataContainer wallet;
        ProfileManager::DeserializeNode(TypeOf<BalanceDataContainer>(), &wallet, ProfileData::Parse(*text, "cloud").Dict["BalanceDataContainer"]);
        return wallet.Coins;
    }

    Ref<CloudSaveController> controller;
};

TEST_F(CloudSaveTest, TheFirstSignInPutsTheProfileIntoTheCloud) {
    Play(3, 7, 333);
    const Heard<CloudInitializationProcessCompleteEvent> heard;
    SignIn();
    RunFrames();
    EXPECT_EQ(heard.events.size(), 1u);
    EXPECT_TRUE(CloudSaveController::IsLoggedToAnyPlatform());
    EXPECT_EQ(CloudSaveController::GetUserId(), FirebaseStorageManager::Instance().CurrentUserId());
    // The cloud was empty, so no other profile was merged into this one.
    EXPECT_EQ(ProfileManager::Data().migratedFrom, std::nullopt);
    EXPECT_EQ(GoldInCloud(), 333);
    // The 20 gems of a fresh profile and 15 for the first sign-in.
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), 35);
}

TEST_F(CloudSaveTest, TheProfileThatIsFurtherGoesOn) {
    // More levels win whatever the version: 12 with version 5 beat 10 with version 50. At equal
    // levels the higher version wins. If both are equal, the phone keeps its profile for the same
    // user, while a merge takes the cloud's.
    const struct {
        bool isMerge;  // the cloud's copy says that it belongs to somebody else
        int localLevels, localVersion, cloudLevels, cloudVersion;
        bool cloudWins;
    } rows[] = {
        {false, 10, 50, 12, 5, true}, {false, 12, 5, 10, 50, false}, {false, 10, 5, 10, 6, true}, {false, 10, 6, 10, 5, false},
        {false, 10, 5, 10, 5, false}, {true, 10, 50, 12, 5, true},   {true, 12, 5, 10, 50, false}, {true, 10, 5, 10, 6, true},
        {true, 10, 6, 10, 5, false},  {true, 10, 5, 10, 5, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(testing::Message() << (row.isMerge ? "merge " : "same user ") << row.localLevels << "/" << row.localVersion << " and "
                                        << row.cloudLevels << "/" << row.cloudVersion);
        // The platform also decides which way SignIn goes, so the rows cover more than one kind of
        // account.
        Application::SetPlatform(row.isMerge ? Platform::Ios : Platform::Android);
        UseNewPhone("old phone");
        // The row before left its copy. Found by the old phone, it would be compared with the
        // profile this row is about to set up.
        Files::Remove(CloudFile());
        SignIn();
        RunFrames();
        // One less than the row says, as the save within Upload counts the version up.
        Play(row.cloudLevels, row.cloudVersion - 1, 222);
        // Changed after the sign-in, which sets the player's own id, so the uploaded copy names a
        // stranger.
        if (row.isMerge) ProfileManager::Data().uid = "somebody";
        Upload();
        // Without this copy in place, the comparison below would prove nothing.
        ASSERT_EQ(GoldInCloud(), 222);

        UseNewPhone("new phone");
        Play(row.localLevels, row.localVersion, 111);
        ProfileManager::Data().uid = "me before";
        SignIn();
        RunFrames();
        EXPECT_EQ(Gold(), row.cloudWins ? 222 : 111);
        EXPECT_EQ(ProgressNode::TotalLevelsPassed(), row.cloudWins ? row.cloudLevels : row.localLevels);
        EXPECT_EQ(CloudSaveController::GetUserId(), FirebaseStorageManager::Instance().CurrentUserId());
        // A merge is noted whichever side has won: the phone's former id is kept even where its
        // own profile went on.
        if (row.isMerge) {
            EXPECT_EQ(ProfileManager::Data().migratedFrom, "me before");
        }

        // Afterwards phone and cloud have to agree, also when the phone's profile has won and the
        // cloud's copy was the older one.
        Upload();
        EXPECT_EQ(GoldInCloud(), Gold());
        // The next row uses the same names and needs phones that have never seen the game.
        std::filesystem::remove_all(folder + "/old phone");
        std::filesystem::remove_all(folder + "/new phone");
    }
}

// Whatever goes wrong while the cloud's copy is read, it stays, and is compared later.
TEST_F(CloudSaveTest, ACopyThatCantBeReadIsNeverOverwritten) {
    using Mood = StandIn::Mood;
    SignIn();
    RunFrames();
    Play(12, 50, 222);
    Upload();
    const std::string good = *Files::Read(CloudFile());
    // Carries a higher version and a field this build doesn't know. The next copy has the unknown
    // field alone, so its version gives no hint.
    const std::string newer = ReplaceAll(ReplaceAll(good, Application::Version(), "9.0.0"), R"(\"Coins\")", R"(\"Roubles\")");

    // Two builds between releases share their version.
    const std::string hourNewer = ReplaceAll(good, R"(\"SilverCoins\")", R"(\"Marbles\")");
    // Spaces at the end leave the JSON valid, so the third copy differs from the good one in
    // nothing but its size.
    const std::map<std::string, std::string> copies{{"lost connection", good},       {"timeout", good},
                                                    {"too large", good + std::string(600'000, ' ')}, {"of a newer version", newer},
                                                    {"of a newer build", hourNewer}};
    for (const auto& [trouble, copy] : copies) {
        SCOPED_TRACE(trouble);
        UseNewPhone(trouble);
        SignIn();
        while (!CloudSaveController::IsLoggedToAnyPlatform()) RunFrame();
        if (trouble == "lost connection") StandIn::Set("cloud", Mood::Fail);
        if (trouble == "timeout") StandIn::Set("cloud", Mood::Silent);
        Files::Write(CloudFile(), copy);
        // The download began when the sign-in ended: it has to begin anew to meet the trouble.
        controller->SignInByPlayGames();
        // A silent cloud never answers, so time has to pass before the download is given up.
        Run(11);
        RunFrames();
        // Version 60 is above the copy's and the upload is forced. The copy must stay all the
        // same, byte for byte, because it hasn't been compared yet.
        Play(3, 60, 111);
        Upload();
        EXPECT_EQ(Files::Read(CloudFile()), copy);
        Files::Write(CloudFile(), good);
        TakeErrors();
    }
}

// Damage doesn't end the cloud save, and nothing sound makes way for it.
TEST_F(CloudSaveTest, ADamagedCopyIsKeptAsideAndReplaced) {
    SignIn();
    RunFrames();
    Play(12, 50, 222);
    Upload();
    const std::string good = *Files::Read(CloudFile());
    // Where the copy has no usable progress, the phone keeps its own 3 levels and 111 gold. In the
    // last two rows the copy's 12 levels are taken over, while the gold stays the phone's 111.
    const struct {
        const char* damage;
        std::string copy;
        int levels, gold;  // that the player then has
    } rows[] = {
        {"garbage", "garbage", 3, 111},
        {"no progress", "{}", 3, 111},
        {"a wallet that can't be read", ReplaceAll(good, R"(\"Coins\":222)", R"(\"Coins\":two)"), 12, 111},
        {"progress that can't be read", ReplaceAll(good, R"(\"CurrentLocation\":0)", R"(\"CurrentLocation\":[])"), 12, 111},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.damage);
        // ReplaceAll returns the text unchanged if it finds nothing, and the row would then test a
        // sound copy.
        ASSERT_NE(row.copy, good);
        UseNewPhone(row.damage);
        Play(3, 60, 111);
        // Put there before the sign-in, so that the first download meets it.
        Files::Write(CloudFile(), row.copy);
        SignIn();
        RunFrames();
        EXPECT_EQ(ProgressNode::TotalLevelsPassed(), row.levels);
        EXPECT_EQ(Gold(), row.gold);
        // The damaged text is kept unchanged under another name, which frees the usual one for the
        // upload below.
        EXPECT_EQ(Files::Read(CloudFile() + ".damaged"), row.copy);
        Upload();
        EXPECT_EQ(GoldInCloud(), row.gold);
        TakeErrors();
    }
}

TEST_F(CloudSaveTest, APauseBeforeTheComparisonUploadsNothing) {
    SignIn();
    RunFrames();
    Play(12, 50, 222);
    Upload();
    UseNewPhone("new phone");
    Play(3, 60, 111);
    // The answer takes 3 seconds. The pause comes after one, and after two the cloud must still
    // hold 222, although a pause normally uploads. Once the answer is there, 12 levels beat 3 and
    // the phone has 222 as well.
    StandIn::Set("cloud", StandIn::Mood::Ok, 3);
    SignIn();
    Run(1);
    World::Pause(true);
    World::Pause(false);
    Run(1);
    EXPECT_EQ(GoldInCloud(), 222);
    Run(3);
    RunFrames();
    EXPECT_EQ(Gold(), 222);
}

// Changes the profile while the game is already ending, so the last save has to come after the
// components have had their turn.
class LastWord : public Component {
    void ApplicationQuit() override { SettingsNode::SetUserName("Anna"); }
    DESCRIBE(LastWord, (Component), ())
};
REGISTER(LastWord);

TEST_F(CloudSaveTest, AnOrderlyEndWritesAllThatWasChanged) {
    SignIn();
    RunFrames();
    SceneObject::Create("Last").AddComponent<LastWord>();
    World::Quit();
    // No frame runs any more: the upload must have been started by Quit itself, and this only lets
    // it finish.
    Jobs::WaitForAll();
    EXPECT_THAT(*Files::Read(CloudFile()), testing::HasSubstr("Anna"));
    // Read anew from the disk, the name shows that the local file was written too.
    ProfileManager::Forget();
    EXPECT_EQ(SettingsNode::Data().UserName, "Anna");
}

TEST_F(CloudSaveTest, OneSaveInFifteenSecondsIsUploadedUnlessItIsWorthIt) {
    SignIn();
    RunFrames();
    // Gets past the upload that the sign-in has made, so the first save below is free to go.
    Run(16);
    // The third save comes 20 seconds after the last upload, 5 + 15, and goes. The fourth goes
    // after one second because gems were added. The fifth comes one second later without any and
    // stays.
    const struct {
        double wait;
        bool forced;
        bool isUploaded;
    } saves[] = {{0, false, true}, {5, false, false}, {15, false, true}, {1, true, true}, {1, false, false}};
    int gold = 1000;
    for (const auto& save : saves) {
        Run(save.wait);
        // A new amount each time, so an equal one in the cloud can only come from this save.
        BalanceNode::Data().Coins = ++gold;
        BalanceNode::Save();
        if (save.forced) BalanceNode::AddGems(1);
        SaveAndRun();
        EXPECT_EQ(GoldInCloud() == gold, save.isUploaded) << gold;
    }
}

// Not every phone signs in anew at each start.
TEST_F(CloudSaveTest, AServerStillKnowsThePlayerAfterARestart) {
    // Sends the request back as the content of the file, so the test can read the headers the
    // client has sent.
    const HttpServer server([](const std::string& request) { return HttpServer::Reply("200 OK", request); });
    SignIn();
    RunFrames();
    // Gone before the address changes, so it sends nothing to the server itself.
    controller->Object().Destroy();
    RunFrames();
    GlobalConfigManager::Main().StorageUrl = server.Address();
    // A second manager that nobody signs in: whatever it knows of the player must have been stored
    // earlier.
    FirebaseStorageManager restarted;
    restarted.Initialize();
    std::string received;
    restarted.DownloadCloudFile("game.json", Bind(nullptr, [&](const std::string& text) { received = text; }), {}, 1000);
    RunFrames();
    EXPECT_NE(received.find("Authorization: Bearer player:"), std::string::npos);
}

TEST_F(CloudSaveTest, ARevokedAccountIsSignedOutIfItIsThePlayers) {
    Application::SetPlatform(Platform::Ios);
    // Started again so that it is initialized under the new platform.
    StartController();
    SignIn();
    RunFrames();
    // The event alone, while the account is still good: it must not sign the player out. Revoke
    // below withdraws the account for real.
    AccountService::Revoked()();
    RunFrames();
    EXPECT_TRUE(CloudSaveController::IsLoggedToAnyPlatform());
    AccountService::Revoke();
    RunFrames();
    EXPECT_FALSE(CloudSaveController::IsLoggedToAnyPlatform());
}

TEST_F(CloudSaveTest, OfTwoUploadsTheLaterOneStays) {
    SignIn();
    RunFrames();
    // The first upload needs 3 seconds and the second none, so without an order between them the
    // older profile would land last and 222 would stay.
    StandIn::Set("cloud", StandIn::Mood::Ok, 3);
    Play(12, 50, 222);
    Upload();
    StandIn::Set("cloud", StandIn::Mood::Ok, 0);
    Play(13, 60, 333);
    Upload();
    Run(4);
    RunFrames();
    EXPECT_EQ(GoldInCloud(), 333);
}

TEST_F(CloudSaveTest, TheNextStartSignsInAgain) {
    SignIn();
    RunFrames();
    Play(12, 50, 222);
    Upload();
    const Heard<CloudInitializationProcessCompleteEvent> heard;
    Application::SetInternet(false);
    StartController();
    RunFrames();
    EXPECT_EQ(heard.events.size(), 1u);  // offline it ends, too
    Application::SetInternet(true);
    // With 13 levels against 12 the phone's profile wins the comparison. That uses up the first
    // save, so a second one, 16 seconds later, brings the gold into the cloud.
    Play(13, 51, 444);
    SaveAndRun();  // compares now
    Run(16);
    SaveAndRun();
    EXPECT_EQ(GoldInCloud(), 444);

    // Without an answer it is tried again; only a refusal is for good.
    StandIn::Set("sign-in", StandIn::Mood::Fail);
    StartController();
    RunFrames();
    EXPECT_EQ(heard.events.size(), 3u);
    StandIn::Set("sign-in", StandIn::Mood::Ok);
    Play(14, 52, 555);
    // Again two rounds: the first save makes up for the failed sign-in and compares, the second
    // uploads.
    for (int i = 0; i < 2; i++) {
        Run(16);
        SaveAndRun();
    }
    EXPECT_EQ(GoldInCloud(), 555);
    AccountService::Revoke();
    StartController();
    RunFrames();
    EXPECT_FALSE(CloudSaveController::IsLoggedToAnyPlatform());
}

// The game was put aside on one phone while the player went on with another.
TEST_F(CloudSaveTest, WhoComesBackFindsWhatHasHappenedSince) {
    SignIn();
    RunFrames();
    Play(3, 7, 333);
    World::Pause(true);  // no frame follows, but what was there is in the cloud
    Jobs::WaitForAll();
    EXPECT_EQ(GoldInCloud(), 333);
    // What the other phone would have left: 4 levels beat the 3 of this one, so its gold shows
    // whether the copy was taken over.
    const std::string other = ReplaceAll(ReplaceAll(*Files::Read(CloudFile()), R"(\"TotalLevelsPassed\":3)", R"(\"TotalLevelsPassed\":4)"),
                                         R"(\"Coins\":333)", R"(\"Coins\":444)");
    Files::Write(CloudFile(), other);
    Run(16);
    World::Pause(false);
    RunFrames();
    EXPECT_EQ(Gold(), 444);
}

// A tablet lies open in the menu while the player goes on with the phone.
TEST_F(CloudSaveTest, AnOldProfileNeverTakesThePlaceOfANewerOne) {
    SignIn();
    RunFrames();
    Play(24, 7, 333);
    Upload();
    // 30 levels against the tablet's 24, so the cloud's copy is further in both rounds.
    const std::string old = ReplaceAll(*Files::Read(CloudFile()), R"(\"TotalLevelsPassed\":24)", R"(\"TotalLevelsPassed\":30)");
    for (const int gold : {444, 555}) {
        const std::string newer = ReplaceAll(old, R"(\"Coins\":333)", R"(\"Coins\":)" + std::to_string(gold));
        Files::Write(CloudFile(), newer);
        // Added gems make the next save worth an upload at once, so the tablet does try to write
        // over the newer copy.
        BalanceNode::AddGems(1);
        if (gold == 444) SaveAndRun();  // else it is only noticed as the tablet is put aside
        World::Pause(true);
        Jobs::WaitForAll();
        EXPECT_EQ(Files::Read(CloudFile()), newer);
        World::Pause(false);
        RunFrames();
        EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 30);
        EXPECT_EQ(Gold(), gold);
        // The tablet now has the 30 levels it took over. It has to fall behind again, or the
        // second round would compare equals.
        Play(24, 7, 333);
    }
}

class CloudSaveInHotelTest : public MenuWorldTest {
protected:
    CloudSaveInHotelTest() : MenuWorldTest(2) {}

    // The same waiting as in CloudSaveTest, which this fixture doesn't derive from.
    static void RunAndWait() {
        for (int i = 0; i < 12; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
    }

    // It has won 50 levels, that of the phone 2.
    static CloudSaveController& PutFurtherProfileIntoCloud() {
        FirebaseStorageManager::Instance().Initialize();
        CloudSaveController& controller = SceneObject::Create("Cloud").AddComponent<CloudSaveController>();
        controller.Initialize();
        controller.SignInByPlayGames();
        RunAndWait();
        // The phone uploads its real profile first, and then the number of levels is changed in
        // the file. The copy thus stays readable and belongs to the same player.
        ProgressNode::Data().TotalLevelsPassed = 2;
        ProgressNode::Save();
        CloudSaveController::ForceNextSaveToUpload();
        ProfileManager::Save(true);
        RunAndWait();
        const GlobalConfig& config = GlobalConfigManager::Main();
        const std::string path = ReplaceAll(config.userSandboxPath, "{UserId}", FirebaseStorageManager::Instance().CurrentUserId());
        const std::string file = Application::PersistentDataPath() + "/" + config.StorageUrl + "/" + path + "game.json";
        Files::Write(file, ReplaceAll(*Files::Read(file), R"(\"TotalLevelsPassed\":2)", R"(\"TotalLevelsPassed\":50)"));
        return controller;
    }
};

TEST_F(CloudSaveInHotelTest, AProfileThatIsFurtherWaitsForTheEndOfTheLevel) {
    CloudSaveController& controller = PutFurtherProfileIntoCloud();
    HotelPlayer::StartLevel();
    // Signing in again starts a new download, which finds the 50 levels while a level is being
    // played.
    controller.SignInByPlayGames();
    RunAndWait();
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 2);
    EXPECT_TRUE(GameSessionController::Instance()->IsPlaying());

    // The prize is on its way when the level is won.
    GoalsConfigManager::LevelMainGoal->SetScore(GoalsConfigManager::LevelMainGoal->TargetScore());
    // With the score already reached, the last guest ends the level.
    GoalsConfigManager::GuestsServedGoal->SetGuestsServed(GoalsConfigManager::GuestsServedGoal->TotalGuestsOnLevel());
    EXPECT_FALSE(GameSessionController::Instance()->IsPlaying());
    controller.SignInByPlayGames();
    RunAndWait();
    Run(2.6);
    // 2 + 1: the won level is counted in the phone's own profile, which the cloud's must not
    // replace before the prize has arrived.
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 3);
    UIManager::ForceHideAll();
    Run(20);
    // With the windows closed, this save leads to the comparison that was put off.
    ProfileManager::Save(true);
    RunAndWait();
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 50);
}

TEST_F(CloudSaveInHotelTest, AProfileTakenOverInTheMiddleOfAnEventBeginsOutside) {
    CloudSaveController& controller = PutFurtherProfileIntoCloud();
    GameEventsNode::CheckForConfigUpdates();
    GameEventsDataContainer& events = GameEventsNode::Data();
    // One that takes place where he is: going there loads no scene.
    events.currentActiveEventName =
        FindRow(GameEventsConfigManager::Main().EventsConfig, &GameEventsConfig::EventConfig::EventLocation, HotelName::WestRoad)->EventName;
    // The event's saved state is copied as well, so that he can go inside.
    events.lastGameEventSavedData = *std::ranges::find(events.eventsData, events.currentActiveEventName, &GameEventSaveToken::eventName);
    GameEventsNode::GoToEventLocation();
    ASSERT_TRUE(GameEventsNode::IsInsideEvent());
    SceneObject::Create("Scenes").AddComponent<ScenesManager>();
    SettingsNode::gameInitializationStarted = true;
    controller.SignInByPlayGames();
    RunAndWait();
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 50);
    // The profile from the cloud was never in the event, so the player may not stay in it.
    EXPECT_FALSE(GameEventsNode::IsInsideEvent());
}
