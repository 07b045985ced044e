/*
 * Builds small trees of rectangles in code and checks what the layout components make of them:
 * sizes, places, anchors, bent glyphs and icons. Some do their work when they are called, such as
 * the fitter with RefreshSize; others do it as frames pass, so RunFrame or Run comes before their
 * results are read. AddRect gives the rectangles their position and size, both zero unless a test
 * names them.
 */
#include <ranges>

#include "engine/core/enums.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "framework/config/skins_config.h"
#include "framework/layout/canvas_safe_area.h"
#include "framework/layout/custom_content_fitter.h"
#include "framework/layout/custom_layout_group.h"
#include "framework/layout/design_width.h"
#include "framework/layout/text_curve.h"
#include "framework/layout/text_icons.h"
#include "framework/layout/text_link.h"
#include "framework/util/helper.h"
#include "world.h"

class LayoutTest : public WorldTest {
protected:
    static RectTransform& AddRect(const char* name, SceneObject* parent = nullptr, Vec2 position = {}, Vec2 size = {}) {
        RectTransform& rect = SceneObject::Create(name, parent).AddComponent<RectTransform>();
        rect.SetAnchoredPosition(position);
        rect.SetSizeDelta(size);
        return rect;
    }
};

TEST_F(LayoutTest, AFitterEnclosesItsActiveChildren) {
    RectTransform& bubble = AddRect("bubble");
    auto& fitter = bubble.Object().AddComponent<CustomContentFitter>();
    fitter._defaultSize = {50, 50};
    AddRect("text", &bubble.Object(), {10, -20}, {100, 50});
    // Far larger than the text, so the size would show it if a sleeping child were counted.
    AddRect("off", &bubble.Object(), {500, 0}, {900, 900}).Object().SetActive(false);
    fitter.RefreshSize();
    // That is 20 more each way than the text's 100 by 50. With no active child the default size is
    // taken as it is, without those 20.
    EXPECT_EQ(bubble.SizeDelta(), (Vec2{120, 70}));

    bubble.Object().Child("text")->SetActive(false);
    fitter.RefreshSize();
    EXPECT_EQ(bubble.SizeDelta(), (Vec2{50, 50}));
}

TEST_F(LayoutTest, ChildrenStandOnAnArc) {
    RectTransform& arc = AddRect("arc");
    for (const char* name : {"left", "middle", "right"}) AddRect(name, &arc.Object());
    auto& group = arc.Object().AddComponent<CustomLayoutGroup>();
    // maxAx and minAx are the half axes of an ellipse. The left child stands at 135 degrees, 200 *
    // cos = -141.4 and 100 * sin = 70.7, the middle one at 90 and the right one at 45.
    group.maxAx = 200;
    group.minAx = 100;
    RunFrame();
    const auto place = [&](const char* name) { return arc.Object().Child(name)->LocalPosition(); };
    EXPECT_NEAR(place("left").x, -141.4f, 0.1f);
    EXPECT_NEAR(place("left").y, 70.7f, 0.1f);
    EXPECT_NEAR(place("middle").y, 100, 0.1f);
    EXPECT_NEAR(place("right").x, 141.4f, 0.1f);
}

TEST_F(LayoutTest, APanelKeepsClearOfTheNotch) {
    // Takes 100 from the left and half of the height away, which makes the anchors run from 100 /
    // width to 1 and from 0 to 0.5.
    Screen::SetSafeArea({100, 0, static_cast<float>(Screen::Width()) - 100, static_cast<float>(Screen::Height()) / 2});
    RectTransform& screen = AddRect("screen", nullptr, {}, RectTransform::ReferenceSize);
    // Stays inactive until _panel is set and both components are there, so that they wake in a
    // finished tree.
    screen.Object().SetActive(false);
    RectTransform& panel = AddRect("panel", &screen.Object());
    panel.SetSizeDelta({});
    screen.Object().AddComponent<CanvasSafeArea>()._panel = &panel;
    panel.Object().AddComponent<DesignWidth>();
    screen.Object().SetActive(true);
    EXPECT_EQ(panel.AnchorMin(), (Vec2{100 / static_cast<float>(Screen::Width()), 0}));
    EXPECT_EQ(panel.AnchorMax(), (Vec2{1, 0.5f}));

    // What lies on it has the width that it was designed for, and is drawn smaller instead.
    EXPECT_FLOAT_EQ(panel.Width(), RectTransform::ReferenceSize.x);
    // Width leaves the scale out, while the corners in the world have it in. Together they show
    // that the panel fills just its part of the screen though it is as wide as designed.
    const auto inside = panel.WorldCorners(), around = screen.WorldCorners();
    EXPECT_NEAR(inside[0].x, around[0].x + screen.Width() * panel.AnchorMin().x, 0.01);
    EXPECT_NEAR(inside[2].x, around[2].x, 0.01);
}

