// A level from its start to its result, in the game's own hotel: won, lost, continued, given up, and left at any moment.

#include <nlohmann/json.hpp>
#include <sstream>

#include "app/finger.h"
#include "app/script_player.h"
#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/scenes.h"
#include "engine/core/world.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/input.h"
#include "framework/config/global_config.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/game_prefs.h"
#include "framework/session/game_session_mediator.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "meta/menu/level_start_window.h"
#include "meta/menu/level_start_ui_controller.h"
#include "meta/menu/menu_world.h"
#include "platform/stand_in.h"
#include "profile/chapter_rewards_node.h"
#include "profile/firebase_storage_manager.h"
#include "profile/lives_node.h"
#include "profile/profile_manager.h"
#include "session/game_session_controller.h"
#include "session/level_rewards.h"
#include "shared/request_bonus.h"
#include "ui/game_pause_window.h"
#include "ui/some_error_window.h"

namespace {

// Plays levels of the first hotel, by default the sixth one. Start, Win, Lose and Quit push a
// level to a given moment without real play, PutIntoCloud changes what the cloud holds, and heard
// notes the events that a level sends on its way.
class LevelSessionTest : public MenuWorldTest {
protected:
    static constexpr int Guests = 6, Target = 60;  // of level 6

    LevelSessionTest() : MenuWorldTest(6) { FirebaseStorageManager::Instance().Initialize(); }

    static GameSessionController& Session() { return *GameSessionController::Instance(); }
    static GuestsServedGoal& ServedGoal() { return *GoalsConfigManager::GuestsServedGoal; }
    // Numbers begin at 1, so Level(6) is the entry at index 5. This is the catalogue itself: a
    // change counts once the level is loaded again, by Reopen or LoadCurrentLevel.
    static LevelSettings& Level(int number) { return LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters[0].Levels.at(number - 1); }

    // Like running the game for some seconds at 60 frames each, so 0.5 makes 30 frames, but
    // background jobs are finished before each frame. What depends on files then doesn't depend on
    // the speed of the machine.
    static void Pass(double seconds) {
        for (int frame = 0; frame < seconds * 60; frame++) {
            Jobs::WaitForAll();
            RunFrame();
        }
    }
    static void Start() {
        HotelPlayer::StartLevel();
        // Time enough for the level to open and play to begin.
        Pass(1.2);
    }
    // All guests are served, and the last one ends the level.
    static void Win() {
        // Gold and score come first, because serving the last guest ends the level and the result
        // is judged at that moment.
        LevelRun::Earn({.goldBonus = Target});
        GoalsConfigManager::LevelMainGoal->SetScore(GoalsConfigManager::LevelMainGoal->TargetScore());
        ServedGoal().SetGuestsServed(ServedGoal().TotalGuestsOnLevel());
    }
    // The same ending as in Win but without the score, so the level counts as lost.
    static void Lose() { ServedGoal().SetGuestsServed(ServedGoal().TotalGuestsOnLevel()); }
    static void Quit() { EventsController::Fire(GameForceQuitEvent{}); }
    // Lost by a hair, until the player has looked at the offer to go on.
    static void LoseAndDecide() {
        // One point short of the target.
        GoalsConfigManager::LevelMainGoal->SetScore(GoalsConfigManager::LevelMainGoal->TargetScore() - 1);
        Lose();
        // The offer to go on appears a while after the end. Hiding it leaves the decision open,
        // which a test then makes with GameContinue or GameGiveup.
        Run(2.6);
        UIManager::CurrentWindowState()->ForcedHide();
    }

