// What tutorials show, what they pass on, and what they leave behind.

#include "app/script_player.h"
#include "app/tutorial_pupil.h"
#include "engine/core/clock.h"
#include "engine/draw/screen.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/records/window_events.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "meta/menu/level_start_window.h"
#include "meta/menu/menu_world.h"
#include "profile/analytics_node.h"
#include "profile/settings_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_recorder.h"
#include "session/game_session_controller.h"
#include "stations/hotel_world.h"
#include "ui/settings_window.h"
#include "ui/tutorial/fade_controller.h"
#include "ui/tutorial/speech_bubble.h"
#include "ui/tutorial/tutorial_window.h"
#include "ui/tutorial/wrap_line.h"

namespace {

class TutorialTest : public MenuWorldTest {
protected:
    explicit TutorialTest(int level = 4) : MenuWorldTest(level) { EventsController::Subscribe<&Ends::Hear>(&ends); }

    // Counts the finished steps. It is a member, so it exists by the time the constructor's body
    // subscribes it.
    struct Ends : Tracked {
        int count = 0;
        void Hear(const TutorActionComplete&) { count++; }
    } ends;

    static void Play(const std::string& target, TutorialStepSetup step = {}) {
        // The step is a copy in which the text is always replaced, and the targets only if a name
        // is given. Callers can therefore set the other options beforehand, and an empty name
        // makes a step that just speaks.
        step.text = "Tap!";
        if (!target.empty()) step.targets = {FindTutorialTarget(target)};
        tutorial().Play(step);
    }
    // The menu's lesson of that name begins, as if nobody had heard it.
    static void Teach(const char* lesson) {
        // The lesson has to be forgotten before the event is fired, since a completed one would
        // not start again.
        ProgressNode::Data().TutorialEvents.erase(lesson);
        EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::Tutorial});
    }
    static TutorialWindow& tutorial() { return *TutorialWindow::Instance(); }
    // The result tells whether the tap could be made, so tests also use it to ask whether
    // something can be tapped at all.
    bool Tap(const char* what) { return player.Try(std::string("tap ") + what); }

    // Runs a tree on an object of that name, until it has ended.
    TaskStatus RunTree(const std::string& root, const char* name = "somebody") {
        // The caller passes just the root node, which is wrapped here into a whole tree, e.g.
        // {"root": {"BlockUI": false}}.
        const auto asset = TreeAsset::FromText(R"({"root": )" + root + "}", "test");
        auto& tree = SceneObject::Create(name).AddComponent<BehaviorTree>();
        tree.SetExternal(asset.get());
        tree.Run();
        // Gives up after 1200 frames, so a tree that never ends fails the expectation below and
        // doesn't hang the test.
        for (int i = 0; i < 60 * 20 && tree.IsRunning(); i++) {
            // Read in every frame while a step is up, because the bubble can't be asked any more
            // once the tree has ended. What remains is the last sentence.
            if (TutorialWindow::IsActive()) said = Says("tutorial/tutorial/step/speaker/bubble/body/content/text");
            // The pupil acts in every 30th frame, first at i = 29, which gives a step time to
            // appear before it is answered.
            if (i % 30 == 29) TutorialPupil::Follow(player);
            RunFrame();
        }
        EXPECT_FALSE(tree.IsRunning());
        const TaskStatus status = tree.Status();
        // The tree holds a bare pointer to the asset, which dies with this function, while the
        // object stays in the scene. The status is taken before the tree is let go.
        tree.SetExternal(nullptr);
        return status;
    }

    std::string said;  // by the last step
    std::ostringstream output;
    // Keeps a reference to output, which therefore has to be declared before it.
    ScriptPlayer player{output};
};

}  // namespace

