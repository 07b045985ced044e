/*
 * Checks the search for ways over walkable floors: round holes, across areas that touch, and with
 * some areas left out. The tests put floors into the world as components and then ask NavMesh for
 * paths, nearest points and distances to edges. One test uses the real layouts of the hotels, and
 * the last ones cover floors that are switched off and agents that walk on them.
 */
#include "engine/walking/nav_mesh.h"

#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/walking/nav_agent.h"
#include "engine/walking/walkable_floor.h"
#include "world.h"

namespace {

// Adds up the straight pieces between neighbouring points, so a path of one point or none has
// length 0.
float Length(const std::vector<Vec2>& path) {
    float length = 0;
    for (std::size_t i = 1; i < path.size(); i++) length += Distance(path[i - 1], path[i]);
    return length;
}

// Ways keep a little away from corners.
MATCHER_P2(Near, x, y, "") { return Distance(arg, {static_cast<float>(x), static_cast<float>(y)}) < 0.05F; }

}  // namespace

class NavMeshTest : public WorldTest {
protected:
    // The object stays at the origin with no scale, so outlines and holes are given in world
    // coordinates.
    static WalkableFloor& AddFloor(const std::string& area, std::vector<Vec2> outline, std::map<std::string, std::vector<Vec2>> holes = {}) {
        auto& floor = SceneObject::Create(area).AddComponent<WalkableFloor>();
        floor.area = area;
        floor.floor = std::move(outline);
        floor.holes = std::move(holes);
        return floor;
    }

    // The floor of one of the hotels, as its picture's layout describes it.
    static void AddHotel(const std::string& name) {
        const std::string file = "data/art/" + name + "/layout.json";
        const Json walkable = ParseJson(Files::Read(file).value(), file)["walkable"];
        SceneObject& object = SceneObject::Create(name);
        object.SetPosition({-9.6F, 5.4F});
        // Layouts count pixels downwards from the upper left corner, hence the negative y. Pixel
        // does the same sum by hand and has to be changed along with this: (960, 540) becomes (0,
        // 0) in both.
        object.SetLocalScale({0.01F, -0.01F});
        Reading reading(file);
        ReadFields(TypeOf<WalkableFloor>(), &object.AddComponent<WalkableFloor>(), walkable, reading);
    }
    static Vec2 Pixel(float x, float y) { return {-9.6F + x / 100, 5.4F - y / 100}; }
};

TEST_F(NavMeshTest, PathsGoRoundWhatStandsOnTheFloor) {
    AddFloor("hall", {{0, 0}, {10, 0}, {10, 6}, {0, 6}}, {{"desk", {{4, 1}, {6, 1}, {6, 4}, {4, 4}}}, {"plant", {{7, 1}, {8, 1}, {8, 2}, {7, 2}}}});
    EXPECT_THAT(NavMesh::FindPath({1, 5}, {9, 5}), testing::ElementsAre(Vec2{1, 5}, Vec2{9, 5}));
    // Over the top of the desk the way is about 6.3 long, and under it about 7.7.
    EXPECT_THAT(NavMesh::FindPath({1, 2}, {6.5F, 3.5F}), testing::ElementsAre(Near(1, 2), Near(4, 4), Near(6, 4), Near(6.5, 3.5)));
    EXPECT_THAT(NavMesh::FindPath({2, 2}, {2, 2}), testing::SizeIs(1)) << "already there";
    // The goal is inside the desk, 0.1 below its upper edge, so the path ends at the nearest
    // floor.
    EXPECT_THAT(NavMesh::FindPath({1, 3}, {5, 3.9F}).back(), Vec2(5, 4)) << "to the edge of the desk for what stands on it";
}

TEST_F(NavMeshTest, ThereIsAWayBetweenAllPlacesOfTheHotels) {
    for (const std::string name : {"hotel", "hotel_island", "hotel_forest_lake"}) {
        // Takes away the hotel before, whose floor would otherwise lie under the next one. The
        // last hotel stays for the checks after the loop.
        Frame::Reset();
        AddHotel(name);
        for (int x = 20; x < 1900; x += 90)
            for (int y = 500; y < 1060; y += 70) {
                const std::optional<Vec2> there = NavMesh::Project(Pixel(x, y), 0.001F);
                if (!there) continue;  // something stands there
                const std::vector<Vec2> path = NavMesh::FindPath(Pixel(30, 600), *there);
                ASSERT_GE(path.size(), 1U);
                ASSERT_LT(Distance(path.back(), *there), 0.01F) << name << " " << x << " " << y;
                // Detours may make a way half as long again as the straight line, and the 1 leaves
                // room for short ways round a corner.
                ASSERT_LT(Length(path), Distance(Pixel(30, 600), *there) * 1.5F + 1) << name << " " << x << " " << y;
            }
    }
    EXPECT_FALSE(NavMesh::Project(Pixel(400, 820), 0.05F)) << "the desk is no floor";
    // The straight line is already about 3.94 long, so hardly any detour is allowed.
    EXPECT_LT(Length(NavMesh::FindPath(Pixel(243, 1056), Pixel(237, 662))), 4) << "round the near side of the desk";
}

