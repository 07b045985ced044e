// Characters on their way over a floor, led by the game's own tree for it.

#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "engine/ui/collider.h"
#include "engine/walking/nav_agent.h"
#include "engine/walking/walkable_floor.h"
#include "gameplay/movement/distance_for_employee.h"
#include "gameplay/movement/game_area.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/movement/room_marker.h"
#include "world.h"

// Puts one walker on a 20 by 4 floor with two behavior trees: "Logic" asks for a walk and
// "Movement" is the game's tree for walking. Members are initialised in declaration order, so the
// walker exists, still inactive, before its components are added. The constructor body then
// configures them and activates the walker last.
class WalkTest : public WorldTest {
protected:
    WalkTest() {
        SceneObject& ground = SceneObject::Create("floor");
        ground.AddComponent<GameArea>();
        ground.AddComponent<WalkableFloor>().floor = {{0, 0}, {20, 0}, {20, 4}, {0, 4}};
        walker.SetPosition({1, 2});
        walker.AddComponent<NavAgent>();
        BehaviorTree& movement = walker.AddComponent<BehaviorTree>();
        movement.treeName = "Movement";
        // Activating the walker must not set this tree going by itself.
        movement.startWhenEnabled = false;
        movement.SetExternal(Assets::Load<TreeAsset>("trees/movement"));
        logic.treeName = "Logic";
        controller.Speed = 4;
        walker.SetActive(true);
        // Kept in a member because the tree is handed a bare pointer to it.
        asset = TreeAsset::FromText(R"({"root": {"WalkAction": {"tag": "there"}}})", "test");
        logic.SetExternal(asset.get());
    }

    PathPoint& Point(const char* name, Vec2 place) {
        PathPoint& point = SceneObject::Create(name).AddComponent<PathPoint>();
        // This name is what the "there" tag and FindPoint() look for; several points may share
        // one.
        point.pointName = name;
        point.Object().SetPosition(place);
        return point;
    }

    double SecondsToArrive() {
        double seconds = 0;
        // Ends when the logic tree finishes, whether it succeeded or failed, or after 20 seconds,
        // so a walker that never arrives cannot hang the test. Callers check the status or
        // position themselves.
        for (; logic.IsRunning() && seconds < 20; seconds += 1 / 60.0) RunFrame();
        return seconds;
    }

    // Wakes when everything is on it.
    static SceneObject& Asleep(const char* name) {
        SceneObject& object = SceneObject::Create(name);
        object.SetActive(false);
        return object;
    }

    SceneObject& walker = Asleep("walker");
    BehaviorTree& logic = walker.AddComponent<BehaviorTree>();
    MovementController& controller = walker.AddComponent<MovementController>();
    std::unique_ptr<TreeAsset> asset;
};

TEST_F(WalkTest, TenUnitsTakeLessThanThreeSeconds) {
    Point("there", {11, 2});
    logic.Run();
    // From x = 1 to 11 at speed 4: 0.2 s to speed up, 9.2 / 4 = 2.3 s at full speed and 0.2 s to
    // slow down.
    EXPECT_NEAR(SecondsToArrive(), 2.7, 0.1);
    EXPECT_NEAR(walker.Position().x, 11, 0.01);
    EXPECT_EQ(logic.Status(), TaskStatus::Success);
    EXPECT_FALSE(controller.IsFacingLeft());
    EXPECT_EQ(controller.CurrentSpeed(), 0);
}

TEST_F(WalkTest, StopsAndGoesOnAndHurries) {
    Point("there", {15, 2});
    logic.Run();
    Run(1);
    controller.isStopped = true;
    // Leaves time to come to rest before the place is noted.
    Run(0.5);
    const Vec2 place = walker.Position();
    Run(1);
    EXPECT_EQ(walker.Position(), place);
    // A stopped walker is paused, not finished: the walk task stays unfinished and goes on to the
    // same target later.
    EXPECT_TRUE(logic.IsRunning());
    controller.isStopped = false;
    Run(0.3);
    controller.Speed = 16;
    controller.behaviorTree->SendEvent("speed-changed");
    // At speed 4 the 1.8 s so far cover at most 7.2 of the 14 units, and the other 6.8 would take
    // 1.7 s. Arriving within 1.5 s therefore shows that the new speed was taken up in mid-walk.
    EXPECT_LT(SecondsToArrive(), 1.5);
    EXPECT_NEAR(walker.Position().x, 15, 0.01);
}

TEST_F(WalkTest, WithoutATargetNobodyWalks) {
    logic.Run();
    SecondsToArrive();
    // No point is called "there" yet, so the task fails instead of waiting for one.
    EXPECT_EQ(logic.Status(), TaskStatus::Failure);
    // What was looked for too early is found later.
    Point("there", {3, 2});
    logic.Run();
    SecondsToArrive();
    EXPECT_EQ(logic.Status(), TaskStatus::Success);
}

TEST_F(WalkTest, WhoWaitsInARoomFindsAPlaceOfHisOwn) {
    SceneObject& lounge = SceneObject::Create("lounge");
    lounge.SetPosition({10, 2});
    lounge.AddComponent<BoxCollider2D>().size = {6, 2};
    lounge.AddComponent<RoomMarker>();
    asset = TreeAsset::FromText(R"({"variables": {"Lounge": null}, "root": {"WalkAction": {"target": "$Lounge"}}})", "test");
    logic.SetExternal(asset.get());
    // Set after SetExternal(), since the new asset is what declares the variable, as null.
    logic.Variables().Set("Lounge", &lounge);
    std::set<float> places;
    for (int i = 0; i < 4; i++) {
        logic.Run();
        SecondsToArrive();
        // Exact x values go into the set, so two walks ending on the same spot would leave fewer
        // than four entries.
        places.insert(walker.Position().x);
    }
    EXPECT_EQ(places.size(), 4u);
    // The room is 6 wide around x = 10, hence 7 to 13.
    EXPECT_THAT(places, testing::Each(testing::AllOf(testing::Ge(7), testing::Le(13))));
}

TEST_F(WalkTest, ThePointsOfOneNameTakeTurns) {
    PathPoint* points[] = {&Point("seat", {1, 1}), &Point("seat", {2, 1}), &Point("seat", {3, 1})};
    points[2]->isPointAvailable = false;
    std::map<PathPoint*, int> found;
    for (int i = 0; i < 200; i++) found[PathPoint::FindPoint("seat")]++;
    // Checked before found[points[0]] below, because operator[] would add a missing key. The
    // unavailable third seat must not turn up.
    EXPECT_EQ(found.size(), 2u);
    // An even share would be 100 of 200, so 60 leaves room for chance.
    EXPECT_GT(found[points[0]], 60);

    DistanceForEmployee& sides = SceneObject::Create("machine").AddComponent<DistanceForEmployee>();
    sides.positions = {&points[2]->Object(), &points[1]->Object()};
    // The walker stands at (1, 2), about 1.4 from the second seat and 2.2 from the third. The
    // nearer one is listed last, so taking the first entry would not pass.
    EXPECT_EQ(sides.GetClosestPointTo(walker), &points[1]->Object());
}
