/*
 * Checks how the groups of split tests are fetched, drawn, stored and applied. A test puts a
 * configuration into the cloud folder with Put or PutTest and calls Start, which lets TestsManager
 * initialize and waits for the event that ends it. After that the group can be read from
 * BehaviorsManager, and it is also kept in a state file named after the test and in the profile.
 * Several tests set CurrentVariant to 0 before another Start, so that a group found afterwards
 * can't be a leftover in memory.
 */
#include "splittests/behaviors_manager.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/ui/localization.h"
#include "events/records/startup_events.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/level_config_manager.h"
#include "platform/stand_in.h"
#include "profile/firebase_storage_manager.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/tests_node.h"
#include "services/analytics_recorder.h"
#include "splittests/behaviors.h"
#include "splittests/tests_manager.h"

class BehaviorsManagerTest : public ProfileTest {
protected:
    BehaviorsManagerTest() {
        manager = &SceneObject::Create("Tests").AddComponent<TestsManager>();
        RunFrame();
    }

    // The file in the cloud, with a section of one test or as it stands.
    void Put(const std::string& config) { ASSERT_TRUE(Files::CreateFolder(folder + "/cloud") && Files::Write(CloudFile(), config)); }
    void PutTest(const std::string& name, const std::string& section) { Put("{\"" + name + "\": " + section + "}"); }
    std::string CloudFile() const { return folder + "/cloud/behaviors.json"; }

    // Presses play. What the file names is applied, whatever was there before.
    void Start() {
        // The count taken before makes sure that a new event is awaited, not one from an earlier
        // start. Up to 360 frames are given, with the jobs finished before each, and exactly one
        // more event must come.
        const std::size_t before = announced.events.size();
        manager->InitBehaviors();
        for (int i = 0; i < 60 * 6 && announced.events.size() == before; i++) {
            Jobs::WaitForAll();
            RunFrame();
        }
        ASSERT_EQ(announced.events.size(), before + 1) << "the start doesn't end";
        EXPECT_TRUE(BehaviorsManager::behaviorsInitialized);
    }

    static ClockBehavior& Clock() { return *BehaviorsManager::GetBehavior<ClockBehavior>(); }

    // A_control has weight 0, so the draw can only give the other group. It is written b_HARD here
    // but read back as B_hard: the case of a group's name doesn't matter.
    static constexpr const char* EverybodyB = R"({"Variants": {"A_control": {"Weight": 0}, "b_HARD": {"Weight": 5}}, "TestingNow": true, "Source": "Update"})";

    Heard<BehaviorsInitializedEvent> announced;
    TestsManager* manager;
};

TEST_F(BehaviorsManagerTest, TheStartEndsWhateverTheCloudAnswers) {
    struct Waiting : Tracked {
        int count = 0;
        void OnApplied() {
            // On the first call the flag is still false; on later ones it is still true from the
            // start before, as a new start doesn't reset it.
            EXPECT_EQ(BehaviorsManager::behaviorsInitialized, count > 0);  // comes after those who wait for it
            count++;
        }
    } waiting;
    manager->onBehaviorsManagerInit.Add(Bind<&Waiting::OnApplied>(&waiting));
    Start();  // there is no file
    EXPECT_FALSE(ProfileManager::Data().IsNew);
    Put("{}");
    Start();
    StandIn::Set("cloud", StandIn::Mood::Silent);
    Start();
    StandIn::Set("cloud", StandIn::Mood::Fail);
    Start();
    StandIn::Set("cloud", StandIn::Mood::Ok);
    // Broken text, no text, a list instead of an object and an object that breaks off: each start
    // still comes to its end and leaves two errors.
    for (const char* nonsense : {"nonsense", "", "[1, 2]", "{\"GuestCurrency\": "}) {
        Put(nonsense);
        Start();
        EXPECT_EQ(TakeErrors().size(), 2u) << nonsense;
    }
    Application::SetInternet(false);
    Start();
    // No file, an empty object, silent, failing, four kinds of nonsense and offline: 1 + 1 + 1 + 1
    // + 4 + 1 = 9 starts, each told once.
    EXPECT_EQ(waiting.count, 9);
}

