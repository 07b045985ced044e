// From the first picture to the first level, whatever answers late or not at all.

#include <nlohmann/json.hpp>

#include "app/tutorial_pupil.h"
#include "app/whole_game.h"
#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/clock.h"
#include "engine/ui/button.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/levels/level_config_manager.h"
#include "platform/service_settings.h"
#include "profile/ads_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "services/version_control_manager.h"
#include "session/game_start.h"

namespace {

class StartUpTest : public WholeGameTest {
protected:
    // Runs the commands in order and names the failing one in the trace. ASSERT leaves only this
    // function: after a command that throws, the rest of the list is skipped, but the test that
    // called Do goes on with its next line.
    void Do(std::initializer_list<const char*> commands) {
        for (const char* command : commands) {
            SCOPED_TRACE(command);
            ASSERT_NO_THROW(player.Run(command));
        }
    }
    static bool AreButtonsShown() { return GameStart::Instance()->playButton->Object().IsActive(); }
};

// Each parameter is a list of commands that is run before Boot, so the services already behave
// that way when the game starts.
class LateServicesTest : public StartUpTest, public testing::WithParamInterface<std::vector<const char*>> {};

}  // namespace

TEST_P(LateServicesTest, ANewPlayerWinsTheFirstLevelAndStartsTheSecond) {
    for (const char* command : GetParam()) player.Run(command);
    Boot();
    Do({"until window GdprWindow", "wait 1", "tap agree"});
    player.WaitUntil(AreButtonsShown, 40, "the play button");
    Do({"wait 1", "tap play"});
    // If Follow returns false, the game gets 0.25 more before the next try. Running out of the 60
    // only ends the loop, so a stuck story has to show in the commands and the check that follow.
    for (const double end = Clock::Real() + 60; !player.Holds("playing") && Clock::Real() < end;)  // the story leads into the level
        if (!TutorialPupil::Follow(player)) player.Wait(0.25);
    Do({"play", "until won within 0", "wait 3", "home", "level"});
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 1);
}

// The empty list is the undisturbed start. In the three late pairs another service comes last each
// time: time with 4 against 1, the cloud with 4 against 1, the bundles with 9 against 2.
INSTANTIATE_TEST_SUITE_P(Orders, LateServicesTest,
                         testing::Values(std::vector<const char*>{}, std::vector{"service time late 4", "service cloud late 1"},
                                         std::vector{"service cloud late 4", "service bundles late 1"}, std::vector{"service bundles late 9", "service time late 2"},
                                         std::vector{"service cloud silent", "service time silent"}, std::vector{"service cloud fail", "service time fail"}));

// Whoever signs in on the first screen plays at once. The catalogue that is fetched for the account changes nothing then.
TEST_F(StartUpTest, PlayBeginsOnce) {
    struct Counter : Tracked {
        int plays = 0, startScreens = 0;
        void OnPlay(const OnGdrpAccepted&) { plays++; }
        void OnScene(const std::string& name) { startScreens += name == "StartScreen"; }
    } counter;
    // With the consent given before Boot no GdprWindow comes in between, and the test can wait for
    // the buttons directly.
    AdsNode::GdprAgreementAccept();
    Boot();
    player.WaitUntil(AreButtonsShown, 10, "the play button");
    EventsController::Subscribe<&Counter::OnPlay>(&counter);
    Scenes::Loaded().Add(Bind<&Counter::OnScene>(&counter));
    player.Run("service cloud late 1");
    // Stored before the event is fired, because the play is already counted on the line after it,
    // without a frame in between.
    StoredSettings::SetInt("PlayGamesFirebaseLoggedIn", 1);
    EventsController::Fire(CloudInitializationProcessCompleteEvent{});
    EXPECT_EQ(counter.plays, 1);
    player.Run("until scene Hotel_Permanent");
    EXPECT_EQ(counter.plays, 1);
    EXPECT_EQ(counter.startScreens, 1);
}

