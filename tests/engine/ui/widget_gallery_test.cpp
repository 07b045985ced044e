// Each widget in each of its states, to be looked at: GALLERY=picture.png ./test 'WidgetGallery*'

#include <cstdlib>

#include "engine/base/files.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "world.h"

using WidgetGalleryTest = WorldTest;

// Builds the gallery from its template, brings the widgets into their states and checks that they
// are in them and that the texts fit.
TEST_F(WidgetGalleryTest, ShowsEachWidgetInEachState) {
    Resources::SetRoot("tests/data");
    Screen::SetSize(1920, 1080);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    const SceneObject& gallery = Templates::Build("windows/gallery", "", &canvas);
    RunFrame();

    int finger = 0;
    // Each widget gets a finger of its own. The fingers are never lifted, so both are still
    // pressed when the picture is taken.
    for (const char* name : {"pressed", "round_pressed"}) Input::TouchBegins(finger++, View::Interface().WorldToScreen(gallery.Child(name)->Rect()->WorldCenter()));
    RunFrame();
    // Focus and the open list come after the touches have been handled, as a press elsewhere would
    // end them.
    gallery.Child("field_focused")->GetComponent<InputField>()->Focus();
    gallery.Child("choice")->GetComponent<Dropdown>()->Open();
    Run(0.1);

    EXPECT_TRUE(gallery.Child("pressed")->GetComponent<Button>()->IsPressed());
    EXPECT_FALSE(gallery.Child("field_filled")->Child("hint")->IsActive());
    EXPECT_TRUE(gallery.Child("field_empty")->Child("hint")->IsActive());
    for (Text* text : gallery.GetComponentsInChildren<Text>()) {
        const Vec2 room = text->Object().Rect()->Size(), needed = text->Layout().Size();
        // One unit more than the room is allowed, and the path in the message tells which text is
        // too large.
        EXPECT_LE(needed.x, room.x + 1) << text->Object().Path();
        EXPECT_LE(needed.y, room.y + 1) << text->Object().Path();
    }
    // The checks above don't stop the test when they fail, so the picture still gets taken and
    // shows what is wrong.
    if (const char* file = std::getenv("GALLERY")) Screen::Shot(file);
}
