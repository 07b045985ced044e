/*
 * Opens the settings and the small dialogs from their templates, presses their buttons by name and
 * compares the profile, the texts and the open windows with what should follow. Open shows a
 * window and lets 0.3 seconds pass; Tap, Type and Says then reach its parts through Find. Tests of
 * sign-in, videos and saving also start the services they need and, where results come from
 * background jobs, wait for those.
 */
#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/records/level_events.h"
#include "events/records/startup_events.h"
#include "events/records/window_events.h"
#include "framework/config/service_configs.h"
#include "framework/windows/ui_manager.h"
#include "platform/stand_in.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/profile_world.h"
#include "profile/settings_node.h"
#include "services/max_controller.h"
#include "ui/ad_loading_window.h"
#include "ui/cloud_login_window.h"
#include "ui/debug_button.h"
#include "ui/enter_name_window.h"
#include "ui/rate_us_window.h"
#include "ui/report_window.h"
#include "ui/settings_window.h"

// Settings and small dialogs, as their templates have them.
class SmallWindowsTest : public ProfileTest {
protected:
    SmallWindowsTest() { SceneObject::Create("managers").AddComponent<UIManager>(); }

    template <class T>
    static T& Open() {
        T* window = UIManager::Show<T>();
        Run(0.3);
        return *window;
    }
    // Throws instead of returning null, so a part missing from a template fails the test by its
    // name and doesn't crash it.
    static SceneObject& Find(const std::string& name) {
        SceneObject* object = Scenes::FindObject(name);
        if (!object) throw std::runtime_error("there is no " + name);
        return *object;
    }
    static void Tap(const std::string& name) { Find(name).GetComponent<Button>()->Invoke(); }
    static std::string Says(const std::string& name) { return Find(name).GetComponentInChildren<Text>()->GetText(); }
    static void Type(const std::string& text) { Find("name").GetComponent<InputField>()->SetText(text); }
};

TEST_F(SmallWindowsTest, SwitchesShowAndChangeWhatIsStored) {
    SettingsNode::SetSoundsOn(false);
    Open<SettingsWindow>();
    // One switch is off and one on, which gives both pictures to compare with after the taps have
    // swapped them.
    const Picture* off = Find("sounds").Child("back")->GetComponent<Image>()->sprite;
    const Picture* on = Find("music").Child("back")->GetComponent<Image>()->sprite;
    EXPECT_NE(off, on);
    Tap("sounds");
    Tap("music");
    EXPECT_TRUE(SettingsNode::SoundsOn());
    EXPECT_FALSE(SettingsNode::MusicOn());
    EXPECT_EQ(Find("sounds").Child("back")->GetComponent<Image>()->sprite, on);
    EXPECT_EQ(Find("music").Child("back")->GetComponent<Image>()->sprite, off);
}

TEST_F(SmallWindowsTest, AnotherLanguageIsMarkedAndFollowedAtOnce) {
    // Collects the events from here on, so it has to exist before the language is changed.
    const Heard<ChangeLanguage> heard;
    Open<SettingsWindow>();
    EXPECT_EQ(Says("letters"), "EN");
    Tap("language");
    Run(0.3);
    const auto buttons = Find("languages").GetComponentsInChildren<Button>();
    ASSERT_EQ(buttons.size(), Localization::Languages().size());
    buttons[1]->Invoke();
    for (std::size_t i = 0; i < buttons.size(); i++) EXPECT_EQ(buttons[i]->Object().Child("chosen")->IsActive(), i == 1);
    EXPECT_EQ(Says("letters"), "RU");
    EXPECT_EQ(heard.events.size(), 1u);

    // The back key closes the list, and then the settings.
    EventsController::Fire(EscapeButtonClicked{});
    Run(0.4);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::SettingsWindow));
    EventsController::Fire(EscapeButtonClicked{});
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(SmallWindowsTest, TheSupportWantsANameOfTwoLettersOrOneKanji) {
    Open<SettingsWindow>();
    Tap("help");
    Run(0.3);
    // One letter, but two bytes in UTF-8, so counting bytes would let it pass; the single kanji
    // below has three bytes and is accepted as a name.
    Type("Я");
    Tap("send");
    EXPECT_EQ(SettingsNode::Data().UserSupportName, "");
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ReportWindow));
    Type("Ян");
    Tap("send");
    EXPECT_EQ(SettingsNode::Data().UserSupportName, "Ян");
    Run(0.4);
    Tap("help");  // from now on it leads to the support itself
    EXPECT_FALSE(UIManager::IsWindowsOpened(WindowsEnum::ReportWindow));
    // Opened directly, as the help button no longer leads here once a name is stored.
    Open<ReportWindow>();
    Type("蓮");
    Tap("send");
    EXPECT_EQ(SettingsNode::Data().UserSupportName, "蓮");
}

