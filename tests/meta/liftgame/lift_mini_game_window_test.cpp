/*
 * Plays the lift game in its window, where a floor button sends a guest to a room and each arrival
 * uses up a try for a present. The fixture pays a token, starts a game and opens the window. The
 * steps of a ride are animated, so the helpers wait for each stage before they go on: guests in,
 * guest at the room, guests gone. Tries and presents are read from LiftMiniGameNode, which keeps
 * them while the window is closed.
 */
#include "meta/liftgame/lift_mini_game_window.h"

#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/window_events.h"
#include "framework/config/mini_game_config.h"
#include "meta/menu/menu_world.h"
#include "profile/lift_mini_game_node.h"

namespace {

using Lift = LiftMiniGameNode;

// A game that has just begun.
class LiftWindowTest : public MenuWorldTest {
protected:
    // Upper bounds for the stages of a ride. If an animation is made longer than its bound, the
    // taps come too early and the tests fail.
    static constexpr double UntilGuestsAreIn = 8, UntilGuestIsAtRoom = 7, UntilGuestsAreGone = 15;  // at most, in seconds

    LiftWindowTest() : MenuWorldTest(12) {
        // Starting a game needs the token, so it is added first.
        BalanceNode::AddResource(1, ResourceType::Tokens);
        Lift::StartNewMiniGame();
        Open();
    }

    static void Open() {
        UIManager::Show<LiftMiniGameWindow>();
        Run(0.3);
    }
    static void Close() {
        UIManager::ForceHideAll();
        Run(0.5);
    }
    static void Tap(const std::string& name) { Scenes::FindObject(name)->GetComponent<Button>()->Invoke(); }
    // An object that isn't in the scene at all counts as not seen, too.
    static bool IsSeen(const std::string& name) {
        const SceneObject* object = Scenes::FindObject(name);
        return object && object->IsActive();
    }
    static void Ride(const std::string& button) {
        Run(UntilGuestsAreIn);
        Tap(button);
        Run(UntilGuestIsAtRoom);
    }
    // Waits for the guests to leave after the last try as well, because the "complete" part shows
    // only then.
    static void PlayTries() {
        while (Lift::Data().currentTries > 0) {
            Ride("to_3");
            Run(UntilGuestsAreGone);
        }
    }
};

}  // namespace

TEST_F(LiftWindowTest, EachTryBringsOnePresentWhateverFloorIsChosen) {
    int tries = MiniGameConfig::Instance().GameTries;
    for (const char* button : {"to_1", "to_4", "to_3", "to_2", "to_4"}) {
        Run(UntilGuestsAreIn);
        Tap(button);
        Tap("to_1");  // too late
        Run(UntilGuestIsAtRoom);
        EXPECT_EQ(Lift::Data().currentTries, --tries) << button;
        EXPECT_FALSE(IsSeen("complete"));
        Run(UntilGuestsAreGone);
    }
    EXPECT_TRUE(IsSeen("complete"));
    EXPECT_EQ(Lift::Data().currentUnlockedGifts.size(), 5u);

    Tap("take");
    // The second tap must not count another finished game.
    Tap("take");
    Run(0.5);
    EXPECT_EQ(Lift::Data().totalGamesPlayed, 1);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(LiftWindowTest, ATryIsSpentWhenItsGuestReachesARoom) {
    Run(UntilGuestsAreIn);
    Tap("to_4");
    // Three seconds are too few to reach the room. Closing drops the ride, and the try isn't spent
    // later on behind the closed window.
    Run(3);
    Close();
    Run(UntilGuestIsAtRoom);
    EXPECT_EQ(Lift::Data().currentTries, 5);

    Open();
    Ride("to_4");
    Close();
    EXPECT_EQ(Lift::Data().currentTries, 4);
    EXPECT_EQ(Lift::Data().currentUnlockedGifts.size(), 1u);
}

TEST_F(LiftWindowTest, ItCanBeClosedAtAnyMoment) {
    // Closes at 0.2, 2.5, 4.8 seconds and so on, to hit each stage of a ride. Whatever was spent
    // by then stays spent, and nothing more may change in the 22 seconds after it.
    for (double moment = 0.2; moment < 30 && Lift::Data().currentTries > 0; moment += 2.3) {
        Run(UntilGuestsAreIn);
        Tap("to_2");
        Run(moment);
        Close();
        const int tries = Lift::Data().currentTries;
        const std::size_t missed = Lift::Data().allRewardsPool.size();
        Run(UntilGuestIsAtRoom + UntilGuestsAreGone);
        EXPECT_EQ(Lift::Data().currentTries, tries) << moment;
        EXPECT_EQ(Lift::Data().allRewardsPool.size(), missed) << moment;
        Open();
    }
}

TEST_F(LiftWindowTest, TheGameWaitsWhileTheHelpIsRead) {
    Run(UntilGuestsAreIn);
    Tap("to_2");
    Run(1);
    Tap("help_button");
    Run(UntilGuestIsAtRoom);
    EXPECT_EQ(Lift::Data().currentTries, 5);
    // Escape shuts only the help. The ride then goes on from where it stood and spends its try.
    EventsController::Fire(EscapeButtonClicked{});
    Run(UntilGuestIsAtRoom);
    EXPECT_FALSE(IsSeen("help"));
    EXPECT_TRUE(UIManager::IsAnyWindowOpened());
    EXPECT_EQ(Lift::Data().currentTries, 4);

    Tap("help_button");
    // Closing the window with the help still open has to set the clock back to normal speed.
    Close();
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(LiftWindowTest, OneMoreTryCanBeBought) {
    const int price = MiniGameConfig::Instance().gemsPrice;
    Lift::Data().isPetUnlockedInSession = false;
    PlayTries();
    // One gem short: the shop opens and no try is given.
    SetWallet(0, price - 1);
    Tap("one_more");
    Run(0.5);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow));
    EXPECT_EQ(Lift::Data().currentTries, 0);
    Close();

    SetWallet(0, price);
    Open();  // at the end, where it was left
    Tap("one_more");
    EXPECT_EQ(Gems(), 0);
    EXPECT_FALSE(IsSeen("complete"));
    PlayTries();
    EXPECT_TRUE(IsSeen("complete"));
    // The extra try is sold once a game, which makes five presents and one more.
    EXPECT_FALSE(IsSeen("one_more"));
    EXPECT_EQ(Lift::Data().currentUnlockedGifts.size(), 6u);
}