TEST_F(BehaviorsManagerTest, ASpoiltDownloadLeavesTheLastSoundOne) {
    PutTest("GuestCurrency", EverybodyB);
    Start();
    EXPECT_EQ(BehaviorsManager::GetVariant("GuestCurrency"), "B_hard");
    // Set back by hand, so the group seen at the end has to come out of the second start, although
    // its download can't be read.
    BehaviorsManager::GetBehavior("GuestCurrency")->CurrentVariant = 0;
    Put("<html>Log in to this network</html>");
    Start();
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(BehaviorsManager::GetVariant("GuestCurrency"), "B_hard");
}

TEST_F(BehaviorsManagerTest, WhatIsWrongWithOneTestDoesNotTouchTheOthers) {
    // What is wrong, in turn: no object, an empty one, no Source, neither TestResult nor
    // TestingNow, two groups that differ only in case, and Params for a group that Variants
    // doesn't have.
    const char* const unsound[] = {
        "5", "{}", R"({"Variants": {"A_cont": {}}, "TestResult": "A_cont"})", R"({"Variants": {"A_cont": {}}, "Source": "Install"})",
        R"({"Variants": {"A_cont": {}, "a_cont": {}}, "TestResult": "A_cont", "Source": "Install"})",
        R"({"Variants": {"A_cont": {}}, "Params": {"B_pwall": {}}, "TestResult": "A_cont", "Source": "Install"})",
    };
    for (const char* section : unsound) {
        // The sound test comes last in the file, so the reading has to go on past the unsound
        // ones.
        Put("{\"Clock_v2\": " + std::string(section) + ", \"clock_v2\": 7, \"GuestCurrency\": " + EverybodyB + "}");
        BehaviorsManager::GetBehavior("GuestCurrency")->CurrentVariant = 0;
        Start();
        const std::vector<std::string> errors = TakeErrors();
        ASSERT_EQ(errors.size(), 2u) << section;
        EXPECT_EQ(errors[0], "Clock_v2 have some problems");
        EXPECT_FALSE(Files::Exists(folder + "/Clock_v2.json"));
        EXPECT_EQ(BehaviorsManager::GetVariant("GuestCurrency"), "B_hard");
    }
}

TEST_F(BehaviorsManagerTest, TestsAreFoundByTypeAndByName) {
    EXPECT_EQ(BehaviorsManager::GetBehavior("Clock_v2"), &Clock());
    EXPECT_EQ(BehaviorsManager::GetBehavior<LevelFourBehavior>(), nullptr);
    EXPECT_EQ(BehaviorsManager::GetVariant("Hotel_01-Level_03"), "");
    EXPECT_EQ(BehaviorsManager::RunningTest<ClockBehavior>(), nullptr);
    Clock().isTesting = Clock().Enabled = true;
    EXPECT_EQ(BehaviorsManager::RunningTest<ClockBehavior>(), &Clock());
    // Setting isTesting is enough for GetActiveTests. NewBalance comes first although Clock_v2 was
    // switched on before it, so the list doesn't follow the order of switching on.
    BehaviorsManager::GetBehavior("NewBalance")->isTesting = true;
    EXPECT_THAT(BehaviorsManager::GetActiveTests(), testing::ElementsAre(BehaviorsManager::GetBehavior("NewBalance"), &Clock()));
}

TEST_F(BehaviorsManagerTest, NewPlayersFollowTheStory) {
    ProfileManager::Data().IsNew = true;
    Application::SetInternet(false);  // the game's own configuration
    GlobalConfigManager::Main().Android_ConfigFilepath = "configs/prod/android/";
    Start();
    const auto* story = BehaviorsManager::RunningTest<StorylineBehavior>();
    ASSERT_TRUE(story);
    EXPECT_EQ(story->GetCurrentGroupType(), StorylineGroup::B_family);
    EXPECT_FALSE(Files::Exists(folder + "/configs/prod/android/behaviors.json"));  // the next version's may differ
    EXPECT_TRUE(story->IsReadingSpeedRecordAvailable());
    // A border belongs to the class below it: 0.8 is still low and 1.5 still high, while 1.51 is
    // already the highest.
    const std::pair<float, const char*> readings[] = {{0.3f, "lowest"}, {0.4f, "low"}, {0.8f, "low"}, {1.2f, "normal"}, {1.5f, "high"}, {1.51f, "highest"}};
    for (const auto& [coefficient, readability] : readings) EXPECT_STREQ(StorylineBehavior::GetReadability(coefficient), readability) << coefficient;
}

