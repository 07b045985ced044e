// The windows in which a level ends.

#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/gameplay_events.h"
#include "events/records/window_events.h"
#include "framework/config/global_config.h"
#include "framework/levels/goals_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_world.h"
#include "meta/results/level_success_window.h"
#include "meta/results/second_chance_window.h"
#include "profile/immortality_node.h"
#include "profile/platform_sign_in.h"
#include "profile/settings_node.h"
#include "session/game_session_controller.h"
#include "shared/request_bonus.h"
#include "ui/game_pause_window.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/level_quit_window.h"

namespace {

class ResultWindowsTest : public MenuWorldTest {
protected:
    ResultWindowsTest() : MenuWorldTest(6) {}

    static WindowsEnum Front() { return UIManager::IsAnyWindowOpened() ? UIManager::CurrentWindowState()->Type() : WindowsEnum::Unknown; }
    // The window is looked up by its name with (Clone) added. ASSERT_TRUE leaves only this helper,
    // so after a missing button the test itself runs on.
    static void Tap(const char* window, const char* button) {
        RunFrame();  // a new window's buttons work from its first frame on
        SceneObject* object = Scenes::FindObject(std::string(window) + "(Clone)");
        ASSERT_TRUE(object && object->Find(button)) << window << "/" << button;
        object->Find(button)->GetComponent<Button>()->Invoke();
    }

    // All guests have come and gone, and the goal is not met.
    static void LoseLevel() {
        // One point short is the narrowest loss, so the level can still be won and a second chance
        // is for sale. The score is set before the guests, otherwise the level could be judged by
        // the old one.
        GoalsConfigManager::LevelMainGoal->SetScore(GoalsConfigManager::LevelMainGoal->TargetScore() - 1);
        GoalsConfigManager::GuestsServedGoal->SetGuestsServed(GoalsConfigManager::GuestsServedGoal->TotalGuestsOnLevel());
        EventsController::Fire(LevelGoalUpdateEvent{});
        Run(3);
        ASSERT_EQ(Front(), WindowsEnum::SecondChanceWindow);
    }

    // Bound once the base class has been built, as members are initialised after it; the session
    // has to exist by then.
    GameSessionController& session = *GameSessionController::Instance();
};

}  // namespace