TEST_F(TutorialTest, AFingerPassesOnExactlyOneTap) {
    HotelPlayer::StartLevel();
    Run(3);
    EmployeeTasks& veruvo = *EmployeeTasks::GetInstance(HotelPosition::Pellarin);
    Play("drinks");
    // A step with a finger stops the game's clock, yet the window itself goes on: after the 0.6
    // below it accepts taps.
    EXPECT_EQ(Clock::Scale(), 0);
    Tap("tutor_finger");  // too early
    EXPECT_TRUE(veruvo.NoAnyTasks());
    Run(0.6);
    for (int i = 0; i < 4; i++) Tap("tutor_finger");
    // The task already begun is added to those waiting, so the sum is the same whether or not he
    // has started. Four taps must give one task.
    EXPECT_EQ(veruvo.TasksAmount() + (veruvo.ActiveTask() != nullptr), 1);
    // The step is still fading out after its tap; it ends, and the clock runs again, only during
    // the next 0.6.
    EXPECT_TRUE(TutorialWindow::IsActive());
    Run(0.6);
    EXPECT_FALSE(TutorialWindow::IsActive());
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_EQ(ends.count, 1);

    // A button of the menu, through which nothing else is tapped.
    int clicks = 0;
    SceneObject& upgrades = *FindTutorialTarget("upgrades");
    // The counter replaces what the button would do, so no window opens and gets in the way of the
    // second tap.
    upgrades.GetComponent<Button>()->SetOnly(Bind(&upgrades, [&] { clicks++; }));
    Play("upgrades");
    Run(0.6);
    Tap("tutor_finger");
    Tap("tutor_finger");
    Run(1);
    EXPECT_EQ(clicks, 1);

    // Also once the window has another shape.
    Screen::SetSize(2640, 1080);
    RunFrame();
    Play("upgrades");
    Run(0.6);
    // The shape changes while the step is up, from about 2.4 : 1 to 4 : 3. The finger has to move
    // along with its button, or the tap would miss and clicks would stay at 1.
    Screen::SetSize(1024, 768);
    Run(0.1);
    Tap("tutor_finger");
    EXPECT_EQ(clicks, 2);
}

TEST_F(TutorialTest, WhatSaysSomethingGoesOnWithATapAnywhere) {
    Play("");
    Run(0.6);
    // Without a target the step is active, but IsShown is false; a tap on the screen-wide continue
    // takes the place of the finger.
    EXPECT_FALSE(tutorial().IsShown());
    EXPECT_TRUE(Tap("go_on/continue"));
    Run(0.6);
    EXPECT_FALSE(TutorialWindow::IsActive());

    TutorialStepSetup step;
    // With a confirm button the tap anywhere must no longer work, so the first tap is expected to
    // fail.
    step.useConfirmButton = true;
    Play("", step);
    Run(0.6);
    EXPECT_FALSE(Tap("go_on/continue"));
    EXPECT_TRUE(Tap("buttons/confirm"));
    Run(0.6);

    step = {};
    // Targets that are merely shown count like none: the step goes on with a tap anywhere. That
    // makes three ended steps in this test.
    step.IsInteractiveTargets = false;
    Play("gems", step);
    Run(0.6);
    EXPECT_FALSE(tutorial().IsShown());
    EXPECT_TRUE(Tap("go_on/continue"));
    Run(0.6);
    EXPECT_EQ(ends.count, 3);
}

TEST_F(TutorialTest, TheScreenStaysDarkFromOneLineToTheNext) {
    const auto& dark = *Scenes::FindObject("tutorial")->Find("tutorial/dimmer")->GetComponent<FadeController>();
    Play("");
    Run(0.6);
    Tap("go_on/continue");
    float brightest = 1;
    for (int i = 0; i < 60; i++) {
        RunFrame();
        // Starts the second line in the first frame in which the first is over. Its window is
        // active from then on, so this happens once, although the count stays at 1 until the next
        // tap.
        if (ends.count == 1 && !TutorialWindow::IsActive()) Play("");
        // Keeps the lowest alpha of all frames. A single frame in which the dimmer begins to fade
        // would pull it below 1.
        brightest = std::min(brightest, dark.OutsideAlpha());
    }
    EXPECT_EQ(brightest, 1);
    Tap("go_on/continue");
    Run(1.2);
    // With no further line to follow, the dimmer does fade, and its object is switched off.
    EXPECT_FALSE(dark.Object().IsActive());
}

