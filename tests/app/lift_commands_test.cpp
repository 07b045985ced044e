/*
 * Plays one lift mini game from the menu by script. The fixture turns the split test on and picks
 * its variant, and the test then checks the saved count of games and of gifts.
 */
#include <sstream>

#include "app/script_player.h"
#include "events/records/startup_events.h"
#include "meta/menu/menu_world.h"
#include "profile/lift_mini_game_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

class LiftCommandsTest : public MenuWorldTest {
protected:
    LiftCommandsTest() : MenuWorldTest(12) {
        auto& test = *BehaviorsManager::GetBehavior<LiftMiniGameBehavior>();
        test.isTesting = test.Enabled = true;
        test.CurrentVariant = static_cast<int>(LiftMiniGameGroup::C_add);
        // Fired last, so that whoever listens finds the behavior already enabled and its variant
        // chosen.
        EventsController::Fire(BehaviorsInitializedEvent{});
    }
};

TEST_F(LiftCommandsTest, RideFromTheMenuToTheLastPresent) {
    std::ostringstream output;
    ScriptPlayer player{output};
    for (const char* line : {"until menu", "wait 0.1", "tap rewards/lift", "wait 0.5", "tap start", "ride 1", "ride 2", "ride 3", "ride 4", "ride 1", "tap take", "until menu"}) player.Run(line);
    EXPECT_EQ(LiftMiniGameNode::Data().totalGamesPlayed, 1);
    EXPECT_EQ(LiftMiniGameNode::Data().currentUnlockedGifts.size(), 5u);
    // Back in the menu, the command that worked above is refused.
    EXPECT_THROW(player.Run("ride 1"), ScriptError);
}
