/*
 * Places children in a group of 500 by 300 and compares the results of layout groups, a size
 * fitter and a scroll view with positions worked out by hand. Corners() turns positions counted
 * from the group's centre, with y upwards, into distances from its upper left corner, with y
 * downwards. The layout is brought up to date either at once by LayoutController::Rebuild() or by
 * running a frame.
 */
#include "engine/ui/layout_group.h"

#include "engine/core/scene_object.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "world.h"

namespace {

class LayoutGroupTest : public WorldTest {
protected:
    LayoutGroupTest() { group.AddComponent<RectTransform>().SetSize({500, 300}); }

    RectTransform& AddChild(Vec2 size, SceneObject* parent = nullptr) {
        RectTransform& rect = SceneObject::Create("child", parent ? parent : &group).AddComponent<RectTransform>();
        rect.SetSize(size);
        return rect;
    }

    // The upper left corners of the children, from the group's own.
    std::vector<Vec2> Corners() const {
        std::vector<Vec2> corners;
        for (const SceneObject* child : group.Children()) {
            const Box box = child->Rect()->LocalBox();
            // 250 and 150 are half the group's size, so this holds while it stays 500 by 300. A
            // child of 100 by 50 in the middle has its left edge at -50 and its top at 25, which
            // gives 250 - 50 = 200 and 150 - 25 = 125.
            corners.push_back({child->LocalPosition().x + box.x + 250, 150 - child->LocalPosition().y - box.Top()});
        }
        return corners;
    }

    SceneObject& group = SceneObject::Create("group");
};

using Points = std::vector<Vec2>;

}  // namespace

TEST_F(LayoutGroupTest, ARowIsAlignedAndClosesItsGaps) {
    auto& row = group.AddComponent<HorizontalLayoutGroup>();
    row.spacing = 10;
    for (int i = 0; i < 3; i++) AddChild({100, 50});

    struct Case {
        TextAnchor alignment;
        Padding padding;
        Points corners;
    };
    // The row is 3 * 100 + 2 * 10 = 320 wide. Centred, it starts at (500 - 320) / 2 = 90; at the
    // lower right, with 20 and 30 of padding, at 500 - 20 - 320 = 160 and 300 - 30 - 50 = 220.
    // Negative padding moves it out of the group.
    for (const Case& c : {Case{TextAnchor::UpperLeft, {}, {{0, 0}, {110, 0}, {220, 0}}},
                          Case{TextAnchor::MiddleCenter, {}, {{90, 125}, {200, 125}, {310, 125}}},
                          Case{TextAnchor::LowerRight, {0, 20, 0, 30}, {{160, 220}, {270, 220}, {380, 220}}},
                          Case{TextAnchor::UpperLeft, {-45, 0, 233, 0}, {{-45, 233}, {65, 233}, {175, 233}}}}) {
        row.childAlignment = c.alignment;
        row.padding = c.padding;
        LayoutController::Rebuild(*group.Rect());
        EXPECT_EQ(Corners(), c.corners);
    }

    row.childAlignment = TextAnchor::UpperLeft;
    row.padding = {};
    group.Children()[0]->SetActive(false);
    group.Children()[1]->AddComponent<LayoutElement>().ignoreLayout = true;
    RunFrame();
    // Corners() lists inactive and ignored children too, so the third keeps index 2. It moves to
    // the very start, without a spacing for the two left out.
    EXPECT_EQ(Corners()[2], Vec2(0, 0));
}

TEST_F(LayoutGroupTest, ItsSpacingIsThatOfTheTemplateUnlessNamed) {
    AddChild({100, 50}).SetAnchoredPosition({-100, 0});
    AddChild({100, 50}).SetAnchoredPosition({24, 0});
    // The first child ends at -100 + 50 = -50 and the second begins at 24 - 50 = -26, a gap of 24.
    // The children must be there before the group is added.
    EXPECT_EQ(group.AddComponent<HorizontalLayoutGroup>().spacing, 24);
}