TEST_F(ResultWindowsTest, ALevelIsLeftOnceThePlayerHasConfirmedIt) {
    HotelPlayer::StartLevel();
    GameUIController::Instance()->OnPauseClicked();
    Run(0.5);
    EXPECT_EQ(Clock::Scale(), 0);
    Tap("game_pause", "quit");
    Run(0.5);
    ASSERT_EQ(Front(), WindowsEnum::LevelQuitWindow);
    EventsController::Fire(EscapeButtonClicked{});  // rather not
    Run(0.5);
    ASSERT_EQ(Front(), WindowsEnum::PauseWindow);
    EXPECT_TRUE(session.IsPlaying());

    Tap("game_pause", "quit");
    Tap("level_quit", "quit");
    // Only the tap in the second window ends the level. It counts as one try, and the clock runs
    // at 1 again.
    EXPECT_FALSE(session.IsPlaying());
    EXPECT_EQ(ProgressNode::GameProgressStats().CurrentLevelTries, 1);
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(ResultWindowsTest, WhoWantsToWinTheInspectorOverIsLedToHim) {
    *ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress = {HotelName::WestRoad, LevelDifficulty::Starting, 2, 10, 25};
    HotelPlayer::StartLevel();
    Run(1.2);
    EventsController::Fire(GoalIspectorFailed{});
    Run(3);
    ASSERT_EQ(Front(), WindowsEnum::SecondChanceWindow);
    Tap("second_chance", "inspector");
    Run(0.5);
    EXPECT_EQ(Says("detail/title"), "Inspector");
}

TEST_F(ResultWindowsTest, OneGuestMoreIsOneGuest) {
    GlobalConfigManager::Main().SecondChanceGuestsForGold = 1;
    HotelPlayer::StartLevel();
    Run(1.2);
    LoseLevel();
    EXPECT_EQ(Says("second_chance(Clone)/offer/amount"), "+1");
    EXPECT_EQ(Says("second_chance(Clone)/offer/text"), "more guest is on the way");
}

TEST_F(ResultWindowsTest, LeavingIsSaidToCostALifeOnlyWhereItDoes) {
    // Level 4 shows no lost life, level 5 does. The frame after ForceHideAll lets the first window
    // go before the second is looked up by the same name.
    for (const int level : {4, 5}) {
        ProgressNode::GameProgressStats() = {0, LevelDifficulty::Starting, 0, level, level};
        UIManager::Show<LevelQuitWindow>();
        RunFrame();
        EXPECT_EQ(Scenes::FindObject("level_quit(Clone)")->Find("minus")->IsActive(), level == 5);
        UIManager::ForceHideAll();
        RunFrame();
    }
}

TEST_F(ResultWindowsTest, WhoHasEndlessLivesIsntAsked) {
    HotelPlayer::StartLevel();
    // With endless lives there is nothing to warn of, so quit ends the level right from the pause
    // window.
    ImmortalityNode::BecomeImmortal(600);
    GameUIController::Instance()->OnPauseClicked();
    Tap("game_pause", "quit");
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_FALSE(session.IsPlaying());
}

TEST_F(ResultWindowsTest, AWonLevelCountsToWhatItPaid) {
    SetWallet(1000, 0);
    ProgressNode::OpenGoal(LevelGoalType::GetLikes);
    HotelPlayer::StartLevel();
    LevelRun::Earn({.goldBonus = 87, .likeBonus = 12});
    EventsController::Fire(GameFinishedEvent{true});
    Run(3);
    ASSERT_EQ(Front(), WindowsEnum::LevelSuccessWindow);
    // The wallet has its gold while the window still counts. The sum is read here and compared
    // later with the counter, and once more after the window has closed, when nothing may be
    // added.
    const int earned = Gold() - 1000;
    EXPECT_GT(earned, 87);
    EventsController::Fire(EscapeButtonClicked{});  // neither this nor a tap beside it closes it now
    UIManager::TryToHideByBackgroundClick();
    Run(2);  // the guests' gold is counted, the likes come next
    EXPECT_EQ(Says("level_success(Clone)/goals/goal_gold/amount"), "87");
    EXPECT_EQ(Says("level_success(Clone)/goals/goal_star/amount"), "");
    Run(8);
    EXPECT_EQ(Says("level_success(Clone)/goals/goal_like/amount"), "12");
    EXPECT_EQ(Says("level_success(Clone)/gold_place/gold_part/counter/amount"), std::to_string(earned));
    EXPECT_TRUE(session.IsLevelStarted());

    Tap("level_success", "buttons/continue_button");
    Run(3);
    EXPECT_FALSE(session.IsLevelStarted());
    EXPECT_EQ(Gold(), 1000 + earned);
}

TEST_F(ResultWindowsTest, OnlyWhoIsNoLongerSignedInIsInvitedToSaveOnline) {
    SettingsNode::Data().IsAppleConnected = true;
    // Two levels are won one after the other, so the list holds two and the sign-in alone makes
    // the difference. The recommendations are off because they could take the invitation's turn.
    GlobalConfigManager::Main().CloudSynchronizationLevels = {1, 2};
    GlobalConfigManager::Main().IsRecomendationsEnabled = false;
    for (const bool isSignedIn : {true, false}) {
        AppleAuthController::SetLoggedInFirebaseWithApple(isSignedIn);
        HotelPlayer::StartLevel();
        EventsController::Fire(GameFinishedEvent{true});
        Run(10);
        Tap("level_success", "buttons/continue_button");
        Run(6);  // whose turn it is, once the coins have landed
        EXPECT_EQ(Front() == WindowsEnum::SynchronizationWindow, !isSignedIn);
        UIManager::ForceHideAll();
    }
}

TEST_F(ResultWindowsTest, AVideoPaysALevelOnceMore) {
    Application::SetEditor(true);  // videos pay without being shown
    SetWallet(0, 0);
    const auto* window = UIManager::Show<LevelSuccessWindow>([](LevelSuccessWindow& success) {
        success.SetCollectedInfo(100, 0, 0, 5, 0, 150);
        success.Show(false, 7, true, true, 0, true);
    });
    Run(0.5);
    EXPECT_FALSE(window->Showed());
    // While the window counts, continue only skips to the end: Showed turns true and the window
    // stays open for the double button.
    Tap("level_success", "buttons/continue_button");  // the counting is skipped
    EXPECT_TRUE(window->Showed());
    EXPECT_EQ(Says("level_success(Clone)/gold_place/gold_part/counter/amount"), "150");
    EXPECT_EQ(Says("level_success(Clone)/keys_part/counter/amount"), "5");
    Tap("level_success", "buttons/double_button");
    // The window was opened without a level, so the wallet starts at 0 and gets just the video's
    // 150, while the counter goes from 150 to 2 * 150 = 300.
    EXPECT_EQ(Gold(), 150);
    Run(2);
    EXPECT_EQ(Says("level_success(Clone)/gold_place/gold_part/counter/amount"), "300");
    EXPECT_FALSE(Scenes::FindObject("double_button")->IsActive());
}

TEST(SecondChance, AddsWhatTheLostGoalNeeds) {
    using enum LevelGoalType;
    GlobalConfig config;
    config.SecondChanceGuestsForGold = 4;
    config.SecondChanceGuestsForAdditionalGoal = 2;
    config.SecondChanceSecondsForTime = 30;
    struct Case {
        LevelLoss loss;
        int guests, seconds;
    };
    // The third figure is what was missing. Lost gold gives the fixed 4 guests. The likes fit one
    // guest for two missing, rounded up: 5 makes 3, 4 makes 2. CheckIn gives one guest for each
    // missing one, so 7. Goals gives 30 seconds, NoMiss and NoLose the fixed 2 guests. NoTrash and
    // Inspector add nothing.
    for (const Case& c : {Case{{GetGold, true, 50}, 4, 0}, Case{{GetLikes, true, 5}, 3, 0}, Case{{GetLikes, true, 4}, 2, 0}, Case{{CheckIn, true, 7}, 7, 0},
                          Case{{Goals, true, 7}, 0, 30}, Case{{NoMiss, false}, 2, 0}, Case{{NoLose, false}, 2, 0}, Case{{NoTrash, false}, 0, 0},
                          Case{{Inspector, false}, 0, 0}}) {
        const GameContinue addition = SecondChanceFor(c.loss, config);
        EXPECT_EQ(addition.AddGuest, c.guests) << EnumName(c.loss.goal);
        EXPECT_EQ(addition.AddRequests, c.guests) << EnumName(c.loss.goal);
        EXPECT_EQ(addition.AddTime, c.seconds) << EnumName(c.loss.goal);
    }
    config.SecondChanceGuestsForAdditionalGoal = 0;
    EXPECT_EQ(SecondChanceFor({NoMiss, false}, config).AddGuest, 0);
}

TEST(SecondChance, IsOfferedOnlyWhereThereIsOne) {
    using enum LevelGoalType;
    struct Case {
        const char* what;
        LevelLoss loss;
        LevelStanding level;
        int guests;
        bool isOffered;
    };
    // The answers fit an equal share of the target for each guest. Gold: 104 / 8 = 13, so three
    // more bring 39; 52 + 39 = 91 falls short, 69 + 39 = 108 is enough. After the first of 9
    // guests, 8 to come and 1 added make 9 shares of 95 / 9, just the target; near the end, 50 and
    // two such shares stay below 95.
    for (const Case& c : {Case{"nobody was served", {GetGold}, {0, 104, 8, 0}, 3, false}, Case{"half of the gold", {GetGold}, {52, 104, 8, 0}, 3, false},
                          Case{"two thirds of it", {GetGold}, {69, 104, 8, 0}, 3, true},
                          Case{"no likes at all", {GetLikes}, {0, 22, 8, 0}, 11, true}, Case{"the first guest left", {NoMiss, false}, {0, 95, 1, 8}, 1, true},
                          Case{"the last guest left", {NoMiss, false}, {50, 95, 8, 1}, 1, false}})
        EXPECT_EQ(CanStillBeWon(c.loss, c.level, {.AddGuest = c.guests}), c.isOffered) << c.what;
}

TEST_F(ResultWindowsTest, NothingIsSoldForAHopelessLevel) {
    HotelPlayer::StartLevel();
    Run(1);
    // All guests are served and nothing was earned, so a few more can't reach the target: buy is
    // hidden, and the other button has nothing left to give up.
    GoalsConfigManager::GuestsServedGoal->SetGuestsServed(GoalsConfigManager::GuestsServedGoal->TotalGuestsOnLevel());
    Run(3);
    ASSERT_EQ(Front(), WindowsEnum::SecondChanceWindow);
    EXPECT_FALSE(Scenes::FindObject("second_chance(Clone)")->Find("buy")->IsActive());
    EXPECT_EQ(Says("second_chance(Clone)/give_up/text"), "All right");
}

// Newlyweds, or who bathes all evening: they are served, too, and no guest less comes.
TEST_F(ResultWindowsTest, RegularGuestsTakeNoSecondChanceAway) {
    HotelPlayer::StartLevel();
    Run(1);
    GuestsServedGoal& guests = *GoalsConfigManager::GuestsServedGoal;
    const int target = GoalsConfigManager::LevelMainGoal->TargetScore();
    guests.SetRegularGuests(1);
    // For example, with a target of 104 and 8 guests, 3 * 104 / 8 = 39, so the score is 65 and
    // three more guests at 13 each just reach 104. The division rounds down, so the gap is never
    // more than three such shares.
    GoalsConfigManager::LevelMainGoal->SetScore(target - 3 * target / guests.TotalGuestsOnLevel());  // three are sold
    // One regular guest is served on top of the total. Counted as an ordinary one, he would use up
    // one of the three shares and the offer would vanish.
    guests.SetGuestsServed(guests.TotalGuestsOnLevel() + 1);
    Run(3);
    ASSERT_EQ(Front(), WindowsEnum::SecondChanceWindow);
    EXPECT_TRUE(Scenes::FindObject("second_chance(Clone)")->Find("buy")->IsActive());
}

TEST_F(ResultWindowsTest, ALostLevelGoesOnForGemsOnce) {
    const int price = GlobalConfigManager::Main().SecondChanceGemPrice;
    SetWallet(0, 2 * price);
    HotelPlayer::StartLevel();
    Run(1);
    LoseLevel();
    const int guests = GoalsConfigManager::GuestsServedGoal->TotalGuestsOnLevel();
    auto* window = Scenes::FindFirst<SecondChanceWindow>();
    // Called directly, because Tap runs a frame before each press and these three must fall into
    // the same one. The wallet could pay twice, so a second payment would show.
    window->BuyGemSecondChance();
    window->BuyGemSecondChance();  // tapped twice
    window->GiveUp();
    EXPECT_EQ(Gems(), price);
    EXPECT_TRUE(session.IsPlaying());
    EXPECT_GT(GoalsConfigManager::GuestsServedGoal->TotalGuestsOnLevel(), guests);
}

TEST_F(ResultWindowsTest, ALostLevelIsGivenUpAndTriedAgain) {
    ProgressNode::Data().TotalLevelsPassed = 5;
    SetWallet(0, 0);
    HotelPlayer::StartLevel();
    Run(1);
    LoseLevel();
    // Without gems, buy opens the shop, and leaving the shop brings the offer back, so the level
    // isn't given up yet.
    Tap("second_chance", "buy");
    ASSERT_EQ(Front(), WindowsEnum::ShopWindow);
    Run(0.5);
    EventsController::Fire(EscapeButtonClicked{});
    Run(1);
    ASSERT_EQ(Front(), WindowsEnum::SecondChanceWindow);
    Tap("second_chance", "give_up");
    ASSERT_EQ(Front(), WindowsEnum::RetryLevelWindow);
    const int target = GoalsConfigManager::LevelMainGoal->TargetScore();
    Run(3);
    // LoseLevel left the score at target - 1, and the retry window has to have counted up to just
    // that.
    EXPECT_EQ(Says("restart_level(Clone)/goals/GetGold/collected"), std::to_string(target - 1));
    Tap("restart_level", "buttons/retry");
    Run(1);
    EXPECT_EQ(Front(), WindowsEnum::PlayWindow);
}
