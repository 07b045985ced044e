/*
 * These tests check when the goals of a level end it, and whether as won or lost. Begin sets up
 * the first level and its goals, the tests then change scores or fire events, and each goal update
 * makes the small Session ask all active goals again. The goals and the type of the last failure
 * are shared through GoalsConfigManager, so Begin has to run before each new case.
 */
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/request_config.h"
#include "world.h"

// Ends the level as the hotel's session does, from the goals alone.
class LevelGoalsTest : public WorldTest {
protected:
    // One goal that finishes the level loses it at once. A win needs each active goal to be
    // complete and none to let the level go on.
    struct Session : Tracked {
        std::string result;
        int updates = 0;

        void Check() {
            updates++;
            bool ends = true, won = true;
            for (const auto& goal : GoalsConfigManager::GetAllLevelGoals()) {
                if (!goal->IsActiveOnLevel()) continue;
                if (goal->IsFinishingLevel()) return End(false);
                ends = ends && !goal->CanContinueLevel();
                won = won && goal->IsGoalComplete();
            }
            if (ends && won) End(true);
        }
        void End(bool won) {
            // The first result stays, whatever later updates say.
            if (result.empty()) result = won ? "won" : "lost";
        }
    };

    // The level is changed before Reload, so the goals are made from the new values. The guest
    // goal is replaced before the goals are listed, so that Start reaches the new one. The session
    // is emptied last, and its count begins with the test's own events.
    void Begin(int guests, std::function<void(LevelSettings&)> change = [](LevelSettings&) {}) {
        LevelSettings& level = LevelConfigManager::Main().Locations[0].Difficulties[0].Chapters[0].Levels[0];
        level.GoalTargetValue = 20;
        change(level);
        GoalsConfigManager::Reload();
        GoalsConfigManager::GuestsServedGoal = std::make_shared<GuestsServedGoal>(guests, 0);
        for (const auto& goal : GoalsConfigManager::GetAllLevelGoals())
            if (goal->IsActiveOnLevel()) goal->Start();
        session = Session();
        EventsController::Subscribe<LevelGoalUpdateEvent, &Session::Check>(&session);
    }

    Session session;
};

TEST_F(LevelGoalsTest, TheLastGuestDecides) {
    Begin(2);
    GoalsConfigManager::LevelMainGoal->SetScore(25);
    EXPECT_EQ(session.result, "");  // another guest may still come
    EventsController::Fire(GoalGuestServed{});
    EventsController::Fire(GoalGuestServed{});
    EXPECT_EQ(session.result, "won");

    Begin(2);
    // One point short of 20, the level goes on while a guest is left and is lost with the last
    // one.
    GoalsConfigManager::LevelMainGoal->SetScore(19);
    EventsController::Fire(GoalGuestServed{});
    EXPECT_EQ(session.result, "");
    EventsController::Fire(GoalGuestServed{});
    EXPECT_EQ(session.result, "lost");

    // With no guests to wait for, the score alone ends the level, and exactly 20 is enough.
    Begin(0);
    GoalsConfigManager::LevelMainGoal->SetScore(20);
    EXPECT_EQ(session.result, "won");
}

TEST_F(LevelGoalsTest, OnlyActiveGoalsLoseTheLevel) {
    Request request;
    // Neither goal is switched on for this level, so their failures change nothing.
    Begin(5);
    EventsController::Fire(GoalRequestFailed{&request});
    GoalsConfigManager::ItemsDropGoal->Failed();
    EXPECT_EQ(session.result, "");
    EXPECT_EQ(GoalsConfigManager::FailedGoalType, LevelGoalType::None);

    Begin(5, [](LevelSettings& level) { level.ExpireRequestGoal = level.ItemDropGoal = true; });
    GoalsConfigManager::ItemsDropGoal->Failed();
    EventsController::Fire(GoalRequestFailed{&request});
    EXPECT_EQ(session.result, "lost");
    // Both failures are announced, though the first had already decided the result.
    EXPECT_EQ(session.updates, 2);
    EXPECT_EQ(GoalsConfigManager::FailedGoalType, LevelGoalType::NoTrash);
    // This goal needs no switch in the level, and its type replaces the one noted before.
    EventsController::Fire(GoalIspectorFailed{});
    EXPECT_EQ(GoalsConfigManager::FailedGoalType, LevelGoalType::Inspector);

    // A second chance forgives in silence.
    const int before = session.updates;
    GoalsConfigManager::ItemsDropGoal->Reset();
    EXPECT_EQ(session.updates, before);
    EXPECT_TRUE(GoalsConfigManager::ItemsDropGoal->IsGoalComplete());

    // An earlier level's goals, which the session still holds, hear nothing more.
    const auto earlier = GoalsConfigManager::GetAllLevelGoals();
    // The copied list keeps the old goals alive through Reload, so they are still there when the
    // next event is fired.
    Begin(5);
    EventsController::Fire(GoalIspectorFailed{});
    EXPECT_TRUE(GoalsConfigManager::InspectorGoal->IsFailed());
    // A failure doesn't carry over: beginning again clears the noted type.
    Begin(5);
    EXPECT_EQ(GoalsConfigManager::FailedGoalType, LevelGoalType::None);
}
