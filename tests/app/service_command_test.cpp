#include <sstream>

#include "app/script_player.h"
#include "platform/stand_in.h"
#include "world.h"

class ServiceCommandTest : public WorldTest {};

TEST_F(ServiceCommandTest, SaysHowAStandInAnswers) {
    std::ostringstream output;
    ScriptPlayer player(output);
    const StandIn store("test store");
    std::string answers;
    const auto ask = [&] {
        store.Answer(10, [&](StandIn::Outcome outcome) { answers += outcome == StandIn::Outcome::Ok ? 'o' : outcome == StandIn::Outcome::Failed ? 'f' : 't'; });
        EXPECT_EQ(answers, "");
        player.Wait(2);
        return std::exchange(answers, {});
    };
    EXPECT_EQ(ask(), "o");
    StandIn::Set("test store", StandIn::Mood::Fail);
    EXPECT_EQ(ask(), "f");
    player.Run("service cloud late 3");
    EXPECT_THROW(player.Run("service cloud late soon"), ScriptError);
    EXPECT_THROW(player.Run("service cloud"), ScriptError);
    EXPECT_THROW(player.Run("service nothing ok"), ScriptError);
    StandIn::Set("test store", StandIn::Mood::Ok, 3);
    // A delay of 3 outlasts the 2 that are waited here; 2 more bring the answer.
    EXPECT_EQ(ask(), "");
    player.Wait(2);
    EXPECT_EQ(answers, "o");
    answers.clear();
    StandIn::Set("test store", StandIn::Mood::Silent);
    EXPECT_EQ(ask(), "");
    // With the 2 before, this makes 11, past the limit of 10, so the silence ends as a timeout.
    player.Wait(9);
    EXPECT_EQ(answers, "t");
}
