/*
 * Checks how gaps in braces are filled from JSON values, first by FillGaps alone, then in a scene
 * whose layout file gives places in pixels. The second test writes its files, loads the scene and
 * compares where the objects end up.
 */
#include "engine/core/template_gaps.h"

#include <nlohmann/json.hpp>

#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "world.h"

class TemplateGapsTest : public WorldTest {};

TEST_F(TemplateGapsTest, AreFilledByWhoeverStartsFromTheTemplate) {
    const Json values = ParseJson(R"({"picture": "stove", "staff": [[3, 4], [5, 6]], "levels": ["a", "b"], "number": 2})", "");
    const struct {
        // A gap that is the whole text keeps its value's JSON type, as 5 does, while one beside
        // other text is joined into a string. Index 7 into the two levels gives the last, b.
        const char *text, *filled;
    } cases[] = {{"{picture}_2", R"("stove_2")"}, {"{staff/0}", "[3,4]"}, {"{staff/1/0}", "5"}, {"{levels/7}", R"("b")"}, {"{picture}{number}", R"("stove2")"}, {"no gap", R"("no gap")"}};
    for (const auto& [text, filled] : cases) EXPECT_EQ(FillGaps(text, values, "").dump(), filled) << text;
    EXPECT_EQ(FillGaps({{"{picture}", {{"at", "{staff/1}"}}}}, values, "").dump(), R"({"stove":{"at":[5,6]}})");
    EXPECT_THAT([&] { FillGaps({{"sprite", "{pictur}"}}, values, "Hotel: stove"); },
                testing::ThrowsMessage<DataError>("Hotel: stove: nothing says what {pictur} is"));
}

TEST_F(TemplateGapsTest, ALayoutPutsAStationInItsPlace) {
    WriteData("art/inn/layout.json", R"({"stations": {"stove": {"levels": ["stove_1.svg"], "box": [1000, 300, 200, 100], "sort": 390, "places": [[1010, 380], [1100, 380]]}}})");
    WriteData("templates/station.json", R"({"with": {"icon": "{name}", "kind": "SpriteRenderer"}, "name": "{icon}", "at": "{foot}", "components": {"{kind}": {"pivot": "{pivot}"}},
                                            "children": [{"name": "places", "children": "{places}"}]})");
    WriteData("templates/hall.json", R"({"with": {}, "objects": [{"name": "lamp of {owner}", "at": "{stations/stove/places/0}"}]})");
    WriteData("scenes/Inn.json", R"({"from": "hall", "layout": "art/inn/layout", "with": {"owner": "Ann"}, "objects": [{"from": "station", "place": "stations/stove"}]})");
    Scenes::Load("Inn");
    Run(0.1);
    // Place 0 is [1010, 380]: (1010 - 960) / 100 = 0.5 and (540 - 380) / 100 = 1.6, as y turns
    // upwards.
    EXPECT_EQ(Scenes::FindObject("lamp of Ann")->Position(), Vec2(0.5f, 1.6f));
    const SceneObject& stove = *Scenes::FindObject("stove");
    // The foot is the box's middle, 1000 + 200 / 2 = 1100, at the height of sort, 390: that gives
    // 1.4 and 1.5.
    EXPECT_EQ(stove.Position(), Vec2(1.4f, 1.5f));
    // The box ends at 300 + 100 = 400, so the foot at 390 lies 10 of 100 above its lower edge.
    EXPECT_EQ(stove.GetComponent<SpriteRenderer>()->pivot, Vec2(0.5f, 0.1f));
    EXPECT_EQ(stove.Child("places")->Children().back()->Position(), Vec2(1.4f, 1.6f));
}