TEST_F(TutorialTest, ASkippedStoryIsOverUntilSomethingElseIsTaught) {
    TutorialStepSetup story;
    story.isStoryLine = true;
    Play("", story);
    Run(0.6);
    Tap("buttons/skip");
    Run(0.6);
    EXPECT_EQ(ends.count, 1);
    // After a skip, a story step reports its end at once without opening the window, so whoever
    // waits for it isn't stuck: the count goes from 1 to 2.
    Play("", story);
    EXPECT_FALSE(TutorialWindow::IsActive());
    EXPECT_EQ(ends.count, 2);
    // A step that is no story line is shown all the same and lifts the skip, which is why the same
    // story appears again below.
    Play("");
    EXPECT_TRUE(TutorialWindow::IsActive());
    Run(0.6);
    Tap("go_on/continue");
    Run(0.6);
    Play("", story);
    EXPECT_TRUE(TutorialWindow::IsActive());
}

// The back key closes the window in which the finger points at something.
TEST_F(TutorialTest, AStepEndsWhenItsTargetGoesAway) {
    player.Run("tap upgrades/button");
    player.Run("wait 0.5");
    Play("upgrades_buy");
    Run(0.6);
    // The key closes the upgrades window, and the button under the finger goes with it. The step
    // must notice this by itself and give the clock back, or the game would stand still.
    EventsController::Fire(EscapeButtonClicked{});
    Run(1.5);
    EXPECT_FALSE(TutorialWindow::IsActive());
    EXPECT_TRUE(tutorial().HasLostTarget());
    EXPECT_EQ(Clock::Scale(), 1);
}

// Before the step that led there has faded away.
TEST_F(TutorialTest, ALessonDoesntWaitForAWindowThatWasClosedAtOnce) {
    Run(1);
    Teach("Tutor_03_04_Goals");
    Run(1.2);
    EXPECT_TRUE(Tap("tutor_finger"));
    // Shorter than the 0.6 that a step is given elsewhere to go away, so the play window is
    // already open while the old step is still fading.
    Run(0.3);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::PlayWindow));
    EventsController::Fire(EscapeButtonClicked{});
    Run(3);
    // A lesson that went on waiting for the closed window would still be in progress after these 3
    // seconds.
    EXPECT_FALSE(MenuUIController::Instance()->IsTutorInProgress());
}

TEST_F(TutorialTest, WhoeverClosesTheWindowThatALessonHasOpenedHasHeard) {
    HotelPlayer::Open(14, HotelName::Island);
    Run(1);
    Teach("Tutor_Island_Rainbow");
    Run(2);
    EXPECT_TRUE(TutorialWindow::IsActive());
    // Here the step is up over a window that the lesson opened itself. Closing that window counts
    // as having heard the lesson, so it is marked as completed.
    EventsController::Fire(EscapeButtonClicked{});
    Run(2);
    EXPECT_FALSE(TutorialWindow::IsActive());
    EXPECT_TRUE(ProgressNode::IsTutorialEventCompleted("Tutor_Island_Rainbow"));
}

// There is nothing left to point at.
TEST_F(TutorialTest, WhoeverClosesTheWindowBetweenTwoStepsIsLeftInPeace) {
    HotelPlayer::Open(4);
    Run(1);
    Teach("Tutor_03_04_Goals");
    Run(2);
    EXPECT_TRUE(Tap("tutor_finger"));
    Run(2);
    EXPECT_TRUE(Tap("go_on/continue"));
    // Fired right after the tap, without a frame between them: the last step is answered and the
    // next one hasn't come yet.
    EventsController::Fire(EscapeButtonClicked{});
    Run(3);
    EXPECT_FALSE(TutorialWindow::IsActive());
}

