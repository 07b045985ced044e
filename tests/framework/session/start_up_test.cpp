/*
 * Walks a new player through the real scenes, from GameStart over the play button to a loaded
 * level in the first hotel. Within drives the frames between the steps.
 */
#include "engine/base/jobs.h"
#include "engine/core/clock.h"
#include "engine/ui/button.h"
#include "framework/boot/game_start.h"
#include "framework/session/game_session_controller.h"
#include "profile/ads_node.h"
#include "world.h"

class StartUpTest : public WorldTest {
protected:
    template <class Condition>
    static testing::AssertionResult Within(double seconds, Condition condition) {
        // The condition is tested before each frame, and pending jobs are finished first, so that
        // slow loading doesn't use up the limit.
        for (const double end = Clock::Real() + seconds; Clock::Real() < end; RunFrame()) {
            if (condition()) return testing::AssertionSuccess();
            Jobs::WaitForAll();
        }
        return testing::AssertionFailure() << "not within " << seconds << " s";
    }
};

TEST_F(StartUpTest, ANewPlayerComesToTheFirstHotel) {
    AdsNode::GdprAgreementAccept();
    Scenes::Load("GameStart");
    // The instance can be missing while the scene loads, hence the check before its button is
    // touched.
    ASSERT_TRUE(Within(5, [] { return GameStart::Instance() && GameStart::Instance()->playButton->Object().IsActive(); }));
    GameStart::Instance()->playButton->Invoke();
    ASSERT_TRUE(Within(5, [] { return Scenes::ActiveName() == "Hotel_01"; }));
    ASSERT_TRUE(Within(20, [] { return GameSessionController::Instance()->IsLoadedLevel(); }));
}