TEST_F(BehaviorsManagerTest, ServicesHearTheLanguageOfTheFirstStartInEnglish) {
    StoredSettings::DeleteAll();
    for (const char* language : {"ru", "ja"}) {
        Localization::SetLanguage(language);
        // Built only for what its constructor stores. Russian is kept at the first pass, and
        // Japanese can't replace it at the second.
        StorylineBehavior();
        EXPECT_EQ(StorylineBehavior::GetLocalLang(), "Russian");
    }
}

TEST_F(BehaviorsManagerTest, WhoGetsTheLiftGameGetsATokenForItAndALesson) {
    const auto reward = [] { return DailyLoginConfigManager::Get(7)->Resources.front(); };
    std::vector<LevelSettings>& levels = LevelConfigManager::Main().Locations.front().Difficulties.front().Chapters.front().Levels;
    levels.resize(12);
    const auto tutorial = [&] { return levels.back().BetweenLevelTutorBehavior; };
    // This text is there to be overwritten: the default group has to clear it, and the other one
    // puts in its own.
    levels.back().BetweenLevelTutorBehavior = "Another";
    // A test that has ended applies its TestResult; there are no variants to draw from here.
    PutTest("MiniGame", R"({"TestingNow": false, "Source": "Install", "TestResult": "A_default", "Variants": {}})");
    Start();
    EXPECT_EQ(reward(), (ResourceRewardInfo{ResourceType::Gems, 5}));
    EXPECT_EQ(tutorial(), "");

    PutTest("MiniGame", R"({"TestingNow": true, "Source": "Install", "Variants": {"C_add": {"Weight": 1}}})");
    Start();
    EXPECT_EQ(reward(), (ResourceRewardInfo{ResourceType::Tokens, 1}));
    EXPECT_EQ(tutorial(), "Tutor_11_12_LiftMiniGameTutor");
}

TEST_F(BehaviorsManagerTest, LiveEventsAreOfferedToTheirGroups) {
    GameEventsConfig::EventConfig event;
    event.EventName = GameEventName::FirstEvent;
    event.EventChapters.resize(1);
    event.EventChapters[0].Gifts.resize(2);
    event.EventChapters[0].Gifts[1].Coins = 300;
    GameEventsConfigManager::Main().EventsConfig = {event};
    // Taken from the manager, not from the local event, which was copied into it: the starts
    // change the manager's configuration.
    const auto& gift = GameEventsConfigManager::Main().EventsConfig[0].EventChapters[0].Gifts[1];
    AnalyticsRecorder::Connect();
    GameEventsBehavior& test = *BehaviorsManager::GetBehavior<GameEventsBehavior>();
    EXPECT_FALSE(test.IsEventsAvailable());
    // The result of an ended test changes the gifts, but the events stay unavailable until the
    // test is running.
    PutTest("Weekend", R"({"TestResult": "B_reward_common", "Source": "Install", "Variants": {}})");
    Start();
    EXPECT_FALSE(test.IsEventsAvailable());
    EXPECT_EQ(gift.Gems, 50);
    EXPECT_EQ(gift.Boosters.size(), 3u);

    PutTest("Weekend", R"({"TestingNow": true, "AnalyticsEnabled": true, "Source": "Install", "Variants": {"C_reward_skin": {"Weight": 1}}})");
    Start();
    EXPECT_TRUE(test.IsEventsAvailable());
    EXPECT_EQ(gift.Skins.size(), 2u);
    // The 300 coins and the 50 gems seen above must both be gone: the group replaces the whole
    // gift instead of adding to it.
    EXPECT_EQ(gift.Coins + gift.Gems + gift.Immortality, 0);
    EXPECT_TRUE(gift.Boosters.empty());

    AnalyticsRecorder::Take();
    test.OnEventLevelStarted(0);
    // Levels count from 0 and are reported from 1: 0, 9 and 59 give 1, 10 and 60, while 5 and 69
    // would be 6 and 70 and give nothing.
    for (const int level : {0, 5, 9, 59, 69}) test.OnEventLevelWon(level);
    const std::string report = "SplitTest: TestName = Weekend, Group = C_reward_skin, UserSource = install, Payer = 0, Conversion_Metrics = lvl_event_";
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre(report + "s1", report + "1", report + "10", report + "60"));
}