// Whoever breaks the lesson off hears it again.
TEST_F(TutorialTest, TheMapsLessonBringsItsGoldOnce) {
    AnalyticsNode::PlayerRatedGame();
    HotelPlayer::Open(10);
    Run(1);
    // Forgotten once, before the loop. That the finger can be tapped in the second round too shows
    // that breaking off didn't complete the lesson.
    ProgressNode::Data().TutorialEvents.erase("Tutor_09_10_Map");
    // Starting the timer makes sure that the income isn't ready by itself, so what can be taken in
    // the first round comes from the lesson.
    ProgressNode::StartIncomeTimer(HotelName::WestRoad);
    for (const bool isFirst : {true, false}) {
        EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::Tutorial});
        Run(3);
        EXPECT_TRUE(Tap("tutor_finger"));
        Run(0.3);
        EventsController::Fire(EscapeButtonClicked{});
        Run(3);
        // The first round finds income to take, the second must find none, although the lesson was
        // played again.
        EXPECT_EQ(ProgressNode::TakeIncome(HotelName::WestRoad), isFirst);
    }
}

// The player has left the screen on which it was.
TEST_F(TutorialTest, NobodyPointsAtWhatIsNotThere) {
    AnalyticsRecorder::Connect();
    RunFrame();
    // The target isn't in the menu, so the step fails with one logged error and doesn't wait for a
    // tap. Its tutorEvent must not be reported either, as nobody has seen the step.
    EXPECT_EQ(RunTree(R"({"TutorialStep": {"targets": ["decoration_spot"], "portrait": "None", "tutorEvent": 3}})"), TaskStatus::Failure);
    EXPECT_EQ(TakeErrors().size(), 1);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::IsEmpty());
}

TEST_F(TutorialTest, AStepSpeaksToThePlayerAndIsReportedOnce) {
    // The name contains a text tag on purpose. It must reach the bubble as plain characters, so
    // its opening bracket is expected as ‹ inside the orange tag that the game adds itself.
    SettingsNode::SetUserName("<size=900>Ann");
    AnalyticsRecorder::Connect();
    RunFrame();
    const std::string step = R"({"TutorialStep": {"text": "TutorTab/Tutor_01_02_Upgrades_1", "tutorEvent": 3}})";
    // The report is made of the object's name without "(Clone)" and the event's number,
    // Hardness_3. Both runs succeed, but the second adds no report.
    for (int i = 0; i < 2; i++) EXPECT_EQ(RunTree(step, "Hardness(Clone)"), TaskStatus::Success);
    EXPECT_THAT(AnalyticsRecorder::Take(), testing::ElementsAre("learned Hardness_3"));
    EXPECT_THAT(said, testing::HasSubstr("<color=orange>‹size=900>Ann</color>"));
}

TEST_F(TutorialTest, TreesOpenWindowsAndGiveWhatIsMissing) {
    SetWallet(0, 8);
    // A list of nodes runs one after the other. 8 gems are fewer than 10, so 5 are added and make
    // 13; the same check below finds 13 and gives nothing, but still succeeds.
    EXPECT_EQ(RunTree(R"([{"CheckResourceGive": {"ResourceInfo": [{"LessThen": 10, "ResourceType": "Gems", "Amount": 5}]}}, {"OpenWindowAction": "SettingsWindow"}])"), TaskStatus::Success);
    EXPECT_EQ(Gems(), 13);  // 9 were enough
    EXPECT_EQ(RunTree(R"({"CheckResourceGive": {"ResourceInfo": [{"LessThen": 10, "ResourceType": "Gems", "Amount": 5}]}})"), TaskStatus::Success);
    EXPECT_EQ(Gems(), 13);
    Run(0.5);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::SettingsWindow));
    // The block outlasts the tree that set it, so a second tree has to lift it.
    EXPECT_EQ(RunTree(R"(["CloseAllWindows", {"BlockUI": true}])"), TaskStatus::Success);
    EXPECT_FALSE(MenuUIController::Instance()->IsReadyForTaps());
    EXPECT_EQ(RunTree(R"({"BlockUI": false})"), TaskStatus::Success);
    EXPECT_TRUE(MenuUIController::Instance()->IsReadyForTaps());
}