TEST_F(LayoutGroupTest, WhatItArrangedMayMoveUntilSomethingChanges) {
    auto& column = group.AddComponent<VerticalLayoutGroup>();
    column.childAlignment = TextAnchor::UpperLeft;
    RectTransform& child = AddChild({100, 50});
    RunFrame();
    EXPECT_EQ(Corners()[0], Vec2(0, 0));
    // Moving a child by hand does not call for a new layout, so it stays in the middle until
    // another child is added.
    child.SetAnchoredPosition({0, 0});
    RunFrame();
    EXPECT_EQ(Corners()[0], Vec2(200, 125));
    AddChild({100, 50});
    RunFrame();
    EXPECT_EQ(Corners(), (Points{{0, 0}, {0, 50}}));
}

TEST_F(LayoutGroupTest, TextsMoveApartAsTheyGrow) {
    auto& row = group.AddComponent<HorizontalLayoutGroup>();
    row.controlsWidth = true;
    row.spacing = 10;
    row.childAlignment = TextAnchor::UpperLeft;
    Text& text = AddChild({100, 50}).Object().AddComponent<Text>();
    AddChild({100, 50});
    text.SetText("Soon");
    RunFrame();
    text.SetText("In a quarter of an hour");
    RunFrame();
    // The row gives the text its preferred width, so the second child starts after the longer text
    // plus the spacing of 10.
    EXPECT_FLOAT_EQ(Corners()[1].x, text.PreferredSize().x + 10);
}

TEST_F(LayoutGroupTest, AGridFillsItsRows) {
    auto& grid = group.AddComponent<GridLayoutGroup>();
    grid.cellSize = {150, 80};
    grid.spacing = {20, 10};
    for (int i = 0; i < 4; i++) AddChild({10, 10});
    RunFrame();
    // Three cells need 3 * 150 + 2 * 20 = 490 of the 500 units, so the fourth starts a new row at
    // 80 + 10 = 90.
    EXPECT_EQ(Corners(), (Points{{0, 0}, {170, 0}, {340, 0}, {0, 90}}));
    EXPECT_EQ(group.Children()[0]->Rect()->Size(), Vec2(150, 80));
}

TEST_F(LayoutGroupTest, AFitterGrowsWithItsContent) {
    auto& column = group.AddComponent<VerticalLayoutGroup>();
    column.padding = {10, 10, 5, 5};
    column.spacing = 4;
    auto& fitter = group.AddComponent<ContentSizeFitter>();
    fitter.fitsWidth = fitter.fitsHeight = true;
    AddChild({100, 50});
    AddChild({200, 60});
    LayoutController::Rebuild(*group.Rect());
    // The width is that of the widest child with padding, 200 + 10 + 10 = 220; the height is the
    // sum, 50 + 4 + 60 + 5 + 5 = 124.
    EXPECT_EQ(group.Rect()->Size(), Vec2(220, 124));
}

TEST_F(LayoutGroupTest, AScrollViewNamesItsPositionFromTheLowerLeft) {
    RectTransform& content = AddChild({500, 900});
    auto& scroll = group.AddComponent<ScrollView>();
    std::vector<float> heard;
    scroll.onValueChanged.Add(Bind(&scroll, [&](Vec2 position) { heard.push_back(position.y); }));

    for (const float position : {1.f, 0.f, 0.25f, 1.2f}) {
        scroll.SetVerticalPosition(position);
        EXPECT_NEAR(scroll.VerticalPosition(), position, 0.001f);
    }
    EXPECT_NEAR(content.WorldCorners()[1].y, 150 - 120, 0.01f);  // 0.2 of 600 hidden units beyond its end
    // One call for each position set; counted before time runs on, as the way back from 1.2 may
    // report more.
    EXPECT_EQ(heard.size(), 4u);
    Run(2);
    EXPECT_NEAR(scroll.VerticalPosition(), 1, 0.001f);  // it springs back
    EXPECT_EQ(scroll.HorizontalPosition(), 0);
}
