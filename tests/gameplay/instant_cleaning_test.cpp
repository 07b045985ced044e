/*
 * Drives a hotel full of dirty rooms until a guest waits at check-in, then looks at the bubble
 * that offers a quick cleaning. The fixture prepares the level, Jam() brings about the conditions
 * for an offer, and Offer(), Clean() and Gems() read the outcome. The cases cover payment,
 * replacement by a newer offer, reuse of a pooled bubble and expiry.
 */
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/config/global_config.h"
#include "framework/levels/level_config.h"
#include "framework/services/object_pool.h"
#include "gameplay/hotel/instant_cleaning_view.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "profile/balance_node.h"
#include "stations/hotel_world.h"

// The offer to have a dirty room cleaned at once.
class InstantCleaningTest : public HotelWorldTest {
protected:
    InstantCleaningTest() : HotelWorldTest(9) {
        // Set before StartLevel(), so that the level already starts with the feature unlocked.
        GlobalConfigManager::Main().InstantCleaningUnlockLevel._levelInHardness = 1;
        HotelPlayer::StartLevel();
        for (GuestRoom* room : Rooms()) room->MakeDirty(true);
    }

    // Somebody wants to move in, and others wait for their wishes.
    static void Jam() {
        // The count of 3 comes first, so it already stands when the guest reaches check-in.
        EventsController::Fire(ActiveRequestCountChangedEvent{3});
        Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    }
    static ActionBubbleView* Offer() {
        // Takes the first action bubble in the scene, whoever it belongs to, or null if there is
        // none.
        const std::vector<ActionBubbleView*> offers = Scenes::FindAllInScene<ActionBubbleView>(false);
        return offers.empty() ? nullptr : offers.front();
    }
    static int Clean() { return static_cast<int>(std::ranges::count_if(Rooms(), &GuestRoom::IsClean)); }
    static int Gems() { return BalanceNode::GetResourceCount(ResourceType::Gems); }
};

TEST_F(InstantCleaningTest, CostsAGemAndCleansARoom) {
    Run(1);
    EXPECT_FALSE(Offer());  // nobody needs a room
    Jam();
    ASSERT_TRUE(Offer());
    const int gems = Gems();
    ActionBubbleView& bubble = *Offer();
    bubble.OnBubbleButtonPressed();
    // The reference outlives the first tap, and the second must neither charge another gem nor
    // clean a second room.
    bubble.OnBubbleButtonPressed();  // tapped twice
    EXPECT_EQ(Gems(), gems - 1);
    EXPECT_EQ(Clean(), 1);
}

// As its lesson does while the hotel is jammed.
TEST_F(InstantCleaningTest, ARoomHasOneOfferAtATime) {
    InstantCleaningView& room = *Rooms()[0]->GetComponent<InstantCleaningView>();
    int ended = 0;
    room.Activate(InstantCleaningView::Settings(), {}, Bind(&room, [&] { ended++; }));
    // Activating the same room again ends the first offer, whose callback raises ended to 1. The
    // bubble returned here belongs to the second offer.
    ActionBubbleView& bubble = room.Activate(InstantCleaningView::Settings(), {}, {});
    EXPECT_EQ(ended, 1);
    bubble.OnBubbleButtonPressed();
    Run(1);
    EXPECT_EQ(Clean(), 1);
    EXPECT_FALSE(Offer());
}

TEST_F(InstantCleaningTest, AnOfferOfTheLastTryBurstsNobodysBubble) {
    Jam();
    ASSERT_TRUE(Offer());
    const ActionBubbleView* last = Offer();
    EventsController::Fire(Game_Clear{});
    bool hasBurst = false;
    ActionBubbleView& inspectors = *ActionBubbleView::Pool->GetFromPool()->GetComponent<ActionBubbleView>();
    // The pool must hand back the very bubble of the cleared game, or the rest would prove nothing
    // about a stale link to it.
    ASSERT_EQ(&inspectors, last);
    inspectors.Init(&Rooms()[0]->Object(), nullptr, {{.IsInfinityTime = true}}, {}, Bind(nullptr, [&] { hasBurst = true; }), {}, "");
    // Changing the rooms must not reach the bubble through the old offer, now that it has a new
    // user and callback.
    for (GuestRoom* room : Rooms()) room->MakeDirty(false);
    EXPECT_FALSE(hasBurst);
}

TEST_F(InstantCleaningTest, IsOfferedOnceALevelAndNotForLong) {
    Jam();
    ASSERT_TRUE(Offer());
    Run(13);
    EXPECT_FALSE(Offer());
    EXPECT_EQ(Clean(), 0);
    Run(10);
    // A fresh request event does not bring back the offer that ran out untapped.
    EventsController::Fire(ActiveRequestCountChangedEvent{1});
    EXPECT_FALSE(Offer());
}