TEST_F(TutorialTest, NobodyIsTaughtToBuyWhatHeHasOrCannotPay) {
    const std::string question = R"({"CanBuyFirstTime": ["DrinkGenerator", 0]})";
    // The first number is gold, the second gems. The same question is asked three times: with no
    // gold, with enough, and with enough gold but the upgrade already at level 1.
    SetWallet(0, 8);
    EXPECT_EQ(RunTree(question), TaskStatus::Failure);
    SetWallet(5000, 8);
    EXPECT_EQ(RunTree(question), TaskStatus::Success);
    UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0)->level = 1;
    EXPECT_EQ(RunTree(question), TaskStatus::Failure);
}

TEST_F(TutorialTest, TheBubbleStepsAsideForTheFinger) {
    HotelPlayer::StartLevel();
    Run(3);
    const auto heightAt = [](const char* target) {
        TutorialStepSetup step;
        step.text = "Two guests, one key. They need a wide bed.";
        step.targets = {FindTutorialTarget(target)};
        tutorial().Play(step);
        // Read straight after Play, without a frame in between, so the place must be settled when
        // the step begins. A target near the usual place has to push the bubble lower.
        return Scenes::FindFirst<SpeechBubble>()->Object().Rect()->AnchoredPosition().y;
    };
    const float usual = heightAt("drinks");  // far from it
    EXPECT_LT(heightAt("room 3"), usual);
}

// Between two sentences a finger may have pointed without a word.
TEST_F(TutorialTest, EachSentenceFitsIntoItsBubble) {
    // The order matters: the long sentence comes after a short and an empty one, so a bubble that
    // kept its earlier width would be too narrow for it.
    for (const char* text : {"Hi!", "", "Now I need faster shoes, and an elephant that carries the tray."}) {
        TutorialStepSetup step;
        step.text = text;
        tutorial().Play(step);
        // The wordless step is played for what it leaves behind; it has no words to measure.
        if (!*text) continue;
        const SceneObject& body = *Scenes::FindFirst<SpeechBubble>()->Object().Child("body");
        const Text& words = *body.GetComponentsInChildren<Text>().front();
        EXPECT_GT(body.Rect()->Width(), words.PreferredSize().x) << text;
    }
}

TEST_F(TutorialTest, WhoSpeaksOverAWindowIsNotInItAsWell) {
    const auto& window = UIManager::Show<LevelStartWindow>()->Object();
    // Takes the alpha that reaches the object through its groups, because a hidden figure may
    // still be an active object.
    const auto isSeen = [&](const char* who) { return CanvasGroup::AlphaAt(*window.Child(who)) > 0; };
    Run(0.5);
    EXPECT_TRUE(isSeen("hostess"));
    Play("goals_today");
    // The step speaks with its default speaker, the hostess, so her figure in the window fades
    // while the other one stays. She returns once the step is closed.
    Run(0.6);
    EXPECT_FALSE(isSeen("hostess"));
    EXPECT_TRUE(isSeen("veruvo"));
    TutorialWindow::CloseWindow();
    Run(0.6);
    EXPECT_TRUE(isSeen("hostess"));
}