TEST_F(StartUpTest, ASignInWithoutAnswerKeepsNobodyOut) {
    AdsNode::GdprAgreementAccept();
    // Nobody taps play here: with the stored login the start goes on by itself, and the silent
    // sign-in may hold it up for no more than 30.
    StoredSettings::SetInt("PlayGamesFirebaseLoggedIn", 1);
    Do({"service sign-in silent"});
    Boot();
    Do({"until scene Hotel_Permanent within 30"});
}

TEST_F(StartUpTest, TheBackKeyClosesAWindowOrAsksToLeave) {
    AdsNode::GdprAgreementAccept();
    Boot();
    player.WaitUntil(AreButtonsShown, 10, "the play button");
    for (const char* button : {"tap settings", "tap sign_in"}) Do({button, "wait 1", "back", "wait 0.5", "until no window within 0"});
    // Without a window, back opens the question whether to leave, and a second back closes it
    // instead of leaving.
    Do({"back", "until window ExitConfirmWindow within 1", "wait 1", "back", "until no window within 1"});
}

// The grand hotel, with which the game begins, is downloaded. Nobody needs it to play.
TEST_F(StartUpTest, WithoutTheGrandHotelOnePlaysInTheFirst) {
    AdsNode::GdprAgreementAccept();
    Do({"service bundles fail"});
    Boot();
    player.WaitUntil(AreButtonsShown, 10, "the play button");
    // The failed download is told first; once back has closed the window, the player lands in
    // Hotel_01 without another tap.
    Do({"tap play", "until window SomeErrorWindow within 5", "wait 1", "back", "until scene Hotel_01 within 10"});
}

TEST_F(StartUpTest, OfflineOnePlaysAtOnce) {
    AdsNode::GdprAgreementAccept();
    Do({"service internet fail"});
    Boot();
    player.WaitUntil(AreButtonsShown, 10, "the play button");
    Do({"tap play", "until scene Hotel_01 within 5"});
}

TEST_F(StartUpTest, OnTheWayToAHotelThatCannotBeFetchedOneMayTurnBack) {
    AdsNode::GdprAgreementAccept();
    Boot();
    Do({"home", "jump WestRoad 5", "home", "service internet fail"});
    // The internet is already off, so the island can't be fetched and the move has to be undone,
    // in the selected location as well as in MaxLocation.
    ProgressNode::ChangeLocation(HotelName::Island, true);
    Do({"until window SomeErrorWindow within 5", "wait 1", "back", "home", "until scene Hotel_01 within 0"});
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    EXPECT_EQ(ProgressNode::Data().MaxLocation, HotelName::WestRoad) << "the next start would ask for the island";
}

// Without the hotels that the player has reached there is nothing to play.
TEST_F(StartUpTest, MissingHotelsAreFetchedUntilTheyAreThere) {
    AdsNode::GdprAgreementAccept();
    ProgressNode::Data().MaxLocation = HotelName::Island;
    Do({"service bundles fail"});
    Boot();
    // The first new try fails as well, and the window has to be there after it. Only the try after
    // the bundles are ok again closes it and shows the buttons.
    Do({"until window SomeErrorWindow within 5", "wait 1", "tap try_again", "wait 1", "until window SomeErrorWindow within 0"});
    EXPECT_FALSE(AreButtonsShown());
    Do({"service bundles ok", "tap try_again", "wait 1", "until no window within 0"});
    EXPECT_TRUE(AreButtonsShown());
}