    // The hotel opens anew; its level may still be on its way.
    static void Reopen() {
        Scenes::Load("Hotel_01");
        RunFrame();
    }
    // What the cloud has under the name of a level: that level, but changed.
    void PutIntoCloud(const std::string& name, const std::string& original, const std::function<void(Json&)>& change) {
        // Begins with the game's own copy, so a test states just what is different.
        Json level = ParseJson(*Resources::ReadText("Levels/Hotel_01/Starting/" + original), original);
        change(level);
        PutIntoCloud(name, level.dump());
    }
    void PutIntoCloud(const std::string& name, const std::string& text) {
        // Levels in the cloud are kept by version of the game, so the path has to carry the one
        // that is running.
        const std::string place = folder + "/cloud/Levels/prod/" + Application::Version() + "/Hotel_01/Starting/";
        Files::CreateFolder(place);
        Files::Write(place + name + ".json", text);
    }
    int CountLines(const std::string& text) const {
        return static_cast<int>(std::ranges::count_if(lines, [&](const std::string& line) { return line.find(text) != std::string::npos; }));
    }

    // Notes how levels end: ended gets the result when play is over, cleared when the hotel is
    // tidied up, and begun counts the starts. A level that is left gives an entry in cleared but
    // none in ended.
    struct Listener : Tracked {
        std::vector<bool> ended, cleared;
        int begun = 0;
        Listener() {
            EventsController::Subscribe<&Listener::OnEnd>(this);
            EventsController::Subscribe<&Listener::OnClear>(this);
            // The event is named here because OnBegin takes no argument from which it could be
            // told.
            EventsController::Subscribe<SessionStartedEvent, &Listener::OnBegin>(this);
        }
        void OnEnd(const GameFinishedEvent& event) { ended.push_back(event.Win); }
        void OnClear(const Game_Clear& event) { cleared.push_back(event.win); }
        void OnBegin() { begun++; }
    } heard;
};

}  // namespace

TEST_F(LevelSessionTest, WhatTheGuestsPayReachesTheWallet) {
    std::ostringstream output;
    ScriptPlayer player(output);
    player.Run("home");
    const int gold = Gold();
    for (const char* command : {"level", "play", "until won within 0"}) player.Run(command);
    const int paid = GoalsConfigManager::LevelMainGoal->Score();
    EXPECT_GE(paid, Target);
    // At this point the money is earned but not yet in the wallet; it gets there during the wait
    // below.
    EXPECT_EQ(Session().Earned().gold, paid);
    player.Wait(2.6);
    EXPECT_EQ(Gold(), gold + paid);
}

TEST_F(LevelSessionTest, LeftAtAnyMomentTheNextOneStartsCleanEndsAndPays) {
    // Each moment is counted from the start of the level; the first does nothing, so the level is
    // left in the frame in which it was started.
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"before it begins", [] {}},
        {"as it begins", [] { Run(1.2); }},
        {"while it runs", [] { Run(20); }},
        {"when it is lost", [] { Run(1.2), Lose(); }},
        {"a second after it was lost", [] { Run(1.2), Lose(), Run(1); }},
        {"when a second chance was offered", [] { Run(1.2), LoseAndDecide(); }},
    };
    // Five levels lie behind the player. The count goes up with each win, to 6 after the first
    // round and 7 after the second.
    int level = 5;
    for (const auto& [name, play] : moments) {
        SCOPED_TRACE(name);
        HotelPlayer::StartLevel();
        play();
        // Leaves just the entry that quitting makes.
        heard.cleared.clear();
        Quit();
        // None of these moments follows a win, so the hotel is cleared as not won, and that
        // happens at once.
        EXPECT_EQ(heard.cleared, std::vector{false});
        EXPECT_FALSE(Session().IsPlaying());

        RunFrame();
        Start();
        // From here on, an ending could come only from something left over of the level before.
        heard.ended.clear();
        Pass(3);  // longer than anything of the level before could last
        EXPECT_TRUE(Session().IsPlaying());
        EXPECT_EQ(heard.ended.size(), 0u);
        EXPECT_EQ(ServedGoal().GuestsServed(), 0);
        EXPECT_EQ(Session().Earned().gold, 0);
        const int gold = Gold();
        Win();
        // The end is told at once, the payment follows within the 2.6 seconds.
        EXPECT_EQ(heard.ended, std::vector{true});
        Pass(2.6);
        EXPECT_EQ(Gold(), gold + Target);
        EXPECT_EQ(heard.cleared.back(), true);
        EXPECT_EQ(ProgressNode::GameProgressStats().LocationTotalLevel, ++level);
        EXPECT_TRUE(Session().IsLoadedLevel());
        // The same level again, its gift taken.
        ChapterRewardsNode::GainReward();
        // Index 5 is the sixth level again, while the total keeps the win just made, so the next
        // round expects one more.
        ProgressNode::GameProgressStats() = {0, LevelDifficulty::Starting, 0, 5, level};
        Session().LoadCurrentLevel();
        Pass(0.1);
        // Windows left open by the win would stand in the way of the next round.
        UIManager::ForceHideAll();
    }
}

