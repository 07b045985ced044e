// Where the fingers of lessons point, in each hotel, and when.

#include "engine/core/templates.h"
#include "engine/draw/camera.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "engine/ui/collider.h"
#include "engine/ui/pointing.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/tasks/tutorial_object_collection.h"
#include "stations/hotel_world.h"
#include "ui/tutorial/tutorial_window.h"

struct OpenHotel {
    HotelName name;
    int level;  // by which all its stations are open
};

class LessonFingerTest : public HotelWorldTest, public testing::WithParamInterface<OpenHotel> {
protected:
    LessonFingerTest() : HotelWorldTest(GetParam().level, GetParam().name) {}
};

// Where the finger points, the same tap never does something else.
TEST_P(LessonFingerTest, IsAtWhatItTaps) {
    HotelPlayer::StartLevel();
    for (const auto& [name, target] : TutorialObjectCollectionScene::Instance()->TutorialObjects) {
        const PlayableEntity* station = target->GetComponentInChildren<PlayableEntity>();
        const Collider2D* area = station ? station->Object().GetComponent<Collider2D>() : nullptr;
        if (!area || !area->IsActiveAndEnabled()) continue;  // a bubble over it takes the taps
        const Vec2 tip = View::Main().WorldToScreen(TutorialWindow::PinOf(*target)->Position());
        const Collider2D* hit = Pointing::ColliderAt(tip);
        EXPECT_TRUE(!hit || &hit->Object() == &station->Object()) << name << " is " << station->Object().Path() << ", not " << hit->Object().Path();
    }
}

// Its guests wish for nothing but drinks.
class FullHandsTest : public HotelWorldTest {
protected:
    FullHandsTest() : HotelWorldTest(1) {}
};

TEST_F(FullHandsTest, NobodyIsSentForMore) {
    HotelPlayer::StartLevel();
    Employee& veruvo = *Employee::Find(HotelPosition::Pellarin);
    while (veruvo.CanTakeItem(1)) veruvo.PickUpItem(Instantiate("items/cleaning_kit"));
    const auto moment = TreeAsset::FromText(R"({"root": {"GuestsWish": {"item": "DrinkItem"}}})", "moment");
    auto& lesson = SceneObject::Create("lesson").AddComponent<BehaviorTree>();
    lesson.SetExternal(moment.get());
    lesson.Run();
    const Guest& guest = AskForRoom();
    HotelPlayer::PickRoom();
    Until([&] { return guest.itemUserEntity->IsActiveAndEnabled(); });
    Run(2);
    EXPECT_TRUE(lesson.IsRunning());
    veruvo.DropItem(0);
    Run(0.2);
    EXPECT_EQ(lesson.Status(), TaskStatus::Success);
    lesson.SetExternal(nullptr);
}

class LastCleanRoomTest : public HotelWorldTest {
protected:
    LastCleanRoomTest() : HotelWorldTest(3) {}
};

// Who doesn't know how to clean must not miss the lesson for it.
TEST_F(LastCleanRoomTest, IsNoReasonToCleanForWhoGetsIt) {
    HotelPlayer::StartLevel();
    Guest& guest = AskForRoom();
    for (GuestRoom* room : Rooms()) room->MakeDirty(room != Rooms().front());
    const auto moment = TreeAsset::FromText(R"({"root": "NoCleanRoom"})", "moment");
    auto& lesson = SceneObject::Create("lesson").AddComponent<BehaviorTree>();
    lesson.SetExternal(moment.get());
    guest.SetGuestRoom(Rooms().front());
    lesson.Run();
    Run(1);
    EXPECT_TRUE(lesson.IsRunning());
    guest.SetGuestRoom(nullptr);
    Rooms().front()->MakeDirty(true);
    Run(1);
    EXPECT_EQ(lesson.Status(), TaskStatus::Success);
    lesson.SetExternal(nullptr);
}

// Nobody is told later what he has done in the very moment in which the teacher would have spoken.
TEST_F(LastCleanRoomTest, IsNotMissedByWhoIsAsQuickAsTheTeacher) {
    HotelPlayer::StartLevel();
    AskForRoom();
    const auto moment = TreeAsset::FromText(R"({"root": "NoCleanRoom"})", "moment");
    auto& lesson = SceneObject::Create("lesson").AddComponent<BehaviorTree>();
    lesson.SetExternal(moment.get());
    for (int frames = 36; frames < 54; frames++) {
        for (GuestRoom* room : Rooms()) room->MakeDirty(true);
        lesson.Run();
        Run(frames / 60.0);
        Rooms().front()->MakeDirty(false);
        Run(0.2);
        EXPECT_FALSE(lesson.IsRunning()) << frames;
        lesson.Stop();
    }
    lesson.SetExternal(nullptr);
}

INSTANTIATE_TEST_SUITE_P(Hotels, LessonFingerTest,
                         testing::Values(OpenHotel{HotelName::WestRoad, 40}, OpenHotel{HotelName::Island, 40}, OpenHotel{HotelName::ForestLake, 48},
                                         OpenHotel{HotelName::SakuraLeaf, 24}, OpenHotel{HotelName::Honeymoon, 24}, OpenHotel{HotelName::ArabianNight, 24},
                                         OpenHotel{HotelName::Castle, 24}, OpenHotel{HotelName::Submarine, 24}));
