/*
 * Checks that what jobs hand back to the main thread runs there in the order in which it was asked
 * for, even if a later job is done first.
 */
#include "engine/base/jobs.h"

#include <future>

#include "world.h"

using JobsTest = WorldTest;

// Or the same luck would not give the same game.
TEST_F(JobsTest, AnswersComeInTheOrderInWhichTheyWereAskedFor) {
    std::string answers;
    std::promise<void> second;
    // Waits until the second job has posted its answer, so "2" is certainly ready before "1". The
    // two jobs must be able to run at the same time, or this would never end.
    Jobs::Run([&] { second.get_future().wait(); }, Bind(nullptr, [&] { answers += "1"; }));
    Jobs::RunInOrder([&] {
        Jobs::OnMainThread([&] { answers += "2"; });
        second.set_value();
    });
    Jobs::OnMainThread([&] { answers += "3"; });
    Jobs::WaitForAll();
    RunFrame();
    EXPECT_EQ(answers, "123");
}
