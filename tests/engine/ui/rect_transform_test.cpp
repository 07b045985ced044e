/*
 * Checks how a rectangle's size and place follow from its parent's size, its anchors and its
 * pivot. A helper makes each named object with its rectangle, and the tests change one side, such
 * as the parent's size or the local position, and compare the other with values worked out by
 * hand. Places count from the parent's pivot, which is in the middle until a test moves it.
 */
#include "engine/ui/rect_transform.h"

#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "world.h"

using RectTransformTest = WorldTest;

namespace {

RectTransform& Add(const char* name, SceneObject* parent = nullptr) { return SceneObject::Create(name, parent).AddComponent<RectTransform>(); }

}  // namespace

TEST_F(RectTransformTest, KeepsItsDistanceToItsAnchorsWhenTheParentGrows) {
    RectTransform& screen = Add("screen");
    screen.SetSize({1920, 1080});
    RectTransform& corner = Add("corner", &screen.Object());
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetAnchoredPosition({-80, -40});
    RectTransform& bar = Add("bar", &screen.Object());
    bar.SetAnchors({0, 0}, {1, 0});
    bar.SetOffsets({100, 10}, {-100, 60});
    RectTransform& icon = Add("icon", &bar.Object());
    icon.SetAnchors({1, 0.5f}, {1, 0.5f});

    struct Case {
        Vec2 size, corner, bar, barSize, icon;
    };
    // The corner is at 1920/2 - 80 = 880 and 1080/2 - 40 = 500. The bar loses 100 at either end,
    // is 60 - 10 = 50 high, and so has its middle at -540 + 35 = -505.
    for (const Case& c : {Case{{1920, 1080}, {880, 500}, {0, -505}, {1720, 50}, {860, -505}},
                          Case{{1920, 1440}, {880, 680}, {0, -685}, {1720, 50}, {860, -685}},
                          Case{{2400, 1080}, {1120, 500}, {0, -505}, {2200, 50}, {1100, -505}}}) {
        screen.SetSize(c.size);
        EXPECT_EQ(corner.Object().Position(), c.corner);
        EXPECT_EQ(bar.WorldCenter(), c.bar);
        EXPECT_EQ(bar.Size(), c.barSize);
        EXPECT_EQ(icon.Object().Position(), c.icon);
    }
}

TEST_F(RectTransformTest, AnchoredAndLocalPositionStayInStep) {
    RectTransform& panel = Add("panel");
    panel.SetSize({400, 200});
    RectTransform& child = Add("child", &panel.Object());
    child.SetAnchors({0, 1}, {0, 1});
    child.SetAnchoredPosition({50, -20});
    // The upper left anchor is at (-200, 100), and (50, -20) is added to it.
    EXPECT_EQ(child.Object().LocalPosition(), Vec2(-150, 80));

    child.Object().SetLocalPosition({0, 0});
    EXPECT_EQ(child.AnchoredPosition(), Vec2(200, -100));

    panel.SetPivot({0, 0});  // the children stay where they are in the rectangle
    // The origin is now the lower left corner, and the child in the middle of 400 x 200 is half of
    // that away.
    EXPECT_EQ(child.Object().LocalPosition(), Vec2(200, 100));
}

TEST_F(RectTransformTest, ANewParentKeepsEitherThePlaceInTheWorldOrTheAnchoredOne) {
    RectTransform& big = Add("big");
    big.SetSize({800, 800});
    RectTransform& small = Add("small");
    small.SetSize({200, 200});
    RectTransform& child = Add("child", &small.Object());
    child.SetAnchors({0, 0}, {0, 0});
    child.SetAnchoredPosition({30, 30});

    child.Object().SetParent(&big.Object());
    // The place in the small parent, -100 + 30, is kept. From the big one's corner at -400 that is
    // 330.
    EXPECT_EQ(child.Object().Position(), Vec2(-70, -70));
    EXPECT_EQ(child.AnchoredPosition(), Vec2(330, 330));

    child.Object().SetParent(&small.Object(), false);
    EXPECT_EQ(child.AnchoredPosition(), Vec2(330, 330));
    // With false the 330 is kept instead, now from the small parent's corner: -100 + 330.
    EXPECT_EQ(child.Object().Position(), Vec2(230, 230));
}

TEST_F(RectTransformTest, AnElementHasOneRectangleHoweverOftenItIsCopied) {
    SceneObject& button = SceneObject::Create("button");
    button.AddComponent<Button>();  // brings it along
    button.Rect()->SetSize({300, 80});
    const SceneObject& copy = Instantiate(Instantiate(button));
    EXPECT_EQ(copy.Components().size(), 2u);
    EXPECT_EQ(copy.Rect()->Size(), Vec2(300, 80));
}