TEST_F(SmallWindowsTest, ANameHasMoreThanOneLetterUnlessItIsAKanji) {
    Open<EnterNameWindow>();
    const SceneObject& button = *Find("name").Parent()->Child("continue");
    Type("蓮");
    EXPECT_TRUE(button.IsActive());
    Type("Л");
    EXPECT_FALSE(button.IsActive());
    Type("Лена");
    Tap("continue");
    // Typed and sent after the first name was accepted: that one has to stay.
    Type("Lena");
    Tap("continue");
    EXPECT_EQ(SettingsNode::Data().UserName, "Лена");
}

TEST_F(SmallWindowsTest, OnlyGoodRatingsAreForTheStore) {
    struct Case {
        std::string tapped;
        bool isRated;
        int counter;
    };
    // The counter goes up when the player gives no good rating: star_3 makes it 1, close makes it
    // 2, and star_4 leaves it at 2 but marks the game as rated. The cases build on each other, so
    // their order matters.
    for (const Case& one : {Case{"star_3", false, 1}, {"close", false, 2}, {"star_4", true, 2}}) {
        SCOPED_TRACE(one.tapped);
        UIManager::Show<RateUsWindow>();
        RunFrame();  // it still appears
        Tap(one.tapped);
        // A second tap on the closing window must count for nothing.
        Tap(one.tapped);
        EXPECT_EQ(AnalyticsNode::PlayerRatedGamePref(), one.isRated);
        EXPECT_EQ(AnalyticsNode::PlayerRateShowCounterPref(), one.counter);
        Run(0.4);
        EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    }
}

TEST_F(SmallWindowsTest, TheFirstSignInBringsGemsAndClosesItsWindow) {
    FirebaseStorageManager::Instance().Initialize();
    SceneObject::Create("Cloud").AddComponent<CloudSaveController>().Initialize();
    // Jobs end in the background and their results are taken up in frames, which may start further
    // jobs, so both take turns 30 times.
    const auto wait = [] {
        for (int i = 0; i < 30; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
    };
    wait();
    const int gems = BalanceNode::GetResourceCount(ResourceType::Gems);
    Open<CloudLoginWindow>();
    StandIn::Set("sign-in", StandIn::Mood::Fail);
    Tap("games");
    EXPECT_TRUE(Find("pending").IsActive());
    wait();
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_FALSE(CloudSaveController::IsLoggedToAnyPlatform());

    StandIn::Set("sign-in", StandIn::Mood::Ok);
    Open<CloudLoginWindow>();
    // The failed attempt has not used up the gift, so it is still offered.
    EXPECT_TRUE(Find("games").Child("gems")->IsActive());
    Tap("games");
    wait();
    EXPECT_TRUE(CloudSaveController::IsLoggedToAnyPlatform());
    EXPECT_GT(BalanceNode::GetResourceCount(ResourceType::Gems), gems);

    Open<CloudLoginWindow>();
    EXPECT_EQ(Says("games"), Localization::Get("CloudSaveLoginTab/SignedIn"));
    EXPECT_FALSE(Find("games").Child("gems")->IsActive());
    // Pressed while signed in, it must not sign the player out; that is for the leave button.
    Tap("games");
    EXPECT_TRUE(CloudSaveController::IsLoggedToAnyPlatform());
    Run(1);
    Tap("leave");
    EXPECT_FALSE(CloudSaveController::IsLoggedToAnyPlatform());
}

TEST_F(SmallWindowsTest, TheWaitForAVideoEndsWithTheVideo) {
    // The settings are there but the event isn't fired yet, so at first there is no video and the
    // window has to stay.
    AdsConfigManager::Main().MaxSettings = {Application::Identifier(), "", "film", "film"};
    MaxController::Instance();
    Open<AdLoadingWindow>().InitAdAction("FreeLife", {});
    Run(2);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::AdWaitWindow));
    EventsController::Fire(BehaviorsInitializedEvent{});  // from now on there are videos
    Run(2);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_TRUE(Scenes::FindObject("film_close"));
}

TEST_F(SmallWindowsTest, AWipedGameIsNotSavedAgainWhenItEnds) {
    // Gives the reset something to wipe.
    ProfileManager::Save(true);
    SceneObject::Create("debug").AddComponent<DebugButton>().ResetGame();
    ProfileManager::Save(true);
    // Saves may still be written by background jobs, so the folder is read after they have ended.
    Jobs::WaitForAll();
    EXPECT_TRUE(Files::List(folder + "/saves").empty());
    EXPECT_TRUE(Application::IsQuitting());
}
