#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "profile/ads_node.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/daily_login_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/money_box_node.h"
#include "profile/profile_world.h"
#include "profile/purchases_node.h"

class RewardsTest : public ProfileTest {};

TEST_F(RewardsTest, TheWheelsFreeSpinsComeBackWithTime) {
    using Wheel = FortuneWheelNode;
    Wheel::Spin(true);
    EXPECT_EQ(Wheel::FreeSpins(), 2);
    EXPECT_EQ(Wheel::Jackpot(), 2);
    for (int i = 0; i < 6; i++) Wheel::Spin(false);
    EXPECT_EQ(Wheel::AdSpins(), 0);
    EXPECT_EQ(Wheel::UsedSpins(), 7);
    Wheel::Spin(true);
    Wheel::Spin(true);
    // Two and a half periods late.
    Restart(TimeSpan::FromSeconds(3.5 * 3600));
    Wheel::CheckAfterOffline();
    Run(1.05);
    EXPECT_EQ(Wheel::FreeSpins(), 3);
    EXPECT_EQ(Wheel::AdSpins(), 5);
    EXPECT_EQ(Wheel::Data().FreeSpinsTimer, nullptr);
}

TEST_F(RewardsTest, ThePiggyBankIsBoughtWithWhatItHolds) {
    MoneyBoxNode::Data().moneyBoxGemCount = 295;
    MoneyBoxNode::OpenMoneyBox(290);  // five were won since then
    MoneyBoxNode::Data().moneyBoxGemCount = 5;
    MoneyBoxNode::OpenMoneyBox(290);  // another profile took over
    EXPECT_EQ(MoneyBoxNode::Data().moneyBoxGemCount, 0);
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gems), 605);
    EXPECT_EQ(MoneyBoxNode::Data().moneyBoxNumber, 3);
    EXPECT_EQ(AnalyticsNode::Data().PurchasedGems, 585);
}

TEST_F(RewardsTest, VideosAreReadyAtOnceAndAgainAfterTheirTime) {
    AdsNode::RewardLiveUsed();
    Restart();
    EXPECT_TRUE(AdsNode::IsFreeGemsReady());
    Pass({});
    EXPECT_TRUE(AdsNode::IsCascadeRewardReady());
    AdsNode::StartFreeGemsCooldown(60);
    AdsNode::StartCascadeRewardCooldown(false);
    Pass(TimeSpan::FromSeconds(61));
    EXPECT_TRUE(AdsNode::IsFreeGemsReady());
    EXPECT_FALSE(AdsNode::IsCascadeRewardReady());
    EXPECT_EQ(AdsNode::Data().FreeLivesCounter, 1);
    Restart(TimeSpan(12, 0, 0));  // over midnight
    EXPECT_TRUE(AdsNode::IsCascadeRewardReady());
    EXPECT_EQ(AdsNode::Data().FreeLivesCounter, 0);
}

TEST_F(RewardsTest, AnOfferRunsForItsTimeAndCanBeginAgain) {
    const Heard<OfferReadyEvent> ready;
    const Heard<OfferEndedEvent> ended;
    PurchasesNode::EnableOfferForTime("Starter", 100);
    PurchasesNode::EnableOfferForTime("Starter", 3600);
    ASSERT_EQ(PurchasesNode::Data().ActiveOfferTimers.size(), 1u);
    EXPECT_NEAR(PurchasesNode::GetOfferTimerInfo("Starter")->Timer->LeftTime().TotalSeconds(), 3600, 1);
    EXPECT_EQ(PurchasesNode::GetAvailableOfferId({"Other", "Starter"}), "Starter");
    PurchasesNode::EnableOfferForTime("Endless", -1);
    EXPECT_GT(PurchasesNode::GetOfferTimerInfo("Endless")->Timer->LeftTime().TotalDays(), 24'000);

    PurchasesNode::DisableOffer("Starter");
    PurchasesNode::SaveBuyedOffer("Starter");
    EXPECT_EQ(PurchasesNode::GetAvailableOfferId({"Other", "Starter"}), "");
    EXPECT_TRUE(PurchasesNode::IsOfferPurchased("Starter"));
    Pass(TimeSpan::FromSeconds(1800));
    PurchasesNode::EnableOfferForTime("Starter", 3600);  // a full hour again
    Pass(TimeSpan::FromSeconds(3000));
    EXPECT_TRUE(PurchasesNode::GetOfferTimerInfo("Starter"));
    EXPECT_TRUE(ended.events.empty());
    Pass(TimeSpan::FromSeconds(600));
    EXPECT_FALSE(PurchasesNode::GetOfferTimerInfo("Starter"));
    EXPECT_EQ(ended.events.size(), 1u);
    EXPECT_FALSE(ready.events.back().IsReady);
}

TEST_F(RewardsTest, MoneySpentIsSummedInTheFirstCurrency) {
    PurchasesNode::StoreMoneySpent(4.99, "EUR");
    PurchasesNode::StoreMoneySpent(1.99, "USD");
    EXPECT_NEAR(PurchasesNode::GetMoneySpentInfo().first, 6.98, 1e-9);
    EXPECT_EQ(PurchasesNode::GetMoneySpentInfo().second, "EUR");
    EXPECT_EQ(PurchasesNode::Data().PurchasesCount, 2);

    EXPECT_EQ(AnalyticsNode::GetMGroup(), MGroup::M_0_NotPayed);
    AnalyticsNode::UpdateRFMAnalytics(50);
    EXPECT_EQ(AnalyticsNode::GetMGroup(), MGroup::M_2_PayedMore50Dollars);
    EXPECT_EQ(AnalyticsNode::GetRGroup(), RGroup::R_1_LastPurchaseLess72Hrs);
    DeviceTime::Shift(TimeSpan(72, 0, 0));
    EXPECT_EQ(AnalyticsNode::GetRGroup(), RGroup::R_0_LastPurchaseMore72Hrs);
}

TEST_F(RewardsTest, TheDailyLoginBeginsAtTheDaysFirstHour) {
    EXPECT_EQ(DailyLoginNode::Data().LastLoginDate.ToString(), "2026-12-22T00:00:00.0000000");
}
