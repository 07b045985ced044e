/*
 * Checks that the camera has the size meant for the shape of the screen, in the menu and in the
 * game, and that the hotel wakes and sleeps with the zoom between them. One controller plays the
 * zooms, the other holds the settings to compare with, and the tests run frames and read the
 * result off the main camera.
 */
#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/staff/employee.h"
#include "meta/menu/menu_world.h"
#include "ui/hud/camera_animation_controller.h"

namespace {

class CameraTest : public MenuWorldTest {
protected:
    CameraTest() : MenuWorldTest(4) {}

    // The base constructor has to put up the scene first, because these lookups are dereferenced
    // as soon as it returns.
    CameraAnimationController& views = *Scenes::FindFirstInScene<CameraAnimationController>();
    CameraZoomController& zoomer = *Scenes::FindFirstInScene<CameraZoomController>();
    const Camera& camera = *Camera::Main();
};

}  // namespace

TEST_F(CameraTest, EachShapeOfScreenHasItsOwnView) {
    CameraZoomController::CameraSettings settings;
    settings.aspect_2.offsetByX = 2;
    settings.aspect_1_7.offsetByX = 1.7f;
    settings.aspect_1_5.offsetByX = 1.5f;
    settings.aspect_1_3.offsetByX = 1.3f;
    struct Case {
        int width, height;
        float offset;
    };
    // 1900x1000 is 1.9 and already takes the offset for 2, while 1920x1080 is about 1.78 and takes
    // the one for 1.7. An offset is used whole, not blended with its neighbour, so an exact
    // comparison holds.
    for (const Case& c : {Case{2640, 1080, 2}, Case{1900, 1000, 2}, Case{1920, 1080, 1.7f}, Case{1700, 1000, 1.7f}, Case{1500, 1000, 1.5f}, Case{1440, 1080, 1.3f}}) {
        Screen::SetSize(c.width, c.height);
        EXPECT_EQ(settings.GetCurrentXOffset(camera), c.offset) << c.width << "x" << c.height;
    }
}

TEST_F(CameraTest, TheHotelWakesAsTheCameraSetsOff) {
    views.HideElements(true);
    const Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
    GuestRoom& room = *Scenes::FindFirstInScene<GuestRoom>();
    EXPECT_FALSE(pellarin.GetView()->IsActive());
    EXPECT_TRUE(room.IsDoorLocked());

    views.PlayZoomFromMenuToGame().Play();
    // One frame has to be enough: the hotel must be alive while the camera is still on its way.
    RunFrame();
    EXPECT_TRUE(pellarin.GetView()->IsActive());
    EXPECT_FALSE(room.IsDoorLocked());
    Run(views.zoomInTime + 0.1);
    EXPECT_FLOAT_EQ(camera.orthographicSize, zoomer.orthographicBaseSize + zoomer.GameCameraSettings.For(camera).orthographicOffset);

    views.PlayZoomFromGameToMenu().Play();
    RunFrame();
    EXPECT_FALSE(pellarin.GetView()->IsActive());
    Run(views.zoomOutTime + 0.1);
    EXPECT_FLOAT_EQ(camera.orthographicSize, zoomer.orthographicBaseSize + zoomer.MenuCameraSettings.For(camera).orthographicOffset);
}

TEST_F(CameraTest, ItFollowsAWindowThatChangesItsShapeDuringALevel) {
    // Looks up the offset at each call, so it goes by the shape the screen has at that moment.
    const auto size = [&](const CameraZoomController::CameraSettings& view) { return zoomer.orthographicBaseSize + view.For(camera).orthographicOffset; };
    Screen::SetSize(1280, 720);
    views.PlayZoomFromMenuToGame().Play();
    Run(views.zoomInTime / 2);
    // The zoom set off at 16:9 and has to end at the size for 4:3, which a target fixed at the
    // start would miss.
    Screen::SetSize(1024, 768);
    Run(views.zoomInTime);
    EXPECT_FLOAT_EQ(camera.orthographicSize, size(zoomer.GameCameraSettings));
    Screen::SetSize(1280, 720);
    RunFrame();
    EXPECT_FLOAT_EQ(camera.orthographicSize, size(zoomer.GameCameraSettings));
}
