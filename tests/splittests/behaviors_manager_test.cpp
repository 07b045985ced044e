#include "splittests/behaviors_manager.h"

#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "splittests/behaviors.h"
#include "world.h"

namespace {

struct Waiting : Tracked {
    std::string heard;

    void OnApplied() { heard += "applied "; }
    void OnAnnounced(const BehaviorsInitializedEvent&) { heard += "announced "; }
};

}  // namespace

class BehaviorsManagerTest : public WorldTest {};

TEST_F(BehaviorsManagerTest, SaysWhenTheTestsAreApplied) {
    Waiting waiting;
    EventsController::Subscribe<&Waiting::OnAnnounced>(&waiting);
    EXPECT_FALSE(BehaviorsManager::behaviorsInitialized);
    BehaviorsManager::Init(Bind<&Waiting::OnApplied>(&waiting));
    EXPECT_TRUE(BehaviorsManager::behaviorsInitialized);
    EXPECT_EQ(waiting.heard, "applied announced ");
}

TEST_F(BehaviorsManagerTest, NobodyTakesPart) {
    ClockBehavior& clock = *BehaviorsManager::GetBehavior<ClockBehavior>();
    EXPECT_FALSE(clock.isTesting || clock.Enabled);
    EXPECT_EQ(clock.GetCurrentGroupType(), ClockBehavior::GroupType::A_cont);
    EXPECT_EQ(&clock, BehaviorsManager::GetBehavior<ClockBehavior>());
    EXPECT_EQ(BehaviorsManager::GetBehavior<LevelFourBehavior>(), nullptr);
}
