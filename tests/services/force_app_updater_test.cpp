/*
 * Checks how the answer of the update server, or the lack of one, becomes a verdict on the
 * version. Ask sends one question and waits for its one answer; the table goes through the
 * replies, and the end covers a server that stays silent.
 */
#include "services/force_app_updater.h"

#include "engine/base/application.h"
#include "platform/http_client.h"
#include "platform/service_settings.h"
#include "platform/stand_in.h"
#include "world.h"

class ForceAppUpdaterTest : public WorldTest {
protected:
    ResultVersionValidation Ask() {
        answers.clear();
        ForceAppUpdater::Validate(Bind<&Asking::OnAnswer>(&asking));
        // The answer mustn't come from within Validate itself, even when no server is set.
        EXPECT_TRUE(answers.empty());
        // Long enough for the silent server of the last check to be given up.
        Run(5.1);
        EXPECT_EQ(answers.size(), 1u);
        // A missing answer has already failed the check above; this keeps front() from being
        // called on an empty list.
        return answers.empty() ? ResultVersionValidation(-1) : answers.front();
    }

    struct Asking : Tracked {
        void OnAnswer(ResultVersionValidation answer) { answers.push_back(answer); }
    } asking;
    // Static, so that the nested struct can reach it without a pointer to the test.
    static inline std::vector<ResultVersionValidation> answers;
};

TEST_F(ForceAppUpdaterTest, TheAnswerIsRead) {
    using enum ResultVersionValidation;
    using Result = HttpResponse::Result;
    EXPECT_EQ(Ask(), InternalError);  // there is no server
    ServiceSettings::Main().UpdateServer = "https://update.example.com/";
    // Case and the line break at the end don't matter, as "True\n" shows; a body that is neither
    // true nor false is an internal error.
    const struct {
        Result result;
        const char* body;
        ResultVersionValidation expected;
    } rows[] = {
        {Result::Success, "True\n", CorrectVersion},     {Result::Success, "false", IncorrectVersion},
        {Result::Success, "undefined bundle id", InternalError}, {Result::Success, "", InternalError},
        {Result::Refused, "true", InternalError},        {Result::NotFound, "", InternalError},
        {Result::Unreachable, "", NetworkError},
    };
    HttpRequest asked;
    for (const auto& row : rows) {
        HttpClient::SetStandIn([&](const HttpRequest& request) {
            asked = request;
            HttpResponse response;
            response.result = row.result;
            response.body = row.body;
            return response;
        });
        EXPECT_EQ(Ask(), row.expected) << row.body;
    }
    // Still holds the request of the last row.
    EXPECT_EQ(asked.address, "https://update.example.com/api/v1/validate");
    EXPECT_EQ(asked.body, R"({"bundleID":"com.quendale.hotel","platform":"android","version":")" + Application::Version() + "\"}");
    StandIn::Set("web", StandIn::Mood::Silent);
    EXPECT_EQ(Ask(), NetworkError);
}
