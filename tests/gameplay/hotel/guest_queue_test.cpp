/*
 * Checks how a queue with three places reserves them, lines guests up and tells them when it is
 * their turn. Guests first announce themselves with SetToHiddenQueue, then stand in line through
 * SetInQueue, and RemoveFromQueue passes the place on. Each guest has a bare tree that writes the
 * events it receives into one shared list, which the tests read in order.
 */
#include "gameplay/hotel/guest_queue.h"

#include "engine/trees/behavior_tree.h"
#include "gameplay/characters/guest.h"
#include "gameplay/requests/request.h"
#include "world.h"

class GuestQueueTest : public WorldTest {
protected:
    GuestQueueTest() {
        for (int i = 0; i < 3; i++) queue.queuePositions.push_back(&SceneObject::Create("place"));
    }

    // One whose request tree tells what it hears.
    Guest& MakeGuest(const std::string& name) {
        SceneObject& object = SceneObject::Create(name);
        BehaviorTree& routine = object.AddComponent<BehaviorTree>();
        routine.treeName = "Routine";
        Guest& guest = object.AddComponent<Guest>();
        for (const std::string event : {"queue-ready", "queue-updated", "hardQueue-ready"})
            routine.AddHandler(event, Bind(&guest, [this, name, event] { heard.push_back(name + " " + event); }));
        guest.request = std::make_shared<Request>();
        guest.request->person = &guest;
        // Available is the state of a request that can be served; whether it is this guest's turn
        // shows in its lock.
        guest.request->SetCurrentState(RequestState::Available);
        return guest;
    }
    // Hands over what was heard so far and empties the list, so each check sees just the events
    // since the last call.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    GuestQueue& queue = SceneObject::Create("desk").AddComponent<GuestQueue>();
    std::vector<std::string> heard;
    Guest &a = MakeGuest("A"), &b = MakeGuest("B"), &c = MakeGuest("C"), &d = MakeGuest("D");
};

TEST_F(GuestQueueTest, OnlyAsManyAsThereArePlacesAreLetIn) {
    EXPECT_TRUE(queue.SetToHiddenQueue(&a.Object()));
    EXPECT_TRUE(queue.SetToHiddenQueue(&b.Object()));
    EXPECT_TRUE(queue.SetToHiddenQueue(&c.Object()));
    // The fourth guest is refused but remembered, and is called when A gives up a place.
    EXPECT_FALSE(queue.SetToHiddenQueue(&d.Object()));
    EXPECT_THAT(Heard(), testing::ElementsAre("A hardQueue-ready", "B hardQueue-ready", "C hardQueue-ready"));
    queue.SetInQueue(&a.Object());
    Heard();
    queue.RemoveFromQueue(&a.Object());
    EXPECT_THAT(Heard(), testing::ElementsAre("D hardQueue-ready"));
}

TEST_F(GuestQueueTest, WhoIsAnnouncedTwiceHasOnePlace) {
    for (Guest* guest : {&a, &b, &a, &a}) EXPECT_TRUE(queue.SetToHiddenQueue(&guest->Object()));
    EXPECT_TRUE(queue.SetToHiddenQueue(&c.Object()));
    EXPECT_FALSE(queue.SetToHiddenQueue(&d.Object()));
    EXPECT_FALSE(queue.SetToHiddenQueue(&d.Object()));
    // Three places taken and D waiting for one make 4. Neither A's three announcements nor D's two
    // count more than once.
    EXPECT_EQ(queue.GetQueueOccupiedAmount(), 4);
}

TEST_F(GuestQueueTest, TheLineMovesOn) {
    for (Guest* guest : {&a, &b, &c}) queue.SetInQueue(&guest->Object());
    EXPECT_THAT(Heard(), testing::ElementsAre("A queue-ready"));
    EXPECT_THAT((std::array{a.request->IsLocked(), b.request->IsLocked(), c.request->IsLocked()}), testing::ElementsAre(false, true, true));
    EXPECT_EQ(queue.GetSeat(&b.Object()), queue.queuePositions[1]);
    // Somebody who isn't in line is sent to the desk itself.
    EXPECT_EQ(queue.GetSeat(&d.Object()), &queue.Object());

    queue.RemoveFromQueue(&b.Object());
    EXPECT_THAT(Heard(), testing::ElementsAre("A queue-updated", "C queue-updated"));
    EXPECT_TRUE(queue.SwapGuests());
    // The swap puts C in front of A. When C leaves, A is called a second time and unlocked again.
    EXPECT_EQ(queue.Current(), &c.Object());
    queue.RemoveFromQueue(&c.Object());
    EXPECT_THAT(Heard(), testing::ElementsAre("A queue-ready"));
    EXPECT_FALSE(a.request->IsLocked());
    EXPECT_FALSE(queue.SwapGuests());
}

TEST_F(GuestQueueTest, TheNextGuestMayBeCalledEarly) {
    queue.queueReadyAfterFirst = true;
    queue.SetInQueue(&a.Object());
    queue.SetInQueue(&b.Object());
    Heard();
    a.request->SetCurrentState(RequestState::Finished);
    // B is called while A still stands in line, and once more when A leaves, so a guest must bear
    // hearing queue-ready twice.
    EXPECT_THAT(Heard(), testing::ElementsAre("B queue-ready"));
    queue.RemoveFromQueue(&a.Object());
    EXPECT_THAT(Heard(), testing::ElementsAre("B queue-ready"));
}
