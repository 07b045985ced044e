/*
 * Covers what the player owns: resources with their books, and boosters. The tests start from the
 * amounts of a new profile, such as 100 gold, 20 gems and 3 candies, so their expected numbers
 * follow from these. Events are caught with Heard, which shows both what was announced and that
 * nothing was announced for a change that didn't happen. Time is moved by hand where a limit or a
 * timer depends on it.
 */
#include "engine/base/application.h"
#include "events/records/economy_events.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/profile_world.h"
#include "shared/resource_reward_info.h"

class WalletTest : public ProfileTest {};

TEST_F(WalletTest, AmountsAndBooksChangeTogether) {
    const Heard<GoldAmountChangedEvent> gold;
    const Heard<BalanceChangedEvent> any;
    BalanceNode::AddResource(5, ResourceType::Gold);
    BalanceNode::AddResource(5, ResourceType::Gold);
    BalanceNode::RemoveResource(3, ResourceType::Gold);
    // 100 + 5 + 5 - 3 - 117 = -10: removing isn't stopped at zero, so whoever spends has to ask
    // CanSpend first.
    BalanceNode::RemoveResource(117, ResourceType::Gold);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), -10);
    // With a debt not even a price of 0 can be paid.
    EXPECT_FALSE(BalanceNode::CanSpend(0, ResourceType::Gold));
    EXPECT_EQ(gold.events.back().Coins, -10);

    const ResourceAccount account = BalanceNode::Data().ResourcesAccountant.GetAccount(ResourceType::Gold);
    EXPECT_EQ(account.CurrentValue, -10);
    // The totals count what was added and removed, without the 100 from the start: 5 + 5 and 3 +
    // 117.
    EXPECT_EQ(account.IncreaseTotal, 10);
    EXPECT_EQ(account.IncreaseTimes, 2);
    EXPECT_EQ(account.DecreaseTotal, 120);
    EXPECT_EQ(account.DecreaseTimes, 2);

    BalanceNode::AddResource(0, ResourceType::Gold);
    BalanceNode::AddResource(5, ResourceType::Likes);
    // Four events for the four changes above. Adding 0 is no change, and Likes are not kept in the
    // wallet, so neither is announced.
    EXPECT_EQ(any.events.size(), 4u);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Likes), 0);
}

TEST_F(WalletTest, APriceIsAffordableWhenEveryPartIs) {
    EXPECT_TRUE(BalanceNode::IsEnoughResources({}));
    // Exactly the amounts of a new player, so a price equal to the balance is affordable. Ads are
    // not counted: any number will do while there is internet.
    EXPECT_TRUE(BalanceNode::IsEnoughResources({{ResourceType::Gold, 100}, {ResourceType::Gems, 20}, {ResourceType::Ads, 1'000'000}}));
    EXPECT_FALSE(BalanceNode::IsEnoughResources({{ResourceType::Gold, 100}, {ResourceType::Gems, 21}}));
    Application::SetInternet(false);
    EXPECT_FALSE(BalanceNode::CanSpend(0, ResourceType::Ads));
}

TEST_F(WalletTest, ANewPlayersSpendingIsReportedOncePerDevice) {
    BalanceNode::AddGems(100);
    // 19 gems stay below the first mark, and the next one reaches 20.
    BalanceNode::RemoveGems(19, false);
    EXPECT_FALSE(StoredSettings::Has("hardspend_20_h3"));
    BalanceNode::RemoveGems(1, false);
    EXPECT_TRUE(StoredSettings::Has("hardspend_20_h3"));
    // Four hours on, the three-hour marks can no longer be reached. The 70 gems make 90 spent in
    // all, which sets a six-hour mark but not the one for 80 within three.
    DeviceTime::Shift(TimeSpan(4, 0, 0));
    BalanceNode::RemoveGems(70, false);
    EXPECT_TRUE(StoredSettings::Has("hardspend_30_h6"));
    EXPECT_FALSE(StoredSettings::Has("hardspend_80_h3"));
}

TEST_F(WalletTest, PurchasesOfOlderSavesAreRememberedForTheCascade) {
    ProfileManager::Data().IsNew = false;
    for (const bool paid : {true, false}) {
        // -1 means not decided yet. The check then fills it from the older flag with 1 or 0.
        BalanceNode::Data().IsMadePurchaseBefore30Level = -1;
        BalanceNode::Data().IsMadeFirstPurchase = paid;
        BalanceNode::CheckForCascadeReward();
        EXPECT_EQ(BalanceNode::Data().IsMadePurchaseBefore30Level, paid ? 1 : 0);
    }
}

TEST_F(WalletTest, BoostersAreTakenWhenActivatedAndGivenBack) {
    using Boosters = BoostersNode;
    constexpr BoosterType candies = BoosterType::Candies, wand = BoosterType::Wand;
    EXPECT_EQ(Boosters::GetBoosterCount(candies), 3);
    // Each activation takes a booster at once, even if that kind is already active: 3 - 2 = 1.
    Boosters::ActivateBooster(candies);
    Boosters::ActivateBooster(candies);
    EXPECT_EQ(Boosters::GetBoosterCount(candies), 1);
    EXPECT_EQ(Boosters::GetActivatedBoostersPerLevel(), (std::map<std::string, int>{{"Candies", 2}}));
    Boosters::DeactivateBooster(candies);  // both entries, one booster
    EXPECT_FALSE(Boosters::IsBoosterActive(candies));
    EXPECT_EQ(Boosters::GetBoosterCount(candies), 2);
    Boosters::ActivateBooster(candies);
    Boosters::ActivateBooster(candies);
    // Unlike the single call above, this one gives back both: 2 - 2 + 2 = 2.
    Boosters::DeactivateAllBoosters(true);
    EXPECT_EQ(Boosters::GetBoosterCount(candies), 2);

    // There is no wand in stock, so nothing is activated.
    Boosters::ActivateBooster(wand);
    EXPECT_FALSE(Boosters::IsBoosterActive(wand));
    // Taking more than there are stops at 0.
    Boosters::AddBooster(candies, -5, 0);
    EXPECT_EQ(Boosters::GetBoosterCount(candies), 0);
}

TEST_F(WalletTest, ATimedBoosterTakesNoneUntilItsTimeIsOver) {
    using Boosters = BoostersNode;
    const Heard<BoosterTimerHadChanged> heard;
    // The times add up to 700 seconds, the count stays 0. The wand can be used all the same while
    // the time runs.
    Boosters::AddBooster(BoosterType::Wand, 0, 100);
    Boosters::AddBooster(BoosterType::Wand, 0, 600);
    Boosters::ActivateBooster(BoosterType::Wand);
    EXPECT_TRUE(Boosters::IsBoosterActive(BoosterType::Wand));
    EXPECT_EQ(Boosters::GetBoosterCount(BoosterType::Wand), 0);
    // Nothing was taken for a timed booster, so nothing may be given back.
    Boosters::DeactivateBooster(BoosterType::Wand);
    EXPECT_EQ(Boosters::GetBoosterCount(BoosterType::Wand), 0);
    // 690 of the 700 seconds are over. The 20 that follow pass while the game is closed, and the
    // end must still be noticed and announced.
    Pass(TimeSpan::FromSeconds(690));
    EXPECT_TRUE(Boosters::IsBoosterTimer(BoosterType::Wand));
    Restart(TimeSpan::FromSeconds(20));
    EXPECT_FALSE(Boosters::IsBoosterTimer(BoosterType::Wand));
    EXPECT_FALSE(heard.events.back().IsAvailable);
}
