// What makes the first hotel look alive.

#include "engine/core/scenes.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/motion/animator.h"
#include "engine/ui/input.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/requests/request.h"
#include "session/game_session_controller.h"
#include "stations/hotel_world.h"

// StartLevel runs in the constructor, so a test body begins inside a started level and uses Until
// to wait for the moment it wants to look at.
class HotelLifeTest : public HotelWorldTest {
protected:
    HotelLifeTest() : HotelWorldTest(4) { HotelPlayer::StartLevel(); }

    // The part is a path below the room's object and has to exist, because the result of Find is
    // used directly.
    static bool IsShown(const GuestRoom& room, const char* part) { return room.Object().Find(part)->IsActive(); }
    static bool IsSeen(const Guest& guest) { return guest.guestView->IsActive(); }
};

TEST_F(HotelLifeTest, AGuestIsSeenWaitingAskingAndInBed) {
    Guest& guest = AskForRoom();
    HotelPlayer::PickRoom();
    Until([&] { return guest.GetGuestRoom(); });
    const GuestRoom& room = *guest.GetGuestRoom();
    EXPECT_TRUE(IsShown(room, "door/closed door"));  // nobody else gets it
    EXPECT_TRUE(IsSeen(guest));

    // On arrival the walking figure is hidden and the room's own art takes its place: one head in
    // the bed, and no second one for a single guest.
    Until([&] { return guest.IsArrived(); });
    EXPECT_TRUE(IsShown(room, "door/bed/head"));
    EXPECT_FALSE(IsShown(room, "door/closed door"));
    EXPECT_FALSE(IsShown(room, "door/bed/second head"));
    EXPECT_FALSE(IsSeen(guest));

    Until([&] { return guest.request->CurrentState() == RequestState::Available; });
    // Now the roles swap back: the whole door with the bed behind it is hidden, and the guest's
    // own view returns.
    EXPECT_FALSE(IsShown(room, "door"));
    EXPECT_TRUE(IsSeen(guest));
}

TEST_F(HotelLifeTest, TheHotelMayBeLeftWhileSomebodySleeps) {
    const Guest& guest = AskForRoom();
    HotelPlayer::PickRoom();
    Until([&] { return guest.IsArrived(); });
    // From here on the guest reference must not be used, as its object goes with the old scene.
    // The half second that follows gives anything left over from it a chance to run.
    Scenes::Load("Hotel_01");
    Run(0.5);
    EXPECT_FALSE(Scenes::FindFirst<Guest>());
}

TEST_F(HotelLifeTest, WhoWaitsTooLongLosesHisTemper) {
    Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    Guest& guest = *HotelPlayer::WaitingAt(CheckIn());
    Run(1);
    EXPECT_EQ(guest.animator->CurrentState(), "Idle");
    EXPECT_LT(guest.Object().LocalScale().x, 0) << "looks at the desk";
    // The speed is set by hand instead of waiting the patience out. Setting it back to Perfect
    // shows that the pose follows the speed both ways.
    guest.request->SetSpeedState(RequestSpeed::Bad);
    Run(0.5);
    EXPECT_EQ(guest.animator->CurrentState(), "Cross");
    guest.request->SetSpeedState(RequestSpeed::Perfect);
    Run(0.5);
    EXPECT_EQ(guest.animator->CurrentState(), "Idle");
}

TEST_F(HotelLifeTest, WhoIsStillOnTheWayMovesUpAsWell) {
    AskForRoom();
    const GuestQueue& line = *CheckIn().guestsQueue;
    Until([&] { return line.GetGuestsAmountInQueue() == 2; });
    // The filter accepts everybody, so the list is the whole queue and index 1 is the guest behind
    // the first.
    const Guest& second = *line.GetFromQueue([](const Guest&) { return true; })[1];
    HotelPlayer::PickRoom();
    Until([&] { return line.GetPosition(second) == 0; });
    // The place in the queue changes before the body gets there, so he needs time to walk before
    // his position is compared with the first seat.
    Run(4);
    EXPECT_LT(Distance(second.Object().Position(), line.GetSeat(0)->Position()), 0.1f);
}

TEST_F(HotelLifeTest, EveryTapIsAnsweredInItsFrame) {
    Until([] { return GameSessionController::Instance()->IsPlaying(); });
    const ParticleSystem& ring = At<ParticleSystem>("tap ring");
    EXPECT_FALSE(ring.IsPlaying());
    const Vec2 floor{1, -3};
    // Touches come in screen coordinates, so the point goes through the camera and the ring has to
    // land on the same world point again.
    Input::TouchBegins(0, View::Main().WorldToScreen(floor));
    // Exactly one frame; running more would let a late answer pass.
    RunFrame();
    EXPECT_TRUE(ring.IsPlaying());
    EXPECT_LT(Distance(ring.Object().Position(), floor), 0.05f);
}