TEST_F(BehaviorsManagerTest, GroupsAreDrawnByWeight) {
    const auto draw = [](std::vector<int> weights) {
        BehaviorConfig config;
        for (int i = 0; i < static_cast<int>(weights.size()); i++) config.variants.push_back({i, weights[i], nullptr});
        std::map<int, int> drawn;
        for (int i = 0; i < 1000; i++) drawn[config.GetRandomVariant()]++;
        return drawn;
    };
    EXPECT_EQ(draw({0, 100}), (std::map<int, int>{{1, 1000}}));
    EXPECT_EQ(draw({100, 0, 0}), (std::map<int, int>{{0, 1000}}));
    // If no weight is above 0, the last group is taken, index 2 of three; without groups the index
    // is 0.
    EXPECT_EQ(draw({0, 0, 0}), (std::map<int, int>{{2, 1000}}));
    EXPECT_EQ(draw({}), (std::map<int, int>{{0, 1000}}));
    // Weight 3 of 4 lets 750 of 1000 be expected. The standard deviation is sqrt(1000 * 0.75 *
    // 0.25), about 13.7, so 60 is more than four times that and a failure by chance is rare.
    EXPECT_NEAR(draw({1, 0, 3})[2], 750, 60);
}

// The groups of a test over several starts of the game: what the configuration says, and what the player then has.
TEST_F(BehaviorsManagerTest, APlayerKeepsTheGroup) {
    // A single group with weight 1 makes the draw predictable. The text in more is put in as it
    // stands, so it must be valid JSON members without a comma at either end.
    const auto section = [](const char* group, const char* more) {
        return "{\"Variants\": {\"" + std::string(group) + "\": {\"Weight\": 1}}, \"Source\": \"InstallAndUpdate\", " + more + "}";
    };
    // The rows build on one another, as each start finds what those before have stored. A group
    // shown to someone who takes no part doesn't bind: the second row draws B_hard. That group
    // then holds for version 1 and for the lower 0.5, while version 2 draws again. TestResult ends
    // GuestCurrency with D_ad_hard but leaves the group in Clock_v2 alone, even with version 9.
    const struct {
        const char* test;
        const char *group, *more;  // everybody's group if it is drawn now
        int levelsPassed;
        const char* expected;
        bool takesPart;
    } starts[] = {
        {"GuestCurrency", "C_gold", R"("TestingNow": true, "VariantsVersion": 1)", 1, "C_gold", false},  // only for those who begin
        {"GuestCurrency", "B_hard", R"("TestingNow": true, "VariantsVersion": 1)", 0, "B_hard", true},
        {"GuestCurrency", "C_gold", R"("TestingNow": true, "VariantsVersion": 1)", 1, "B_hard", true},
        {"GuestCurrency", "C_gold", R"("TestingNow": true, "VariantsVersion": 0.5)", 1, "B_hard", true},
        {"GuestCurrency", "C_gold", R"("TestingNow": true, "VariantsVersion": 2)", 1, "C_gold", true},
        {"GuestCurrency", "B_hard", R"("TestResult": "D_ad_hard")", 1, "D_ad_hard", false},
        {"Clock_v2", "B_pwall", R"("TestingNow": true)", 0, "B_pwall", true},  // for good
        {"Clock_v2", "C_norm", R"("TestResult": "A_cont", "VariantsVersion": 9)", 5, "B_pwall", true},
    };
    for (const auto& start : starts) {
        SCOPED_TRACE(testing::Message() << start.test << " " << start.group << " " << start.more);
        ProgressNode::Data().TotalLevelsPassed = start.levelsPassed;
        PutTest(start.test, section(start.group, start.more));
        IGameBehavior& test = *BehaviorsManager::GetBehavior(start.test);
        test.isTesting = false;  // what counts is what was stored
        test.CurrentVariant = 0;
        Start();
        EXPECT_EQ(test.Variant(), start.expected);
        EXPECT_EQ(test.isTesting, start.takesPart);
        EXPECT_EQ(TestsNode::GetTestDataByName(start.test)->Variant, start.expected);
    }
}