TEST_F(LevelSessionTest, TwoFingersOnPlayBeginTheLevelOnce) {
    ProgressNode::SetLevel({0, LevelDifficulty::Starting, 0, 1, 1});
    Reopen();
    Pass(1);
    // The touches go to where the button is on the screen, so they take the same way as real
    // fingers.
    const Vec2 play = *Finger::FindPlace(Scenes::FindFirst<LevelStartUIController>()->Object());
    // Both fingers are down before a frame has run, so the game meets the two touches together.
    for (const int finger : {0, 1}) Input::TouchBegins(finger, play);
    RunFrame();
    for (const int finger : {0, 1}) Input::TouchEnds(finger);
    Pass(7);  // its goals are shown first
    EXPECT_EQ(heard.begun, 1);
}

TEST_F(LevelSessionTest, WhoLeavesAWonLevelGetsThePrizeAtOnce) {
    // Such a goal adds coins to the prize; the hotel is opened again so that the level is loaded
    // with it.
    Level(6).ItemDropGoal = true;
    Reopen();
    Start();
    Win();
    // Shorter than the 2.6 seconds that a payment takes elsewhere in these tests, so gold below is
    // still the sum without the prize.
    Run(1);
    const int gold = Gold(), prize = Target + GameSessionMediator::GetAdditionalCoinsPerGoal();
    Quit();
    EXPECT_EQ(Gold(), gold + prize);
    // Left, but won before that, so it is cleared as a win and doesn't count as a try.
    EXPECT_EQ(heard.cleared, std::vector{true});
    EXPECT_EQ(ProgressNode::GameProgressStats().CurrentLevelTries, 0);
    UIManager::ForceHideAll();
    Start();
    Pass(3);
    EXPECT_TRUE(Session().IsPlaying());
    // The payment that was under way when the level was left mustn't come a second time.
    EXPECT_EQ(Gold(), gold + prize);

    // The phone rings just then, also during a pause, and the game never comes back.
    Win();
    Run(1);
    UIManager::Show<GamePauseWindow>();
    Run(1);
    // Pausing the world has to settle the win by itself, since no further frame is run.
    World::Pause(true);
    EXPECT_FALSE(UIManager::IsWindowsOpened(WindowsEnum::PauseWindow));
    Jobs::WaitForAll();
    // Drops the profile from memory, so the count below comes from what has been saved. It has
    // both wins of this test.
    ProfileManager::Forget();
    EXPECT_EQ(ProgressNode::TotalLevelsPassed(), 2);
}

TEST_F(LevelSessionTest, WithoutARestartTheFirstLevelOfNormalPaysSilver) {
    const std::vector<ChapterSettings>& chapters = LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters;
    // Indices of the last chapter and its last level, so the next win finishes the first round of
    // the hotel.
    const int lastChapter = static_cast<int>(chapters.size()) - 1, lastLevel = static_cast<int>(chapters.back().Levels.size()) - 1;
    ProgressNode::SetLevel({0, LevelDifficulty::Starting, lastChapter, lastLevel, LevelCount(chapters) - 1});
    Reopen();
    const auto win = [] {
        Start();
        Win();
        Pass(3);
        UIManager::ForceHideAll();
        // Time for the next level to be loaded after the payment, without opening the hotel again.
        Pass(3);
    };
    const int gold = Gold();
    win();
    EXPECT_GT(Gold(), gold);
    // The first win still belongs to the starting round and pays gold; the second is already one
    // of Normal.
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Silver), 0);
    win();
    EXPECT_GT(BalanceNode::GetResourceCount(ResourceType::Silver), 0);
}

