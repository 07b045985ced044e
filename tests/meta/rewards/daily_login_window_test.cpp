#include "meta/rewards/daily_login_window.h"

#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "meta/menu/menu_world.h"
#include "profile/boosters_node.h"
#include "profile/daily_login_node.h"

namespace {

class DailyLoginWindowTest : public MenuWorldTest {
protected:
    DailyLoginWindowTest() : MenuWorldTest(7) {
        DailyLoginNode::Reset();
        SetWallet(0, 0);
    }

    static bool IsOpen() { return UIManager::IsWindowsOpened(WindowsEnum::DailyLoginWindow); }
    static void Claim() { Scenes::FindObject("claim")->GetComponent<Button>()->Invoke(); }
};

}  // namespace

TEST_F(DailyLoginWindowTest, OpensOnceADayAndGivesWhatItShows) {
    DailyLoginWindow::ShowIfDue();
    RunFrame();
    EXPECT_EQ(Says("days/day_1/reward"), "<sprite name=\"gems\"> 1");
    Claim();
    Claim();
    EXPECT_EQ(Gems(), 1);
    Run(2.5);
    EXPECT_FALSE(IsOpen());
    DailyLoginWindow::ShowIfDue();
    EXPECT_FALSE(IsOpen());

    Pass(TimeSpan(1, 0, 0, 0));
    const int candies = BoostersNode::GetBoosterCount(BoosterType::Candies);
    DailyLoginWindow::ShowIfDue();
    RunFrame();
    Claim();  // while it still appears
    Run(0.5);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Candies), candies + 1);
}