TEST_F(BehaviorsManagerTest, ALostOrSpoiltStateComesBackFromTheProfile) {
    PutTest("Clock_v2", R"({"Variants": {"C_norm": {"Weight": 1}}, "Source": "Install", "TestingNow": true})");
    Start();
    Put("{}");
    for (const bool isLost : {true, false}) {
        if (isLost) Files::Remove(folder + "/Clock_v2.json");
        else Files::Write(folder + "/Clock_v2.json", "spoilt");
        // A new draw could only give B_pwall now, so C_norm afterwards shows that the group came
        // from the profile and not from the cloud.
        PutTest("Clock_v2", R"({"Variants": {"B_pwall": {"Weight": 1}}, "Source": "Install", "TestingNow": true})");
        Clock().CurrentVariant = 0;
        Start();
        EXPECT_EQ(Clock().Variant(), "C_norm");
        EXPECT_TRUE(Clock().isTesting);
    }
}

TEST_F(BehaviorsManagerTest, GroupsCanBeChosenByHand) {
    PutTest("Clock_v2", R"({"Variants": {"C_norm": {"Weight": 1}}, "Source": "Install", "TestingNow": true})");
    Start();
    StoredSettings::SetInt("TestsOverride", 1);
    // With TestsOverride set the state file decides: B_pwall wins over C_norm, which was drawn and
    // stored just before.
    Files::Write(folder + "/Clock_v2.json", R"({"isTesting": true, "variant": "B_pwall"})");
    Put("nonsense that isn't even downloaded");
    Start();
    EXPECT_EQ(Clock().Variant(), "B_pwall");
    EXPECT_TRUE(Clock().isTesting);
    Files::Write(folder + "/Clock_v2.json", R"({"isTesting": false, "variant": "B_pwall"})");
    Start();
    EXPECT_FALSE(Clock().isTesting);

    // Drawn all the same: whoever isn't new gets the result.
    StoredSettings::SetInt("TestsSimulateRandom", 1);
    // This goes into the folder itself, not into its cloud part, where the nonsense still lies.
    Files::Write(folder + "/behaviors.json", R"({"Clock_v2": {"Variants": {"C_norm": {"Weight": 1}}, "Source": "Install", "TestingNow": true, "TestResult": "B_pwall"}})");
    for (const bool isNew : {true, false}) {
        Files::Write(folder + "/Clock_v2.json", isNew ? R"({"isNew": true})" : "{}");
        Start();
        EXPECT_EQ(Clock().Variant(), isNew ? "C_norm" : "B_pwall");
    }
}

TEST_F(BehaviorsManagerTest, MilestonesAreReported) {
    AnalyticsRecorder::Connect();
    PutTest("GuestCurrency", R"({"Variants": {"C_gold": {}}, "Source": "Install", "TestingNow": true, "AnalyticsEnabled": true})");
    Start();
    // The second start must add nothing: first_start_with_test is reported once.
    Start();
    const std::string event = "SplitTest: TestName = GuestCurrency, Group = C_gold, UserSource = install, Payer = 0, Conversion_Metrics = ";
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre(event + "first_start_with_test"));
    IGameBehavior& test = *BehaviorsManager::GetBehavior("GuestCurrency");
    // Three calls give only two reports, so a call without a new milestone stays silent.
    for (const int level : {0, 1, 39}) {
        ProgressNode::GameProgressStats().LocationTotalLevel = level;
        test.SendAnalyticsEvent(false);
    }
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre(event + "lvl_1", event + "hotel_1"));
}

TEST_F(BehaviorsManagerTest, TheWheelsTurnsAreReportedNowAndThen) {
    AnalyticsRecorder::Connect();
    PutTest("BankWheel", R"({"Variants": {"D_all": {}}, "Source": "Install", "TestingNow": true, "AnalyticsEnabled": true})");
    Start();
    // Drops what the start itself has reported, so that only the wheel's events are compared.
    AnalyticsRecorder::Take();
    auto& test = *BehaviorsManager::GetBehavior<BankWheelBehavior>();
    EXPECT_TRUE(test.IsFortuneWheelEnabled() && test.IsPiggyBankEnabled());
    for (int i = 0; i < 2; i++) test.SendFirstShowWheelEvent();
    // Of 70 turns the 1st, 10th, 20th, 30th and 60th are reported; 40, 50 and 70 pass in silence.
    // The two first shows before them make one report.
    for (int i = 0; i < 70; i++) test.IncreaseSpinCount();
    const std::string event = "SplitTest: TestName = BankWheel, Group = D_all, UserSource = install, Payer = 0, ConversionWheel = ";
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre(event + "show, Spin = 0", event + "spin, Spin = 1", event + "spin, Spin = 10",
                                                                event + "spin, Spin = 20", event + "spin, Spin = 30", event + "spin, Spin = 60"));
}