TEST_F(LevelSessionTest, OnlyTheFirstRoundOfAHotelBringsKeys) {
    GlobalConfigManager::Main().PermanentHotelUnlockLevel = {};
    const int keys = GlobalConfigManager::Main().KeysPerLevel;
    for (const auto& [difficulty, expected] : {std::pair{LevelDifficulty::Starting, keys}, {LevelDifficulty::Normal, 0}, {LevelDifficulty::Hard, 0}}) {
        ProgressNode::SetLevel({0, difficulty, 0, 0, 0});
        // The wallet isn't emptied between the rounds, so the difference is what counts.
        const int before = BalanceNode::GetResourceCount(ResourceType::Keys);
        LevelRewards::GiveKeys(ProgressNode::GetCurrentAmountOfStarsOnLocation());
        EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Keys) - before, expected) << EnumName(difficulty);
    }
}

TEST_F(LevelSessionTest, ASecondChanceBringsMoreGuestsForThisTryAlone) {
    // Gives the variable a known value at the start, to be told from the 3 that is set during
    // play.
    PutIntoCloud("Level_06", "Level_06", [](Json& level) { level["level"]["variables"]["CleaningsCount"] = 0; });
    Reopen();
    Pass(0.5);
    Start();
    const auto& director = *GameSessionSetup::Instance();
    // Stands for what has happened in the level so far; going on has to keep it.
    director.Behavior()->Variables().Set("CleaningsCount", 3);
    LoseAndDecide();
    // Brings two more guests, so 6 become 8, as checked below.
    EventsController::Fire(GameContinue{0, 2, 1, BoosterType::None});
    Pass(1);
    EXPECT_TRUE(Session().IsPlaying());
    EXPECT_EQ(director.Behavior()->Variables().Get<int>("CleaningsCount"), 3);
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), Guests + 2);
    EXPECT_FALSE(Scenes::FindAll<Guest>().empty());

    LoseAndDecide();
    EventsController::Fire(GameContinue{0, 1, 1, BoosterType::None});
    // The level ends once more although the player has just chosen to go on, which gives the third
    // ending in the list.
    Lose();  // before the level has gone on
    Run(2.6);
    EXPECT_FALSE(Session().IsPlaying());
    EXPECT_EQ(heard.ended, (std::vector{false, false, false}));
    EventsController::Fire(GameGiveup{});
    // Three endings, but one try: going on continues the same one, and giving up closes it.
    EXPECT_EQ(ProgressNode::GameProgressStats().CurrentLevelTries, 1);
    EXPECT_FALSE(ProgressNode::GameProgressStats().LevelFirstAttempt);
    // The added guests and the changed variable belonged to that try, so the level is back to 6
    // guests and to the 0 of its file.
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), Guests);
    EXPECT_EQ(director.NotArrivedGuests(), Guests);
    EXPECT_EQ(director.Behavior()->Variables().Get<int>("CleaningsCount"), 0);
}

TEST_F(LevelSessionTest, NothingEndsBeforePlayBegins) {
    // With a target of zero the goal is reached from the beginning, yet that alone mustn't end
    // anything.
    Level(6).GoalTargetValue = 0;
    Session().LoadCurrentLevel();
    Pass(0.1);
    // No frame has run between this and Quit, so play never begins and begun stays at 0.
    HotelPlayer::StartLevel();
    Quit();  // before the stations are open
    Run(2);
    EXPECT_EQ(heard.begun, 0);
    Start();
    Quit();
    // This time play had begun, but leaving it isn't an ending with a result.
    EXPECT_EQ(heard.ended.size(), 0u);
    EXPECT_EQ(heard.begun, 1);
}

