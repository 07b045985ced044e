// The gifts of a chapter: their bar in the menu, and the chest.

#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "events/records/window_events.h"
#include "framework/levels/level_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_world.h"
#include "meta/rewards/box_unlock_window.h"
#include "profile/chapter_rewards_node.h"
#include "session/game_session_controller.h"
#include "ui/countdown_text.h"
#include "ui/gift_text.h"

namespace {

// The first chapter has 6 levels, with gifts at the third and the last one.
class ChapterRewardsTest : public MenuWorldTest {
protected:
    // The level is the one about to be played: at 3, two of the six are won and the bar stands at
    // 2/6.
    explicit ChapterRewardsTest(int level = 3) : MenuWorldTest(level) {}

    // Moves the progress on before it announces the win. The bar stays as it was until
    // ReturnToMenu.
    static void WinLevel() {
        ProgressNode::CompleteLevel();
        EventsController::Fire(Game_Clear{true});
    }
    static void ReturnToMenu() { EventsController::Fire(AfterSceneLoadedEvent{}); }

    static SceneObject& Filler() { return *Scenes::FindObject("gifts")->Find("trough/filler"); }
    static float Share() { return Filler().GetComponent<Image>()->fillAmount; }
    // Gifts on the bar are instances of templates, hence the ending of their names. Ask only for
    // gifts that are there, since the result of Find is used unchecked.
    static bool IsTicked(const char* gift) { return Filler().Find(std::string(gift) + "(Clone)/done")->IsActive(); }

    static bool IsChestOpen() { return UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow); }
    static void TapScreen() {
        Input::TouchBegins(0, {640, 300});
        // A frame between press and release lets the press be seen before it ends.
        RunFrame();
        Input::TouchEnds(0);
        Run(0.05);
    }
    static SceneObject& ObtainButton() { return *Scenes::FindObject("box_unlock(Clone)")->Find("obtain"); }
    static void Take() { ObtainButton().GetComponent<Button>()->Invoke(); }
};

class ChapterEndTest : public ChapterRewardsTest {
protected:
    ChapterEndTest() : ChapterRewardsTest(6) {}
};

}  // namespace

TEST_F(ChapterRewardsTest, AChestWaitsUntilItIsOpenedAndTaken) {
    SetWallet(0, 0);
    WinLevel();
    EXPECT_FLOAT_EQ(Share(), 2 / 6.f);
    ReturnToMenu();
    ReturnToMenu();  // the step may be repeated
    // Taps are held back from the moment a gift is due, before its chest is even open.
    EXPECT_FALSE(MenuUIController::Instance()->IsReadyForTaps());
    Run(2);
    EXPECT_FLOAT_EQ(Share(), 3 / 6.f);
    ASSERT_TRUE(IsChestOpen());
    TapScreen();  // too early: it still appears
    Run(1);
    EXPECT_EQ(Says("box_unlock(Clone)/tap/text"), "Tap to open");
    // Escape must not close the chest, or the player could leave it without his gift.
    EventsController::Fire(EscapeButtonClicked{});
    Run(1);
    ASSERT_TRUE(IsChestOpen());

    TapScreen();
    Run(1);
    // The button has to be still hidden 1 second after the tap and there after 3.
    EXPECT_FALSE(ObtainButton().IsActive());
    Run(2);
    ASSERT_TRUE(ObtainButton().IsActive());
    Take();
    // A second press while the window closes must not pay again, so the gold stays at 150.
    Take();
    Run(1);
    EXPECT_EQ(Gold(), 150);
    EXPECT_FALSE(IsChestOpen());
    EXPECT_TRUE(IsTicked("gift"));
    EXPECT_TRUE(MenuUIController::Instance()->IsReadyForTaps());
}

TEST_F(ChapterRewardsTest, ALevelWithoutAGiftFillsTheBarOnce) {
    // Winning level 4 takes the bar from 3/6 to 4/6, where no gift stands. With no chest to come,
    // taps stay allowed while it fills.
    HotelPlayer::Open(4);
    WinLevel();
    EXPECT_FLOAT_EQ(Share(), 3 / 6.f);
    ReturnToMenu();
    EXPECT_TRUE(MenuUIController::Instance()->IsReadyForTaps());
    Run(1.3);
    EXPECT_FLOAT_EQ(Share(), 4 / 6.f);
}

TEST_F(ChapterRewardsTest, AGiftThatNobodyTookIsntLost) {
    SetWallet(0, 0);
    WinLevel();
    ReturnToMenu();
    Run(2);
    UIManager::ForceHideAll();  // the chest as well
    Run(1);
    ASSERT_FALSE(IsChestOpen());
    EXPECT_EQ(Gold(), 0);
    ReturnToMenu();
    Run(2);
    EXPECT_TRUE(IsChestOpen());

    UIManager::ForceHideAll();
    // Level 4 has no gift of its own, so these 150 gold are the ones left over from level 3, now
    // paid without a chest.
    WinLevel();
    EXPECT_EQ(Gold(), 150);
}

TEST_F(ChapterEndTest, AFullChapterStaysUntilItsLastGiftIsTaken) {
    const auto chapter = [] { return Says("gifts/chapter/number"); };
    // The menu keeps chapter 1 and its 5/6 although the last level is won. Number, bar and ticks
    // start over only when the last gift has been taken.
    WinLevel();
    EXPECT_EQ(chapter(), "1");
    EXPECT_FLOAT_EQ(Share(), 5 / 6.f);
    EXPECT_TRUE(IsTicked("gift"));
    EXPECT_FALSE(IsTicked("last_gift"));
    ReturnToMenu();
    Run(3);
    EXPECT_EQ(chapter(), "1");
    TapScreen();
    Run(4);
    Take();
    Run(1);
    EXPECT_EQ(chapter(), "2");
    EXPECT_FLOAT_EQ(Share(), 0);
    EXPECT_FALSE(IsTicked("gift"));
}

TEST_F(ChapterRewardsTest, ATooltipSaysWhatIsInside) {
    EXPECT_EQ(GiftContentText({}), "");
    GiftSettings gift;
    gift.Coins = 400;
    // Counted in seconds: 5400 are 90 minutes, written as "1 h 30 min".
    gift.Immortality = 5400;
    // After the type come a count and a time in seconds. Two candies give a plain number, 900
    // seconds of the wand a clock and "15 min".
    gift.Boosters = {{BoosterType::Candies, 2, 0}, {BoosterType::Wand, 0, 900}};
    EXPECT_EQ(GiftContentText(gift), "<sprite name=\"gold\"> 400 <sprite name=\"infLives\"> <sprite name=\"clock\"> 1 h 30 min "
                                     "<sprite name=\"Candies\"> 2 <sprite name=\"Wand\"> <sprite name=\"clock\"> 15 min");
    EXPECT_EQ(DurationText(TimeSpan::FromHours(2)), "2 h");
    EXPECT_EQ(DurationText(TimeSpan::FromHours(24)), "0 min");
}
