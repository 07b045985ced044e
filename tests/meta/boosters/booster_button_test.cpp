/*
 * Checks when a booster is paid for and when it comes back. A tap in the level start window takes
 * one from the stock, and a second tap or closing the window returns it; only starting the level
 * lets the payment stand. RememberOnlyTheDisk plays a killed application: it drops the profile in
 * memory, so the next count is what had been saved. The tests run some time after opening or
 * closing a window before they look at the result.
 */
#include "meta/boosters/booster_button.h"

#include "engine/base/jobs.h"
#include "engine/ui/button.h"
#include "framework/config/booster_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/boosters/gameplay_booster_window.h"
#include "meta/menu/level_start_window.h"
#include "meta/menu/menu_world.h"
#include "meta/store/shop_window.h"
#include "profile/boosters_node.h"
#include "profile/profile_manager.h"

namespace {

constexpr BoosterType Shoes = BoosterType::ZavivUdivez;

class BoosterButtonTest : public MenuWorldTest {
protected:
    BoosterButtonTest() : MenuWorldTest(5) {
        // Sheikh alone needs level 38, which gives the tests one booster that is still locked.
        for (BoosterConfig::BoosterInfo& booster : BoosterConfigManager::Main().Boosters) booster.UnlockLevel._levelInHardness = booster.Key == BoosterType::Sheikh ? 38 : 1;
    }

    static LevelStartWindow& Open() {
        LevelStartWindow& window = *UIManager::Show<LevelStartWindow>();
        Run(0.5);
        return window;
    }
    static void RememberOnlyTheDisk() {
        // A save may still be under way in a job; forgetting the profile before it is done could
        // bring back an older state.
        Jobs::WaitForAll();
        ProfileManager::Forget();
    }
    static int Count() { return BoostersNode::GetBoosterCount(Shoes); }
    static void Tap(const char* booster = "ZavivUdivez") {
        // The window is looked up at each tap, so it has to be open at that moment.
        const auto* window = UIManager::GetWindow<LevelStartWindow>(WindowsEnum::PlayWindow);
        window->Object().Find(std::string("boosters/") + booster)->GetComponent<Button>()->Invoke();
    }
};

}  // namespace

TEST_F(BoosterButtonTest, OnlyALevelThatBeginsCostsTheBooster) {
    const int owned = Count();
    LevelStartWindow* window = &Open();
    Tap();
    EXPECT_EQ(Count(), owned - 1);
    Tap();
    EXPECT_EQ(Count(), owned);
    Tap();
    // The booster is still chosen here, so closing has to give it back.
    window->closeButton->Invoke();
    Run(1);
    EXPECT_EQ(Count(), owned);

    window = &Open();
    Tap();
    window->StartLevel();
    Run(1);
    EXPECT_EQ(Count(), owned - 1);
    EXPECT_TRUE(BoostersNode::IsBoosterActive(Shoes));
    ProfileManager::Save(false);  // as a pause does
    RememberOnlyTheDisk();
    // The level had begun and the profile was saved, so the payment outlives the loss of memory.
    EXPECT_EQ(Count(), owned - 1);
}

TEST_F(BoosterButtonTest, AKillThatCostsNoLifeCostsNoBoosterEither) {
    const int owned = Count();
    Open();
    Tap();
    UIManager::Show<ShopWindow>();
    Run(0.5);
    RememberOnlyTheDisk();
    // A booster was chosen but no level begun, so the disk must still hold the full count, even
    // though another window was opened meanwhile.
    EXPECT_EQ(Count(), owned);
    UIManager::ForceHideAll();  // as when a profile from the cloud has taken the place of the one that paid
    Run(1);
    // The reloaded profile never paid. Returning the booster as the window closes would leave one
    // more than was owned.
    EXPECT_EQ(Count(), owned);

    LevelStartWindow& window = Open();
    Tap();
    window.StartLevel();
    Run(1);
    // Unlike in the test above, no explicit save comes between the start and the kill, and the
    // booster is back.
    RememberOnlyTheDisk();
    EXPECT_EQ(Count(), owned);
}

TEST_F(BoosterButtonTest, OneThatWasWonForATimeComesAlongUntilItIsOver) {
    // Adds no pieces, only 3904 seconds of use, which is 1:05:04; half a second after opening the
    // timer reads 01:05:03.
    BoostersNode::AddBooster(Shoes, 0, 3904);
    const int owned = Count();
    Open();
    EXPECT_EQ(Says("level_start(Clone)/boosters/ZavivUdivez/timer/time"), "01:05:03");
    Tap();
    EXPECT_TRUE(BoostersNode::IsBoosterActive(Shoes));
    Pass(TimeSpan::FromSeconds(3660));
    // About 243 seconds are left, shown without hours; the last digit is left open because of the
    // time spent in between.
    EXPECT_THAT(Says("level_start(Clone)/boosters/ZavivUdivez/timer/time"), testing::StartsWith("04:0"));
    // This goes past the remaining four minutes. The booster switches itself off, the stock is
    // untouched, and the next tap pays with a piece.
    Pass(TimeSpan::FromSeconds(300));
    EXPECT_FALSE(BoostersNode::IsBoosterActive(Shoes));
    EXPECT_EQ(Count(), owned);
    Tap();
    EXPECT_EQ(Count(), owned - 1);
}

TEST_F(BoosterButtonTest, WhoHasNoneIsOfferedSome) {
    BoostersNode::AddBooster(Shoes, -Count(), 0);
    Open();
    Tap("Sheikh");  // it is locked
    EXPECT_FALSE(BoostersNode::IsBoosterActive(BoosterType::Sheikh));
    Tap();
    Run(0.5);
    EXPECT_EQ(UIManager::CurrentWindowState()->Type(), WindowsEnum::ExtraGameWindow);
}

TEST_F(BoosterButtonTest, APackIsBoughtOnceAndUsedAtOnce) {
    constexpr BoosterType Sweets = BoosterType::Candies;
    BoostersNode::AddBooster(Sweets, -BoostersNode::GetBoosterCount(Sweets), 0);
    const BoosterConfig::BoosterInfo& pack = *BoosterConfigManager::Get(Sweets);
    // One gem short, so buying opens the purchase window and adds nothing.
    SetWallet(0, pack.Price - 1);
    bool isUsed = false;
    auto& window = *UIManager::Show<GameplayBoosterWindow>([&](GameplayBoosterWindow& shown) { shown.Show(Sweets, Bind(nullptr, [&] { isUsed = true; })); });
    const auto tap = [&](const char* button) { window.Object().Find(button)->GetComponent<Button>()->Invoke(); };
    Run(0.5);
    tap("buy");
    EXPECT_EQ(BoostersNode::GetBoosterCount(Sweets), 0);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::InLevelBuyWindow));
    UIManager::GetWindow<BaseWindow>(WindowsEnum::InLevelBuyWindow)->GetComponent<WindowStateController>()->ForcedHide();
    Run(0.5);

    // Enough for two packs, so the second tap isn't stopped by a lack of gems; one pack and half
    // of the gems must be left.
    SetWallet(0, 2 * pack.Price);
    tap("buy");
    tap("buy");
    EXPECT_EQ(BoostersNode::GetBoosterCount(Sweets), pack.PackAmount);
    EXPECT_EQ(Gems(), pack.Price);
    tap("use");
    // Using calls the callback that was handed to Show, and the window then closes by itself.
    EXPECT_TRUE(isUsed);
    Run(0.5);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}