TEST_F(NavMeshTest, AreasTouchAndCanBeLeftOut) {
    AddFloor("lobby", {{0, 0}, {4, 0}, {4, 4}, {0, 4}});
    AddFloor("beach", {{4, 1}, {9, 1}, {9, 3}, {4, 3}});  // touches a part of the lobby's side
    // The shared side runs from y = 1 to 3 at x = 4. The way crosses it at y = 2 without a point
    // there.
    EXPECT_THAT(NavMesh::FindPath({1, 2}, {8, 2}), testing::ElementsAre(Vec2{1, 2}, Vec2{8, 2}));
    EXPECT_EQ(NavMesh::FindPath({1, 2}, {8, 2}, NavMesh::MaskOf("lobby")).back(), Vec2(4, 2)) << "as near as it can";
    EXPECT_EQ(NavMesh::MaskOf("attic"), 0);

    EXPECT_EQ(NavMesh::Project({6, 4}, 2), Vec2(6, 3));
    // The nearest floor is 1 away, which is more than the 0.5 allowed.
    EXPECT_EQ(NavMesh::Project({6, 4}, 0.5F), std::nullopt);
    EXPECT_EQ(NavMesh::Project({6, 4}, 3, NavMesh::MaskOf("lobby")), Vec2(4, 4));

    FloorPolygon last = 0;  // who walks off the beach is kept on its edge, and gets on into the lobby
    // The order of the points matters, because each call starts from the polygon that the one
    // before left in last.
    for (const auto& [point, there] : {std::pair(Vec2{6, 2}, Vec2{6, 2}), {{5, 2}, {5, 2}}, {{5, 3.5F}, {5, 3}}, {{3, 3.5F}, {3, 3.5F}}, {{3, 1}, {3, 1}}})
        EXPECT_EQ(NavMesh::Project(point, 2, AllAreas, &last), there);
    EXPECT_EQ(NavMesh::Project({3, 1}, 2, NavMesh::MaskOf("beach"), &last), Vec2(4, 1)) << "the lobby is closed to it now";

    // Inside an area the distance is negative: the beach's lower side at y = 1 is 0.5 away. The
    // lobby's side at x = 4 is 2 away from outside.
    EXPECT_NEAR(NavMesh::DistanceToEdge({6, 1.5F}, "beach").value(), -0.5F, 0.001F);
    EXPECT_NEAR(NavMesh::DistanceToEdge({6, 1.5F}, "lobby").value(), 2, 0.001F);
    EXPECT_EQ(NavMesh::DistanceToEdge({6, 2}, "attic"), std::nullopt);
}

TEST_F(NavMeshTest, WhatStandsBesideTheFloorIsAMistake) {
    AddFloor("hall", {{0, 0}, {10, 0}, {10, 6}, {0, 6}}, {{"desk", {{14, 1}, {16, 1}, {16, 4}, {14, 4}}}});
    EXPECT_TRUE(NavMesh::Project({1, 1}, 1));
    // The hole that misses the floor is reported, but the floor itself can still be used. The
    // errors are taken after the first question to NavMesh.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("can't be cut out")));
}

TEST_F(NavMeshTest, FloorsComeAndGoWithTheirObjects) {
    WalkableFloor& floor = AddFloor("lobby", {{0, 0}, {4, 0}, {4, 4}, {0, 4}});
    EXPECT_TRUE(NavMesh::Project({1, 1}, 1));
    floor.Object().SetActive(false);
    EXPECT_FALSE(NavMesh::Project({1, 1}, 1));
    EXPECT_THAT(NavMesh::FindPath({1, 1}, {2, 2}), testing::IsEmpty());
    floor.Object().SetActive(true);
    EXPECT_TRUE(NavMesh::Project({1, 1}, 1));
}

TEST_F(NavMeshTest, AgentsFindWaysFromWhereTheyWerePut) {
    AddFloor("lobby", {{0, 0}, {4, 0}, {4, 4}, {0, 4}});
    auto& agent = SceneObject::Create("guest").AddComponent<NavAgent>();
    agent.Warp({1, 5});
    agent.SetDestination({3, 1});
    // The agent was put 1 above the floor, so its path starts at the nearest point on the edge.
    EXPECT_THAT(agent.Path(), testing::ElementsAre(Vec2{1, 4}, Vec2{3, 1}));

    // Without this the old path would still be there, and the check couldn't tell whether the
    // disabled agent ignored its new goal.
    agent.ResetPath();
    agent.SetEnabled(false);
    agent.SetDestination({3, 1});
    EXPECT_FALSE(agent.HasPath());
    agent.SetEnabled(true);
    agent.SetDestination({3, 1});
    EXPECT_TRUE(agent.HasPath());
}