// What a text, perhaps from a server, can make the device open.
TEST_F(LayoutTest, LinksLeadOnlyToPagesAndMail) {
    RectTransform& rect = AddRect("text", &SceneObject::Create("canvas").AddComponent<Canvas>().Object(), {}, {800, 80});
    auto& text = rect.Object().AddComponent<Text>();
    text.catchesTaps = true;
    rect.Object().AddComponent<TextLink>()._textWithLinks = &text;
    for (const auto& [link, result] : {std::pair("https://quendale.example/help", "opens https://quendale.example/help"), {"file:///etc/passwd", "won't open file:///etc/passwd"}}) {
        // The row of wide letters puts the link under the middle of the screen, where the touch
        // falls.
        text.SetText(std::string("<link=\"") + link + "\">MMMMMMMMMMMM</link>");
        RunFrame();
        Input::TouchBegins(0, Screen::Size() / 2);
        Run(0.1);
        Input::TouchEnds(0);
        Run(0.1);
        EXPECT_THAT(lines, testing::Contains(result));
    }
}

TEST_F(LayoutTest, AViewScrollsToAChild) {
    RectTransform& frame = AddRect("view", nullptr, {}, {200, 200});
    auto& view = frame.Object().AddComponent<ScrollView>();
    view.viewport = &AddRect("viewport", &frame.Object(), {5, 7}, {200, 200});
    view.content = &AddRect("content", &view.viewport->Object(), {}, {2000, 2000});
    RectTransform& item = AddRect("item", &view.content->Object(), {300, -400});
    // The content moves against the item and the viewport's offset: -300 - 5 = -305 and 400 - 7 =
    // 393. A restriction names the axis that is not moved.
    EXPECT_EQ(Helper::ScrollResultPosition(view, item, ScrollRestriction::None), (Vec2{-305, 393}));
    EXPECT_EQ(Helper::ScrollResultPosition(view, item, ScrollRestriction::Vertical), (Vec2{-305, 0}));
    Helper::ScrollTo(view, item, ScrollRestriction::Horizontal);
    EXPECT_EQ(view.content->Object().LocalPosition(), (Vec2{0, 393}));
}

TEST_F(LayoutTest, ATextBendsAlongItsCurve) {
    RectTransform& rect = AddRect("title", nullptr, {}, {600, 60});
    auto& text = rect.Object().AddComponent<Text>();
    text.SetText("WWWWWWWWW");
    rect.Object().AddComponent<TextCurve>().CurveScale = 10;
    RunFrame();
    const auto& glyphs = text.Layout().Glyphs();
    // How far the bend lifts the point on the base line below the middle of a glyph.
    const auto lifted = [&](std::size_t i) {
        const Vec2 foot{glyphs[i].box.Center().x, glyphs[i].pen.y};
        return glyphs[i].bend.Apply(foot).y - foot.y;
    };
    // Glyph 4 is the middle of nine. Glyph 2 has its middle at 2.5 / 9, about 0.28 of the line;
    // the curve still rises at glyph 1 and falls at glyph 3.
    EXPECT_NEAR(lifted(4), 0, 0.2f);
    EXPECT_NEAR(lifted(2), 20, 2);  // near a quarter of the line
    EXPECT_GT(glyphs[1].bend.b, 0);  // goes up there
    EXPECT_LT(glyphs[3].bend.b, 0);
}

TEST_F(LayoutTest, EveryIconOfATextExists) {
    std::string text = TextIcons::GetInfLiveCode() + TextIcons::GetClockCode() + TextIcons::GetPawsCode();
    for (const ResourceType resource : EnumValues<ResourceType>()) text += TextIcons::GetIconCode(resource);
    for (const BoosterType booster : EnumValues<BoosterType>())
        if (booster != BoosterType::None && booster != BoosterType::Closed) text += TextIcons::GetIconCode(booster);
    std::size_t outfits = 0;
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs)
        for (const SkinData& outfit : character.skins | std::views::drop(1)) {  // nobody is given the first
            text += TextIcons::GetSkinCode(character.characterName, outfit.skinName);
            outfits++;
        }
    TextLayout layout;
    layout.Set(text, {}, {0, 0, 5000, 100});
    // Each code has to give exactly one glyph: three single ones, nine resources, nine boosters
    // without None and Closed, and the outfits. A new resource or booster changes this sum.
    EXPECT_EQ(layout.Glyphs().size(), 3u + 9u + 9u + outfits);
    // source is used as the place of the glyph's code in the text, so the message shows which code
    // has no icon.
    for (const TextLayout::Glyph& glyph : layout.Glyphs()) EXPECT_TRUE(glyph.icon) << text.substr(static_cast<std::size_t>(glyph.source), 40);
}