TEST_F(TutorialTest, AHotelsIncomeIsPaidByTheTimeThatHasPassed) {
    LocationSettings& hotel = *LevelConfigManager::Instance()->GetLocationInfoByName(HotelName::WestRoad);
    // 60 gold in 120 minutes is half a piece a minute, so a claim after 30 minutes pays 15 and
    // starts the countdown anew.
    hotel.GoldIncome = 60;
    hotel.GoldIncomeTimeMinutes = 120;
    ProgressNode::StartIncomeTimer(HotelName::WestRoad);
    SetWallet(0, 0);
    const std::string claim = R"({"SilentClaimIncome": "WestRoad"})";
    Pass(TimeSpan::FromMinutes(30));
    RunTree(claim);
    EXPECT_EQ(Gold(), 15);
    // 130 minutes since the first start, but 100 since the claim, so the income must not be ready
    // yet.
    Pass(TimeSpan::FromMinutes(100));  // the countdown from before would be over
    EXPECT_FALSE(ProgressNode::GetLocationDataByName(HotelName::WestRoad)->IncomeReady);
    Pass(TimeSpan::FromMinutes(30));
    EXPECT_TRUE(ProgressNode::GetLocationDataByName(HotelName::WestRoad)->IncomeReady);
    // Now 130 minutes have passed since the claim, more than the 120 needed. The full 60 are paid
    // and not 65: 15 + 60 = 75.
    RunTree(claim);
    EXPECT_EQ(Gold(), 75);
}

TEST(WrapLineTest, LinesEndWhereTheyAreFullOrTheTextSaysSo) {
    // The first number limits the words in a line of spaced text, the second the letters in a line
    // without spaces.
    const WrapLineDescription lines{6, 15};
    // One letter takes several bytes in UTF-8, so a limit counted in bytes would break these lines
    // far too early.
    const std::string letter = "あ";
    const auto row = [&](int count) {
        std::string text;
        for (int i = 0; i < count; i++) text += letter;
        return text;
    };
    EXPECT_EQ(lines.WrapUnspaced(row(40)), row(15) + "\n" + row(15) + "\n" + row(10) + " \n");
    // 8 letters, a space and 5 letters stay below 15, so no break is added.
    EXPECT_EQ(lines.WrapUnspaced(row(8) + " " + row(5)), row(8) + " " + row(5) + " ");
    EXPECT_EQ(lines.WrapUnspaced(row(15) + "\n" + row(5)), row(15) + " \n" + row(5) + " ");  // no empty line between them
    EXPECT_EQ(lines.Wrap("a b c d e f g"), "a b c d e f \ng ");
    // A break in the text starts the count again. Counted on from the first line, f would be the
    // sixth word and g would slip to a line of its own.
    EXPECT_EQ(lines.Wrap("a b c d\ne f g"), "a b c d \ne f g ");
}

class HardLevelTest : public TutorialTest {
protected:
    // Takes the player to level 15, whose settings the test then changes itself.
    HardLevelTest() : TutorialTest(15) {}
};

TEST_F(HardLevelTest, IsExplainedRightBeforeItOnceNoWindowIsOpen) {
    // Points into the loaded configuration, so switching HardLevel below is what the menu sees at
    // its next check.
    LevelSettings& level = *LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats());
    const auto isExplained = [] {
        // Both lessons are forgotten at every call, so a false answer can't come from an earlier
        // call having taught them.
        for (const char* part : {"Start", "Complete"}) ProgressNode::Data().TutorialEvents.erase(std::string("HardnessTutor") + part);
        EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::Tutorial});
        Run(1.5);
        return TutorialWindow::IsActive();
    };
    UIManager::Show<SettingsWindow>();
    EXPECT_FALSE(isExplained());
    UIManager::ForceHideAll();
    level.HardLevel = false;
    EXPECT_FALSE(isExplained());
    level.HardLevel = true;
    EXPECT_TRUE(isExplained());
}

// In the level

class FirstLevelTest : public HotelWorldTest {
protected:
    explicit FirstLevelTest(int level = 1) : HotelWorldTest(level) {
        // Has to happen before the level is loaded, so that its lesson is still to be learned. The
        // key has one digit after the zero, which suits levels 1 to 9.
        ProgressNode::Data().TutorialEvents.erase("Level_0" + std::to_string(level) + "_Tutor");
        GameSessionController::Instance()->LoadCurrentLevel();
        Run(0.5);
        HotelPlayer::StartLevel();
    }

