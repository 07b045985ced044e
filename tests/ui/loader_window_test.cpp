#include "ui/loader_window.h"

#include "framework/services/scenes_manager.h"
#include "stations/hotel_world.h"

class LoaderWindowTest : public HotelWorldTest {
protected:
    LoaderWindowTest() : HotelWorldTest(4) {}
};

TEST_F(LoaderWindowTest, TheSameSceneIsLoadedAnewAtOnce) {
    SceneObject::Create("scenes").AddComponent<ScenesManager>();
    RunFrame();
    const Ref<SceneObject> desk = Scenes::FindObject("desk");
    bool isDone = false;
    ScenesManager::GoToScene("Hotel_01", Bind(nullptr, [&] { isDone = true; }));
    EXPECT_TRUE(Scenes::FindFirst<LoaderWindow>());
    Run(0.1);
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(desk);
    EXPECT_TRUE(Scenes::FindObject("desk"));
    EXPECT_FALSE(Scenes::FindFirst<LoaderWindow>());
}
