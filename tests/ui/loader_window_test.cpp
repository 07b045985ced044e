/*
 * Sends the player to the scene already open and follows the loader window, the rebuilt objects
 * and the callbacks while time runs.
 */
#include "ui/loader_window.h"

#include "engine/core/scenes.h"
#include "framework/services/scenes_manager.h"
#include "stations/hotel_world.h"

class LoaderWindowTest : public HotelWorldTest {
protected:
    LoaderWindowTest() : HotelWorldTest(4) {
        SceneObject::Create("scenes").AddComponent<ScenesManager>();
        RunFrame();
    }
};

TEST_F(LoaderWindowTest, TheSameSceneIsLoadedAnewAtOnce) {
    const Ref<SceneObject> desk = Scenes::FindObject("desk");
    bool isDone = false;
    ScenesManager::GoToScene("Hotel_01", Bind(nullptr, [&] { isDone = true; }));
    EXPECT_TRUE(Scenes::FindFirst<LoaderWindow>());
    Run(0.1);
    EXPECT_TRUE(isDone);
    // The Ref turns false with its object, so the desk found next is a new one.
    EXPECT_FALSE(desk);
    EXPECT_TRUE(Scenes::FindObject("desk"));
    EXPECT_FALSE(Scenes::FindFirst<LoaderWindow>());
}

TEST_F(LoaderWindowTest, WhoeverIsSentOnArrivesAtTheLastPlace) {
    std::string arrivals;
    const auto arrive = [&](const char* name) { return Bind(nullptr, [&arrivals, name] { arrivals += name; }); };
    ScenesManager::GoToScene("Hotel_01", arrive("on the way "));
    // Asked for before a frame passes, this replaces the first trip, whose callback is dropped;
    // the trip started inside its own callback must still be carried out.
    ScenesManager::GoToScene("Hotel_01", Bind(nullptr, [&] {
        arrivals += "there ";
        ScenesManager::GoToScene("Hotel_01", arrive("further on"));
    }));
    Run(0.2);
    EXPECT_EQ(arrivals, "there further on");
    EXPECT_FALSE(Scenes::FindFirst<LoaderWindow>());
}