    // Looks up the parts of level 1's lesson whatever level the fixture was given; tests of
    // another level can't use it.
    static bool IsLearned(const char* lesson) { return ProgressNode::IsTutorialEventCompleted(std::string("Level_01_Tutor_") + lesson); }

    std::ostringstream output;
    ScriptPlayer player{output};
};

TEST_F(FirstLevelTest, ANewPlayerIsLedThroughAGuestsStay) {
    // The names are the ends of the progress keys, in the order in which a stay goes. Each part
    // must be open before its steps are followed and learned shortly after the last one closes.
    for (const char* lesson : {"check in", "room", "drink", "serve", "check out"}) {
        Until(TutorialWindow::IsActive);
        EXPECT_FALSE(IsLearned(lesson));
        while (TutorialWindow::IsActive()) TutorialPupil::Follow(player);
        Run(0.2);
        EXPECT_TRUE(IsLearned(lesson)) << lesson;
    }
    Run(0.5);
    // Once the five parts are done, the lesson as a whole is completed as well and no longer holds
    // the session.
    EXPECT_TRUE(ProgressNode::IsTutorialEventCompleted("Level_01_Tutor"));
    EXPECT_FALSE(GameSessionController::Instance()->IsTutorActive());
}

TEST_F(FirstLevelTest, TheWholeDeskTakesTheFirstTap) {
    Until(TutorialWindow::IsActive);
    Run(0.6);
    // Half a unit to the left of the spot where the finger points, to show that a tap needn't hit
    // that spot.
    TapAt(TutorialWindow::PinOf(*FindTutorialTarget("checkOut"))->Position() - Vec2{0.5f, 0});  // its far end
    Run(0.6);
    EXPECT_TRUE(IsLearned("check in"));
}

TEST_F(FirstLevelTest, WhoeverTapsAheadIsNeverHeldBack) {
    // Ends as soon as the lesson is complete, or after 600 rounds at the latest. The assertion
    // stops the test at the first round in which a step interrupts the player.
    for (int i = 0; i < 60 * 10 && !ProgressNode::IsTutorialEventCompleted("Level_01_Tutor"); i++) {
        HotelPlayer::Look();
        Run(0.1);
        ASSERT_FALSE(TutorialWindow::IsActive());
    }
    EXPECT_TRUE(ProgressNode::IsTutorialEventCompleted("Level_01_Tutor"));
}

class SecondLevelTest : public FirstLevelTest {
protected:
    SecondLevelTest() : FirstLevelTest(2) {}
};

// A finger's tap takes the place of all that Veruvo was to do next.
TEST_F(SecondLevelTest, VeruvoIsLedToTwoGlasses) {
    // Marked as heard beforehand, so that this other lesson of the level doesn't come in between.
    ProgressNode::CompleteTutorialEvent("Level_02_Tutor_patience");
    const Guest* guest = nullptr;
    for (int i = 0; i < 2; i++) {
        guest = &AskForRoom();
        HotelPlayer::PickRoom();
        // The first guest needs a room before the next is asked for. After the loop, guest is the
        // second one, whose wish the test waits for.
        Until([&] { return guest->GetGuestRoom(); });
    }
    Until([&] { return guest->itemUserEntity->IsActiveAndEnabled(); });
    guest->itemUserEntity->OnMouseTapBehavior(true);  // he is on his way when the lesson begins
    const Employee& veruvo = *Employee::Find(HotelPosition::Pellarin);
    // The comma lets the pupil act at every check, and then asks whether he has no hand free for
    // one more item. That is the case when both glasses are taken.
    Until([&] { return TutorialPupil::Follow(player), !veruvo.CanTakeItem(1); });
}
