/*
 * Checks the script commands tap, open and language by the errors they give and by what they
 * change. The buttons stand on a canvas in a window of 1280 by 720 and write their names into one
 * string, which so tells which of them were hit and in what order.
 */
#include <sstream>

#include "app/script_player.h"
#include "engine/core/scene_object.h"
#include "engine/core/scenes.h"
#include "engine/draw/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "world.h"

namespace {

class InterfaceCommandsTest : public WorldTest {
protected:
    InterfaceCommandsTest() {
        Screen::SetSize(1280, 720);
        canvas.AddComponent<Canvas>();
    }

    Button& AddButton(const char* name, Vec2 position, Vec2 size = {200, 100}) {
        SceneObject& object = SceneObject::Create(name, &canvas);
        RectTransform& rect = object.AddComponent<RectTransform>();
        rect.SetSize(size);
        rect.SetAnchoredPosition(position);
        Button& button = object.AddComponent<Button>();
        button.Add(Bind(&button, [this, name] { tapped += name; }));
        return button;
    }

    // What the command says is wrong, or an empty text.
    std::string ErrorOf(const std::string& line) {
        // Just a ScriptError becomes text; another exception still fails the test.
        try {
            player.Run(line);
        } catch (const ScriptError& error) {
            return error.what();
        }
        return "";
    }

    SceneObject& canvas = SceneObject::Create("canvas");
    std::string tapped;
    std::ostringstream output;
    ScriptPlayer player{output};
};

}  // namespace

TEST_F(InterfaceCommandsTest, TapsByNameAndByPoint) {
    AddButton("play", {0, 0});
    AddButton("map", {-600, 300});
    EXPECT_EQ(ErrorOf("tap play"), "");
    EXPECT_EQ(ErrorOf("tap canvas/map"), "");
    // The window's middle is at 640 360, and a pixel is 1.5 units of the canvas: (240 - 640) * 1.5
    // = -600 and (360 - 160) * 1.5 = 300, which is the middle of map.
    EXPECT_EQ(ErrorOf("tap 240 160"), "");  // from the window's upper left corner
    EXPECT_EQ(tapped, "playmapmap");

    EXPECT_EQ(ErrorOf("tap shop"), "there is nothing of this name to tap");
    // Made last and as large as the canvas, it takes the taps meant for the buttons beneath.
    AddButton("cover", {0, 0}, {1920, 1080});
    EXPECT_EQ(ErrorOf("tap play"), "something else lies over it");
}

TEST_F(InterfaceCommandsTest, LayoutsOpenOneAfterTheOther) {
    EXPECT_EQ(ErrorOf("open level_start hard"), "");
    ASSERT_TRUE(Scenes::FindObject("level_start(Clone)"));
    EXPECT_TRUE(Scenes::FindObject("dimmed(Clone)"));  // lies behind it
    EXPECT_EQ(ErrorOf("open upgrades"), "");
    EXPECT_FALSE(Scenes::FindObject("level_start(Clone)"));
    // Here any error will do; its wording isn't fixed.
    EXPECT_NE(ErrorOf("open nothing"), "");
}

TEST_F(InterfaceCommandsTest, ChangesTheLanguage) {
    EXPECT_EQ(ErrorOf("language ru"), "");
    EXPECT_EQ(Localization::Current().code, "ru");
    EXPECT_NE(ErrorOf("language xx"), "");
}
