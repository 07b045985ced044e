/*
 * Takes a level from the menu to its end with script commands and reads the outcome from the JSON
 * that the state command prints. Two tests see to it that play comes back when the game quits or
 * its clock stands still, and the last one reads windows, wallet and progress outside a level.
 */
#include <nlohmann/json.hpp>
#include <sstream>

#include "app/script_player.h"
#include "engine/base/application.h"
#include "engine/core/clock.h"
#include "meta/menu/menu_world.h"

namespace {

class LevelCommandsTest : public MenuWorldTest {
protected:
    LevelCommandsTest() : MenuWorldTest(3) {}

    Json State() {
        // The JSON of an earlier call would otherwise stand before the new one, and the two
        // together don't parse.
        output.str("");
        player.Run("state");
        return ParseJson(output.str(), "state");
    }
    std::ostringstream output;
    ScriptPlayer player{output};
};

}  // namespace

TEST_F(LevelCommandsTest, ALevelIsWonThroughTapsAlone) {
    player.Run("until menu");
    // No level runs in the menu, so there is nothing to play.
    EXPECT_THROW(player.Run("play"), ScriptError);
    EXPECT_THROW(player.Run("until lost within 1"), ScriptError);
    player.Run("level");
    EXPECT_EQ(State()["playing"], true);
    player.Run("play good");
    // Within 0: the level must already be won when play returns.
    player.Run("until won within 0");
    EXPECT_THROW(player.Run("until lost within 1"), ScriptError);

    const Json level = State()["level"];
    EXPECT_EQ(level["name"], "Level_03");
    EXPECT_EQ(level["served"], 5);
    EXPECT_GE(level["goals"][0]["score"], level["goals"][0]["target"]);
}

TEST_F(LevelCommandsTest, NobodyPlaysOnInAGameThatEnds) {
    player.Run("home");
    player.Run("level");
    Application::Quit();
    // Returns without an error although the level isn't over.
    player.Run("play");
    EXPECT_EQ(State()["playing"], true);
}

TEST_F(LevelCommandsTest, NobodyPlaysOnForeverInAPausedLevel) {
    player.Run("home");
    player.Run("level");
    // At scale 0 the level's time stands still, so play has to give up with an error.
    Clock::SetScale(0);
    EXPECT_THROW(player.Run("play"), ScriptError);
}

TEST_F(LevelCommandsTest, SaysHowTheGameStands) {
    player.Run("until no window");
    EXPECT_EQ(State()["windows"], Json::array());
    SetWallet(70, 3);
    player.Run("until menu");
    player.Run("tap upgrades/button");
    player.Run("until window UpgradesWindows within 2");
    const Json state = State();
    EXPECT_EQ(state["windows"], Json::array({"UpgradesWindows"}));
    EXPECT_EQ(state["wallet"]["Gold"], 70);
    EXPECT_EQ(state["progress"]["level"], 3);
    EXPECT_THROW(player.Run("until window Hall"), ScriptError);
}
