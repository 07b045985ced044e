/*
 * Checks what is reported to each of three services, when, and in which wording. The fixture
 * switches the services on, and Agree fires the consent event that the reports wait for. Events
 * are raised through AnalyticsManager; Sent then reads the file that belongs to a service and
 * turns its entries into lines of text. The file is read from its beginning each time, so later
 * checks in a test still see the earlier events.
 */
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "events/records/startup_events.h"
#include "framework/config/inapp_config.h"
#include "framework/config/service_configs.h"
#include "platform/report_service.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/profile_world.h"
#include "services/analytics_manager.h"

using Service = ReportService::Name;

// The game with all three services that it reports to.
class ReportsTest : public ProfileTest {
protected:
    ReportsTest() {
        AnalyticsConfigManager::Main().UsingAnalytics = AnalyticsConfig::Adjust | AnalyticsConfig::Firebase | AnalyticsConfig::AppsFlyer;
        SceneObject::Create("Analytics").AddComponent<AnalyticsManager>();
        RealMoneyInapp gems;
        gems.ShopId = "gems_5";
        gems.FixedDollarPrice = 4.99f;
        InappConfigManager::Main().RealInApps = {gems};
    }

    static void Agree() {
        EventsController::Fire(OnGdrpAccepted{});
        Run(0.1);
    }
    static void BuyGems() { AnalyticsManager::SendEventRealPurchase("gems_5", "T1", "EUR", 5.49, 3, "Gems_50", "A", "", ""); }

    // What has left the device, a line for each event: "RV_finish placement=FreeLife".
    static std::vector<std::string> Sent(Service service) {
        // Reports may still be waiting in the ordered jobs; read without this, the file could lack
        // the last ones.
        Jobs::WaitForOrdered();
        std::vector<std::string> events;
        std::istringstream lines(Files::Read(ReportService::FileOf(service)).value_or(""));
        for (std::string line; std::getline(lines, line);) {
            const Json event = Json::parse(line);
            std::string text = event["event"];
            if (text == "start") continue;
            // The order of the parameters is part of the expected text: revenue stands before
            // currency, as in the file. Strings lose their quotes, numbers are dumped as they are,
            // and sessionId is left out.
            for (const auto& [name, value] : event["parameters"].items())
                if (name != "sessionId") text += " " + name + "=" + (value.is_string() ? value.get<std::string>() : value.dump());
            events.push_back(text);
        }
        return events;
    }
};

TEST_F(ReportsTest, NothingLeavesTheDeviceBeforeThePlayerAgrees) {
    // 3'000'000 s * 1000 = 3'000'000'000 ms, which is above 2'147'483'647, the largest signed
    // 32-bit number. The timer below must show it whole.
    AnalyticsNode::Data().GameplaySeconds = 3'000'000;  // more milliseconds than 32 bits hold
    AnalyticsManager::SendCustomEvent("prog1");
    AnalyticsManager::SendEventTutorialStepCompleted("Food_1");
    Run(1);
    EXPECT_EQ(Sent(Service::Attribution), std::vector<std::string>{});
    EXPECT_EQ(Sent(Service::TokenAttribution), std::vector<std::string>{});
    AnalyticsConfigManager::Main().AdjustSetting.sandboxEnvironment = true;
    Agree();
    EXPECT_THAT(Sent(Service::Attribution), testing::ElementsAre("prog1 timer=3000000000", "Tutorial Step=Food_1 timer=3000000000"));
    EXPECT_THAT(Sent(Service::TokenAttribution), testing::ElementsAre("u4xdwk TutorStep=Food_1"));
    // Sent returns only names and parameters, so the environment has to be looked up in the raw
    // text.
    EXPECT_THAT(Files::Read(ReportService::FileOf(Service::TokenAttribution)).value_or(""), testing::HasSubstr("\"environment\":\"sandbox\""));
}

TEST_F(ReportsTest, AFirstPurchaseIsToldToEachInItsWay) {
    Agree();
    BuyGems();
    const std::string level = " level=0 level_hotels=7 level_difficult=easy level_number=0";
    EXPECT_THAT(Sent(Service::TokenAttribution),
                testing::ElementsAre("kq7wmz", "d4xhna revenue=5.49 currency=EUR transactionId=T1 SKU=gems_5 Level=3 ProductID=Gems_50"));
    // The offer costs 4.99 dollars, beyond 1.8 and 4.5 but short of 9. A second one makes 9.98,
    // and then IAP_9_D0 follows.
    EXPECT_THAT(Sent(Service::Backend), testing::ElementsAre("IAP_1.8_D0", "IAP_4.5_D0"));
    EXPECT_THAT(Sent(Service::Attribution),
                testing::ElementsAre("Unique_PU" + level + " timer=0",
                                     "af_purchase af_currency=EUR af_revenue=5.49 af_quantity=1 PRODUCT_ID=gems_5 SKU=Gems_50" + level +
                                         " progress=3 TRANSACTION_ID=T1 af_content_id=gems_5 af_receipt_id=T1 config=A timer=0"));
    BuyGems();
    EXPECT_EQ(Sent(Service::Backend).back(), "IAP_9_D0");
    // Two events from the first purchase and one from the second make 3.
    EXPECT_EQ(Sent(Service::Attribution).size(), 3u);  // nobody pays for the first time twice
}

TEST_F(ReportsTest, MilestonesFollowTheirEvent) {
    Agree();
    // Nine are on record, so the video finished next is the tenth.
    AnalyticsNode::Data().RewardedVideoWatched = 9;
    AnalyticsManager::SendEventRewardedFinish("FreeLife", 3, "", "", "");
    AnalyticsManager::SendEventRewardedWatchedDay0(10);
    EXPECT_THAT(Sent(Service::TokenAttribution), testing::ElementsAre("w5qyke placement=FreeLife", "g2ztmo"));
    EXPECT_THAT(Sent(Service::Backend), testing::ElementsAre("RV_finish placement=FreeLife", "Rewarded_10", "RV_10_D0"));
}

TEST_F(ReportsTest, WhoComesFromTheTestCampaignCountsAsAPayer) {
    StoredSettings::SetString("StandInCampaign", "spring GCD_test_ON");
    // The 25 only counts as purchase value; the player's gems must stay as they were.
    const int gems = BalanceNode::Data().Gems;
    Agree();
    Run(1);
    EXPECT_EQ(AnalyticsNode::Data().AllPurchasesValue, 25);
    EXPECT_EQ(BalanceNode::Data().Gems, gems);
}