TEST_F(LevelSessionTest, ALateFileChangesNothing) {
    // Two guests mark the cloud's version, against 6 in the game's own copy, so the number tells
    // which of them is in use.
    for (const char* name : {"Level_06", "Level_07"}) PutIntoCloud(name, "Level_06", [](Json& level) { level["sessionSetup"]["guestsInSession"] = 2; });
    // The answers take three seconds, longer than it takes to begin a level.
    StandIn::Set("cloud", StandIn::Mood::Ok, 3);
    Reopen();
    EXPECT_FALSE(Session().IsLoadedLevel());
    // The level doesn't wait for the cloud and begins with the game's own copy. The file arrives
    // during the 5 seconds below and mustn't change the number of guests.
    Start();
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), Guests);
    Pass(5);
    EXPECT_TRUE(Session().IsPlaying());
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), Guests);

    // The next level's file arrives after the hotel has been cleared.
    Win();
    // Enough to clear the hotel, but less than the three seconds of the next file.
    Pass(2.6);
    EXPECT_FALSE(Session().IsLoadedLevel());
    EXPECT_EQ(heard.cleared, std::vector{true});
    UIManager::Show<LevelStartWindow>();
    RunFrame();
    // The target comes from the catalogue, so the window can show it before the file is there.
    EXPECT_EQ(Says("level_start(Clone)/goals/GetGold/target"), std::to_string(GameSessionMediator::GetSessionLevelSetting()->GoalTargetValue));
    Pass(6);  // it has a tutorial part, which comes after it
    EXPECT_TRUE(Session().IsLoadedLevel());
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), 2);

    // An answer to an earlier question, and one for a hotel that is gone.
    StandIn::Set("cloud", StandIn::Mood::Ok, 3);
    Reopen();
    // Asks again while the first answer is still on its way; both would bring two guests.
    Session().LoadCurrentLevel();
    // The last question fails, so the game's own copy has to stay, even when the two earlier
    // answers arrive within the 4 seconds.
    StandIn::Set("cloud", StandIn::Mood::Fail);
    Session().LoadCurrentLevel();
    Pass(4);
    EXPECT_GT(ServedGoal().TotalGuestsOnLevel(), 2);
}

TEST_F(LevelSessionTest, AFileIsDownloadedOnceForAllTries) {
    PutIntoCloud("Level_06", "Level_06", [](Json& level) { level["sessionSetup"]["guestsInSession"] = 2; });
    // Networks with a sign-in page answer any request with such a text, so a download that arrived
    // needn't be a level.
    PutIntoCloud("Level_07", "<html>Please sign in to this network</html>");
    Reopen();
    Pass(0.1);
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), 2);
    Start();
    Quit();
    Session().LoadCurrentLevel();
    // Loaded without a single frame or wait, since the file of the first try is used again.
    EXPECT_TRUE(Session().IsLoadedLevel());
    EXPECT_EQ(CountLines("*** Apply cached NORMAL level ****"), 1);
    Start();
    Win();
    Pass(2.7);
    EXPECT_EQ(CountLines("the downloaded level is refused"), 1);
    EXPECT_GT(ServedGoal().TotalGuestsOnLevel(), 2);  // the game's own copy
    // The refused text hasn't been kept: this load doesn't use a cached file, and the count stays
    // at the one from level 6.
    Session().LoadCurrentLevel();
    EXPECT_EQ(CountLines("*** Apply cached"), 1);
    Pass(0.1);
}

// The catalogue can name levels that only the cloud has.
TEST_F(LevelSessionTest, WithoutItsFileALevelCostsNoLifeAndIsFetchedAgain) {
    // A name of which the game has no copy of its own.
    Level(6).LevelBehavior = "Level_New";
    Session().LoadCurrentLevel();
    Pass(0.1);
    const int lives = LivesNode::Lives();
    // The file is put into the cloud at the end of the first pass, but the second start still
    // fails, as nothing has asked for it since. That start makes the game fetch it, and the third
    // one succeeds.
    for (int start = 0; start < 2; start++) {
        LevelStartUIController::BeginLevel();
        EXPECT_FALSE(Session().IsLevelStarted());
        EXPECT_TRUE(Scenes::FindFirst<SomeErrorWindow>());
        EXPECT_EQ(LivesNode::Lives(), lives);
        UIManager::ForceHideAll();
        Pass(1);
        PutIntoCloud("Level_New", "Level_06", [](Json&) {});  // found once the player has tried again
    }
    LevelStartUIController::BeginLevel();
    EXPECT_TRUE(Session().IsLevelStarted());
    // A life is taken when a level really starts, and not for the two failed tries.
    EXPECT_EQ(LivesNode::Lives(), lives - 1);
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("there is no such level")));
}

