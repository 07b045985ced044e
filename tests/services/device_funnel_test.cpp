/*
 * Checks which ad unit a run of the game ends up with, depending on what the funnel service
 * answers now and what it answered in earlier runs. Ask plays one such run with a new
 * Segmentation, so whatever carries over from one call to the next has been saved outside that
 * object.
 */
#include "services/device_funnel.h"

#include "engine/base/application.h"
#include "platform/service_settings.h"
#include "world.h"

namespace {

const std::string Usual = "usual-unit", Own = "0123456789abcdef", Other = "fedcba9876543210";

class DeviceFunnelTest : public WorldTest {
protected:
    DeviceFunnelTest() { ServiceSettings::Main().DeviceFunnel = "http://funnel/"; }

    // The unit of a run in which the service answers so; "+" if the device was told that it has one of its own.
    std::string Ask(const std::string& answer) {
        HttpClient::SetStandIn([&](const HttpRequest& request) {
            asked = request.address;
            HttpResponse response;
            // An empty answer stands for a service that can't be reached.
            response.result = answer.empty() ? HttpResponse::Result::Unreachable : HttpResponse::Result::Success;
            response.body = answer;
            return response;
        });
        Segmentation funnel;
        std::string own;
        bool isDone = false;
        // Added before Init, so that news of an own unit is heard even if it comes during that
        // call.
        funnel.OnIdRedefined.Add(Bind(&funnel, [&](const std::string&) { own = "+"; }));
        funnel.Init(Bind(&funnel, [&] { isDone = true; }), "install", Usual, "app");
        Until([&] { return isDone; });
        return funnel.GetUnitId() + own;
    }

    // Stays empty as long as no request has been sent, which the last test relies on.
    std::string asked;
};

}  // namespace

TEST_F(DeviceFunnelTest, TheLastSoundAnswerStandsInForTheService) {
    EXPECT_EQ(Ask(""), Usual);
    EXPECT_EQ(Ask(R"({"ad_unit":")" + Own + R"(","exists":true})"), Own + "+");
    EXPECT_EQ(Ask(""), Own);
    EXPECT_EQ(Ask("<html>"), Own);
    EXPECT_EQ(Ask(R"({"ad_unit":")" + Other + R"(","exists":false})"), Other);
    // The bad unit doesn't replace Other in this run, but the saved answer is gone afterwards, so
    // the next run falls back to Usual.
    EXPECT_EQ(Ask(R"({"ad_unit":"short","exists":true})"), Other);  // no unit
    EXPECT_EQ(Ask(""), Usual);                                      // nor is it one in the next run
    EXPECT_THAT(asked, testing::StartsWith("http://funnel/v2/device_funnel?device_name="));
    EXPECT_THAT(asked, testing::EndsWith("&idfa=install&bundle_id=" + Application::Identifier() + "&platform=Android&app_id=app"));
}

TEST_F(DeviceFunnelTest, WithoutAnAddressTheUsualUnitComesAtOnce) {
    ServiceSettings::Main().DeviceFunnel.clear();
    EXPECT_EQ(Ask(R"({"ad_unit":")" + Own + R"("})"), Usual);
    EXPECT_EQ(asked, "");
}
