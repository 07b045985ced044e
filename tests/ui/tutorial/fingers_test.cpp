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
#include "stations/items/expirable_item_generator.h"
#include "stations/items/item_storage.h"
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

// "Tap one", says the lesson, and only what lies in its light can be tapped.
TEST_P(LessonFingerTest, LightsWhatLiesThere) {
    HotelPlayer::StartLevel();
    constexpr float Reach = 200 * 0.01f;  // of the usual finger
    const View& view = View::Main();
    const auto onScreen = [&](const SceneObject& object) { return view.WorldToScreen(object.Position()); };
    const float reach = view.WorldToScreen({Reach, 0}).x - view.WorldToScreen({0, 0}).x;
    for (const auto& [name, target] : TutorialObjectCollectionScene::Instance()->TutorialObjects) {
        const ItemStorage* storage = target->GetComponent<ItemStorage>();
        if (!storage || storage->itemsPlacementInfo.empty()) continue;
        const Vec2 tip = onScreen(*TutorialWindow::PinOf(*target));
        for (const auto& place : storage->itemsPlacementInfo.front().itemPosition) {
            const Vec2 item = onScreen(*place);
            EXPECT_LT(std::max(std::abs(item.x - tip.x), std::abs(item.y - tip.y)), reach) << name << ", " << place->Name();
        }
    }
}

// A lesson that is nothing but its moment.
class TeachingMomentTest : public HotelWorldTest {
protected:
    TeachingMomentTest(int level, const std::string& moment, HotelName hotel = HotelName::WestRoad)
        : HotelWorldTest(level, hotel), asset(TreeAsset::FromText(R"({"root": )" + moment + "}", "moment")) {
        lesson.SetExternal(asset.get());
    }
    ~TeachingMomentTest() override { lesson.SetExternal(nullptr); }

    const std::unique_ptr<TreeAsset> asset;
    BehaviorTree& lesson = SceneObject::Create("lesson").AddComponent<BehaviorTree>();
};

// Its guests wish for nothing but drinks.
class FullHandsTest : public TeachingMomentTest {
protected:
    FullHandsTest() : TeachingMomentTest(1, R"({"GuestsWish": {"item": "DrinkItem"}})") {}
};

TEST_F(FullHandsTest, NobodyIsSentForMore) {
    HotelPlayer::StartLevel();
    Employee& veruvo = *Employee::Find(HotelPosition::Pellarin);
    while (veruvo.CanTakeItem(1)) veruvo.PickUpItem(Instantiate("items/cleaning_kit"));
    lesson.Run();
    const Guest& guest = AskForRoom();
    HotelPlayer::PickRoom();
    Until([&] { return guest.itemUserEntity->IsActiveAndEnabled(); });
    Run(2);
    EXPECT_TRUE(lesson.IsRunning());
    veruvo.DropItem(0);
    Run(0.2);
    EXPECT_EQ(lesson.Status(), TaskStatus::Success);
}

class BurntFoodTest : public TeachingMomentTest {
protected:
    BurntFoodTest() : TeachingMomentTest(14, R"("FoodIsBurnt")", HotelName::SakuraLeaf) {}
};

// He couldn't clear it away.
TEST_F(BurntFoodTest, WaitsForAFreeHand) {
    HotelPlayer::StartLevel();
    Employee& veruvo = *Employee::Find(HotelPosition::Pellarin);
    while (veruvo.CanTakeItem(1)) veruvo.PickUpItem(Instantiate("items/tea"));
    Run(1);  // a new level begins with clean embers
    At<ExpirableItemGenerator>("hearth").SetExpiredState();
    lesson.Run();
    Run(2);
    EXPECT_TRUE(lesson.IsRunning());
    veruvo.DropItem(0);
    Run(0.2);
    EXPECT_EQ(lesson.Status(), TaskStatus::Success);
}

class LastCleanRoomTest : public TeachingMomentTest {
protected:
    LastCleanRoomTest() : TeachingMomentTest(3, R"("NoCleanRoom")") {}
};

// Who doesn't know how to clean must not miss the lesson for it.
TEST_F(LastCleanRoomTest, IsNoReasonToCleanForWhoGetsIt) {
    HotelPlayer::StartLevel();
    Guest& guest = AskForRoom();
    for (GuestRoom* room : Rooms()) room->MakeDirty(room != Rooms().front());
    guest.SetGuestRoom(Rooms().front());
    lesson.Run();
    Run(1);
    EXPECT_TRUE(lesson.IsRunning());
    guest.SetGuestRoom(nullptr);
    Rooms().front()->MakeDirty(true);
    Run(1);
    EXPECT_EQ(lesson.Status(), TaskStatus::Success);
}

// Nobody is told later what he has done in the very moment in which the teacher would have spoken.
TEST_F(LastCleanRoomTest, IsNotMissedByWhoIsAsQuickAsTheTeacher) {
    HotelPlayer::StartLevel();
    AskForRoom();
    for (int frames = 36; frames < 54; frames++) {
        for (GuestRoom* room : Rooms()) room->MakeDirty(true);
        lesson.Run();
        Run(frames / 60.0);
        Rooms().front()->MakeDirty(false);
        Run(0.2);
        EXPECT_FALSE(lesson.IsRunning()) << frames;
        lesson.Stop();
    }
}

INSTANTIATE_TEST_SUITE_P(Hotels, LessonFingerTest,
                         testing::Values(OpenHotel{HotelName::WestRoad, 40}, OpenHotel{HotelName::Island, 40}, OpenHotel{HotelName::ForestLake, 48},
                                         OpenHotel{HotelName::SakuraLeaf, 24}, OpenHotel{HotelName::Honeymoon, 24}, OpenHotel{HotelName::ArabianNight, 24},
                                         OpenHotel{HotelName::Castle, 24}, OpenHotel{HotelName::Submarine, 24}));
