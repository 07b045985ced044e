/*
 * Plays the part of whoever operates a station: the tests call OnStart, which may refuse, then
 * OnUpdate until it stops returning Running, and in the selector test OnEnd with the final status.
 * No behavior tree drives the stations here, so each test has to keep that order itself.
 * TestStation answers from public fields, which lets the selector test steer each part separately
 * and read back how it was ended.
 */
#include "engine/core/register.h"
#include "engine/trees/tree_task.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/operation/custom_playable_entity_over_time.h"
#include "gameplay/operation/playable_entity_selector.h"
#include "gameplay/staff/employee.h"
#include "world.h"

namespace {

// Starts or refuses, and ends as told.
class TestStation : public PlayableEntity {
public:
    bool starts = true;
    // Read at every update, so a test can change the outcome while the station is running.
    TaskStatus status = TaskStatus::Running;
    // A list rather than a single value, so that a repeated OnEnd shows up as an extra element.
    std::vector<TaskStatus> ended;

    bool OnStart(Employee&) override { return starts; }
    TaskStatus OnUpdate(Employee&) override { return status; }
    void OnEnd(Employee&, TaskStatus last) override { ended.push_back(last); }

    DESCRIBE(TestStation, (PlayableEntity), ())
};
REGISTER(TestStation);

}  // namespace

class PlayableEntityTest : public WorldTest {
protected:
    Employee& employee = SceneObject::Create("employee").AddComponent<Employee>();
};

TEST_F(PlayableEntityTest, WorkTakesItsTime) {
    auto& station = SceneObject::Create("station").AddComponent<PlayableEntityOverTime>();
    station.Object().SetPosition({-3, 0});
    station.turnOperatorToEntity = true;
    station.timeForOperation = 0.5f;
    EXPECT_TRUE(station.OnStart(employee));
    EXPECT_LT(employee.Object().LocalScale().x, 0);
    int updates = 0;
    // The frame comes before the poll, so each update sees time that has passed. Half a second
    // takes about 30 polls; the limit of 100 ends the loop if the station never finishes.
    do RunFrame();
    while (++updates < 100 && station.OnUpdate(employee) == TaskStatus::Running);
    EXPECT_NEAR(updates, 30, 1);

    station.timeForOperation = 0;
    EXPECT_TRUE(station.IsInstant());
    station.OnStart(employee);
    // With no duration the first update succeeds, without a frame in between.
    EXPECT_EQ(station.OnUpdate(employee), TaskStatus::Success);
}

TEST_F(PlayableEntityTest, AStationCanBeOutOfOrder) {
    auto& station = SceneObject::Create("station").AddComponent<CustomPlayableEntityOverTime>();
    station.SetIsUnavailable(true);
    EXPECT_FALSE(station.OnStart(employee));
    station.SetIsUnavailable(false);
    EXPECT_TRUE(station.OnStart(employee));
}

TEST_F(PlayableEntityTest, SeveralStationsWorkAsOne) {
    auto& selector = SceneObject::Create("selector").AddComponent<PlayableEntitySelector>();
    TestStation* parts[3];
    // The assignment inside the call fills the array too, so an index here is also the place in
    // the selector's list.
    for (TestStation*& part : parts) selector.playableEntities.push_back(part = &SceneObject::Create("part").AddComponent<TestStation>());

    // The first that is there decides alone.
    parts[0]->Object().SetActive(false);
    EXPECT_TRUE(selector.OnStart(employee));
    parts[1]->status = TaskStatus::Success;
    EXPECT_EQ(selector.OnUpdate(employee), TaskStatus::Success);
    selector.OnEnd(employee, TaskStatus::Success);
    EXPECT_THAT(parts[1]->ended, testing::ElementsAre(TaskStatus::Success));
    EXPECT_THAT(parts[2]->ended, testing::IsEmpty());

    // All of them: one may refuse.
    parts[0]->Object().SetActive(true);
    selector.selectionType = PlayableEntitySelector::SelectionType::Everyone;
    parts[0]->starts = false;
    parts[1]->ended.clear();
    EXPECT_TRUE(selector.OnStart(employee));
    // Part 0 refused, part 1 still answers Success from above and part 2 is running, so the whole
    // goes on running.
    EXPECT_EQ(selector.OnUpdate(employee), TaskStatus::Running);
    parts[2]->status = TaskStatus::Failure;
    EXPECT_EQ(selector.OnUpdate(employee), TaskStatus::Success);
    selector.OnEnd(employee, TaskStatus::Success);
    // Each part is ended with its own result, not with the Success given to the selector; the one
    // that refused is told Failure.
    EXPECT_THAT(parts[0]->ended, testing::ElementsAre(TaskStatus::Failure));
    EXPECT_THAT(parts[1]->ended, testing::ElementsAre(TaskStatus::Success));
    EXPECT_THAT(parts[2]->ended, testing::ElementsAre(TaskStatus::Failure));
}
