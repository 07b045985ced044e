#include "services/inapp_recommendations_manager.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "events/records/startup_events.h"
#include "platform/http_client.h"
#include "platform/report_service.h"
#include "platform/service_settings.h"
#include "world.h"

namespace {

// A single item names no product, so the product comes from the discount price: 4.99 becomes
// "offer_4.99".
const std::string Items = R"({"data":[{"placement_id":"bag","offer":{"item_id":"v1","price":9.99,"discount_price":4.99},"test_id":1}]})";
// In a set the payload is the offer that is looked up and the sku its product, so "tokens" leads
// to "offer_1" and "shopping" to "offer_3".
const std::string Sets = R"({"data":[{"placement_id":"menu","offer":{"item_id":"v2","subitems":[
    {"sku":"offer_1","payload":"tokens"},{"sku":"offer_3","payload":"shopping"}]}}]})";

class InappRecommendationsTest : public WorldTest {
protected:
    InappRecommendationsTest() {
        HttpClient::SetStandIn([this](const HttpRequest& request) {
            asked.push_back(request);
            HttpResponse response;
            response.result = HttpResponse::Result::Success;
            response.status = 200;
            // The members are read when the request comes, so a test can change them for the next
            // run.
            response.body = request.address.starts_with("http://advice/items") ? items : sets;
            return response;
        });
    }

    // A run of the game, with or without the tracker's id.
    void Play(const std::string& trackerId = "id 1") {
        ServiceSettings::Main().Recommendations = {trackerId, "", "http://advice/items", "http://advice/sets"};
        manager = &SceneObject::Create("Managers").AddComponent<InappRecommendationsManager>();
        // The list goes on growing over several runs, so the count is compared with this one and
        // not with zero.
        const std::size_t before = asked.size();
        Run(0.1);
        // Ready purchases alone mustn't send anything; that takes the consent below.
        EventsController::Fire(PurchaseManagerReady{});
        Run(0.5);
        EXPECT_EQ(asked.size(), before) << "the player hasn't agreed yet";
        EventsController::Fire(OnGdrpAccepted{});
        EventsController::Fire(OnGdrpAccepted{});  // the start tells all anew
        Run(0.5);
    }
    // The frame lets the manager go before the next Play creates another.
    void End() { manager->Object().Destroy(), RunFrame(); }

    // "placement variant product"
    static std::string Advice(const std::string& offer) {
        const InappSplitTestData* advice = InappRecommendationsManager::TryGetSplitTestDataForOffer(offer);
        return advice ? advice->PlacementId + " " + advice->TestVariantId + " " + advice->ProductId : "";
    }
    static std::vector<Json> Tracked() {
        // The reports are written by ordered jobs, and reading earlier could miss the last of
        // them.
        Jobs::WaitForOrdered();
        std::vector<Json> events;
        // Looking ahead for the end keeps the line break after the last report from giving an
        // empty line, which couldn't be parsed. Without a file the list is empty.
        for (std::istringstream lines(Files::Read(ReportService::FileOf(ReportService::Name::Tracker)).value_or("")); lines.peek() != EOF;) {
            std::string line;
            std::getline(lines, line);
            events.push_back(Json::parse(line));
        }
        return events;
    }

    std::string items = Items, sets = Sets;
    std::vector<HttpRequest> asked;
    InappRecommendationsManager* manager = nullptr;
};

}  // namespace

TEST_F(InappRecommendationsTest, TheLastSoundAnswerHoldsInLaterRuns) {
    ::setenv("LANG", "de_AT.UTF-8", 1);
    Play();
    // One question for items and one for sets, although the consent was told twice.
    ASSERT_EQ(asked.size(), 2u);
    EXPECT_EQ(asked[0].method, "POST");
    // The space in "id 1" has to be escaped in an address.
    EXPECT_EQ(asked[0].address, "http://advice/items?sdk_key=id%201&custom_user_id=" + Application::DeviceId());
    EXPECT_EQ(Json::parse(asked[0].body)["win_level"], 0);
    // Taken from LANG: "de_AT.UTF-8" gives "AT".
    EXPECT_EQ(Json::parse(asked[0].body)["country"], "AT");
    // A pass first checks what the run before has left, then plays another one with a bad answer.
    // The third answer is thus checked after the loop, where the old advice still holds.
    for (const char* answer : {"<html>", R"({"error":"busy"})", R"({"data":[{"offer":5}]})"}) {
        EXPECT_EQ(Advice("bag"), "bag v1 offer_4.99") << answer;
        EXPECT_EQ(Advice("tokens"), "menu v2 offer_1");
        EXPECT_EQ(Advice("shopping"), "menu v2 offer_3");
        // "menu" is the placement of a set, not an offer.
        EXPECT_EQ(Advice("menu"), "");
        End();
        items = sets = answer;
        Play();
    }
    End();
    // An empty list is a sound answer, unlike those above, so it replaces what was saved.
    items = sets = R"({"data":[]})";
    Play();
    EXPECT_EQ(Advice("bag"), "bag v1 offer_4.99");  // until the next run
    End();
    Play();
    EXPECT_EQ(Advice("bag"), "");
}

TEST_F(InappRecommendationsTest, TheTrackerHearsOfRecommendedOffers) {
    Play();
    // No advice names this offer, so it leaves no report: the four below are the account status
    // and the three calls for "tokens".
    InappRecommendationsManager::HandleOfferStartOrEnd("unknown", true);
    InappRecommendationsManager::HandleOfferStartOrEnd("tokens", true);
    const OfferSale sale{"tokens", 600, "offer_1", 2.99f, 3.99f, "EUR"};
    InappRecommendationsManager::HandleOfferShowOrHide(sale, true);
    InappRecommendationsManager::HandleOfferPurchaseResult(sale, false);
    std::vector<Json> events = Tracked();
    ASSERT_EQ(events.size(), 4u);
    EXPECT_EQ(events[0]["event"], "account_status");
    EXPECT_EQ(events[0]["parameters"]["win_level"], "0");
    EXPECT_EQ(events[0]["parameters"]["revenue"], "0");
    // The time differs from run to run, so it is taken out before the texts are compared; the 1
    // also proves that it was there.
    for (Json& event : events) EXPECT_EQ(event["parameters"].erase("timestamp"), 1u);
    EXPECT_EQ(events[1].dump(), R"({"event":"offer_trigger","parameters":{"placement_id":"menu","payload":"tokens","action":"start"}})");
    // Shared by the showing and the purchase. The texts are compared as a whole, so the order of
    // the fields counts too.
    const std::string card = R"("price":"3.99","discount_price":"2.99","currency_type":"EUR","placement_id":"menu","duration":"600",)"
                             R"("value":"1","discount_value":"1","sku":"offer_1","payload":"tokens","item_id":"v2")";
    EXPECT_EQ(events[2].dump(), R"({"event":"offer_card","parameters":{"action":"open",)" + card + "}}");
    EXPECT_EQ(events[3].dump(), R"({"event":"purchase_offer","parameters":{)" + card + R"(,"result":"False"}})");
}

TEST_F(InappRecommendationsTest, WithoutATrackerNobodyIsAskedOrTold) {
    Play();
    const std::size_t before = Tracked().size();
    End();
    // Makes the check at the end speak of the run without an id alone.
    asked.clear();
    Play("");
    EXPECT_EQ(Advice("tokens"), "menu v2 offer_1");  // what was saved still counts
    InappRecommendationsManager::HandleOfferStartOrEnd("tokens", true);
    EXPECT_TRUE(asked.empty());
    EXPECT_EQ(Tracked().size(), before);
}