TEST_F(StartUpTest, AnOutdatedVersionDoesntGetIntoTheHotel) {
    ServiceSettings::Main().UpdateServer = "https://update.example.com/";
    std::string answer = "false";
    // The answer is captured by reference, so assigning it anew further down changes what the
    // server replies next.
    HttpClient::SetStandIn([&](const HttpRequest&) { return HttpResponse{HttpResponse::Result::Success, 200, {}, answer, ""}; });
    AdsNode::GdprAgreementAccept();
    Boot();
    player.WaitUntil(AreButtonsShown, 10, "the play button");
    player.Run("tap play");
    // The menu must not be reached: the command is expected to run out of its 20 and throw, with
    // the update window standing there.
    EXPECT_THROW(player.Run("until menu within 20"), ScriptError);
    player.Run("until window UpdateRewardWindow within 0");
    const VersionControlManager& versions = *VersionControlManager::Instance();
    EXPECT_TRUE(versions.needUpdate);
    EXPECT_FALSE(versions.versionApplied);
    EXPECT_FALSE(ProfileManager::Data().UpdateGiftReceived);  // for the next version

    answer = "true";
    VersionControlManager::Instance()->CheckVersionUpdate(false);
    player.Wait(0.1);
    EXPECT_TRUE(versions.versionApplied);
    EXPECT_TRUE(versions.needUpdate);
}

TEST_F(StartUpTest, ARunBeginsInTheHotelBeforeTheLiveEvent) {
    DecorationsNode::UnlockPermanentHotel();  // where new players begin
    // The player stands in Space and came from WestRoad. The start goes back there and clears
    // cameFromLocation, so the way back is used once.
    ProgressNode::Data().CurrentLocation = HotelName::Space;
    GameEventsNode::Data().cameFromLocation = HotelName::WestRoad;
    AdsNode::GdprAgreementAccept();
    Boot();
    player.WaitUntil(AreButtonsShown, 10, "the play button");
    Do({"tap play", "until scene Hotel_01"});
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    EXPECT_EQ(GameEventsNode::Data().cameFromLocation, HotelName::None);
}

TEST_F(StartUpTest, AProfileFromTheCloudIsAskedForItsConsent) {
    AdsNode::GdprAgreementAccept();
    Boot();
    // Changed in the data alone, without firing an event, so the start has to notice by itself
    // that the consent is gone.
    AdsNode::Data().GdprAgreementAccepted = false;
    Do({"until window GdprWindow within 20", "wait 1", "tap agree"});
    player.WaitUntil(AreButtonsShown, 20, "the play button");
}

// The catalogue of a newer version opens a hotel, and on another device the player has moved there.
TEST_F(StartUpTest, NobodyStaysInAHotelThatThisVersionLacks) {
    DecorationsNode::UnlockPermanentHotel();  // where new players begin
    Json catalogue = ParseJson(*Resources::ReadText("configs/LevelConfigManager"), "catalogue");
    Json& hotels = catalogue["_localInstance"]["Locations"];
    // A copy of the first hotel keeps the new entry complete; just its name and its scene are
    // changed, to a scene that this version doesn't have.
    hotels[1] = hotels[0];
    hotels[1]["Name"] = HotelName::Island;
    hotels[1]["LocationMainScene"] = "Hotel_99";
    const std::string folder = Application::PersistentDataPath() + "/" + GlobalConfigManager::Main().StorageUrl + "/LevelConfig/prod/DefaultConfig";
    Files::CreateFolder(folder);
    Files::Write(folder + "/LevelConfigManager.json", catalogue.dump());

    // The profile stands in the island, unlocked, so it is the missing scene that keeps the player
    // out. The start moves to WestRoad and marks entry 1, the one written above, as coming soon.
    ProgressNode::SilentlyChangeLocation(HotelName::Island);
    ProgressNode::GetLocationDataByName(HotelName::Island)->LocationUnlocked = true;
    AdsNode::GdprAgreementAccept();
    Boot();
    player.WaitUntil(AreButtonsShown, 20, "the play button");
    Do({"tap play", "until scene Hotel_01"});
    EXPECT_EQ(ProgressNode::CurrentSelectedLocation(), HotelName::WestRoad);
    EXPECT_TRUE(LevelConfigManager::Main().Locations[1].IsComingSoon);
}
