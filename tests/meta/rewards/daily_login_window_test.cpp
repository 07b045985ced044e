/*
 * Checks that the daily login window opens after a scene has loaded, once a day, and that its
 * reward is paid once. The fixture puts the profile on day 1 with an empty wallet; the test fires
 * the load event, claims and reads the profile.
 */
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
        DailyLoginNode::Data() = {.CurrentDay = 1, .LastLoginDate = {}};
        SetWallet(0, 0);
    }

    static bool IsOpen() { return UIManager::IsWindowsOpened(WindowsEnum::DailyLoginWindow); }
    static void AskForIt() {
        EventsController::Fire(AfterSceneLoadedEvent{});
        Run(2);
    }
    static void Claim() { Scenes::FindObject("claim")->GetComponent<Button>()->Invoke(); }
};

}  // namespace

TEST_F(DailyLoginWindowTest, OpensOnceADayAndGivesWhatItShows) {
    AskForIt();
    RunFrame();
    EXPECT_EQ(Says("days/day_1/reward"), "<sprite name=\"gems\">1");
    Claim();
    // The second press comes while the window is still there, and the sum must stay at one gem.
    Claim();
    EXPECT_EQ(Gems(), 1);
    Run(2.5);
    EXPECT_FALSE(IsOpen());
    AskForIt();
    EXPECT_FALSE(IsOpen());

    // A whole day goes by, so the same event may open the window again.
    Pass(TimeSpan(1, 0, 0, 0));
    const int candies = BoostersNode::GetBoosterCount(BoosterType::Candies);
    AskForIt();
    RunFrame();
    Claim();  // while it still appears
    Run(0.5);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Candies), candies + 1);
}