// A tutorial that ends as soon as the level has begun.
TEST_F(LevelSessionTest, ALostLevelBeginsWithItsTutorialAgain) {
    Level(6).TutorBehavior = "Tutor_06";
    // Made from a real level, but with one guest and a short course of its own: it waits for the
    // start, then for one second, and hands over to the level.
    PutIntoCloud("Tutor_06", "Level_06", [](Json& tutorial) {
        tutorial["sessionSetup"]["guestsInSession"] = 1;
        tutorial["level"]["root"] = ParseJson(R"~([{"ObserveEvent": "level-started"}, {"Wait": 1}, "GameSessionController.OverrideLevelDirectorFromTutor()"])~", "");
    });
    // With 2.0 the level and its tutorial arrive one after the other, after about four seconds,
    // which the 5 below cover.
    for (const double delay : {0.0, 2.0}) {
        StandIn::Set("cloud", StandIn::Mood::Ok, delay);
        Reopen();
        Pass(5);
        // The second attempt follows a lost one and has to find the tutorial in place again.
        for (int attempt = 1; attempt <= 2; attempt++) {
            SCOPED_TRACE(attempt);
            HotelPlayer::StartLevel();
            // A reference, so the same settings can be looked at before and after the tutorial
            // hands over: 1 guest first, then 6.
            const SessionSettings& settings = GameSessionSetup::Instance()->GetDataContainer();
            EXPECT_TRUE(Session().IsTutorActive());
            EXPECT_TRUE(settings.isTutorSetup);
            EXPECT_EQ(settings.guestsInSession, 1);
            // The guest of the tutorial comes on top of those of the level, 1 + 6 = 7.
            EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), Guests + 1);
            Pass(4);
            EXPECT_FALSE(Session().IsTutorActive());
            EXPECT_TRUE(Session().IsPlaying());
            EXPECT_EQ(settings.guestsInSession, Guests);
            EXPECT_FALSE(Scenes::FindAll<Guest>().empty());
            LoseAndDecide();
            EventsController::Fire(GameGiveup{});
        }
    }
}

TEST_F(LevelSessionTest, DevelopersPlayLevelsFromTemplates) {
    // Back to the very first level; its tutorial is taken out below so that the level's own
    // director is the one in charge.
    ProgressNode::GameProgressStats() = {};
    Level(1).TutorBehavior.clear();
    GamePrefs::SetOffline(true);
    EXPECT_FALSE(Session().HaveCachedEventLevel());
    // Done twice, because the reset has to leave things so that the templates can be loaded again.
    for (int again = 0; again < 2; again++) {
        Session().LoadPrefabs();
        RunFrame();
        // Loading the templates changes the current director, while the one of the game stays and
        // still leads the level.
        EXPECT_NE(Session().CurrentDirector(), Session().GameDirector());
        EXPECT_EQ(HotelScene::LevelDirector(), Session().GameDirector());
        Session().ResetPrefabs();
        EXPECT_EQ(Session().CurrentDirector(), Session().GameDirector());
        EXPECT_FALSE(Session().IsTutorActive());
    }
    // The three guests of the first level are still set after the templates have come and gone,
    // and it can be played as usual.
    EXPECT_EQ(ServedGoal().TotalGuestsOnLevel(), 3);
    Start();
    Pass(5);
    EXPECT_FALSE(Scenes::FindAll<Guest>().empty());
}
