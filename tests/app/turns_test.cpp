// Windows, lessons, stories, gifts and offers, each as it comes.

#include "app/whole_game.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"

namespace {

class TurnsTest : public WholeGameTest {
protected:
    TurnsTest() {
        Boot();
        Do({"turns", "home"});
    }

    void Do(std::initializer_list<const char*> commands) {
        for (const char* command : commands) {
            player.Run(command);
            player.Run("turns");
        }
    }
    // He comes back when what he bought has arrived.
    void PlayLevel() { Do({"level", "play perfect", "wait 6", "home", "upgrade", "clock 9000", "wait 1.1", "home"}); }

    static bool IsInvited() {
        const GameEventSaveToken* event = GameEventsNode::CurrentGameEventData();
        return event && event->eventState == EventState::InProgress && !event->isUserVisitedEventLocation && !GameEventsNode::IsInsideEvent();
    }
};

}  // namespace

// With two live events on the way, which end while he plays there or when he has won all.
TEST_F(TurnsTest, NobodySpeaksOverAnybodyElse) {
    constexpr int Levels = 45;
    while (ProgressNode::TotalLevelsPassed() < Levels) {
        SCOPED_TRACE(ProgressNode::TotalLevelsPassed() + 1);
        if (IsInvited()) { ASSERT_NO_THROW(Do({"tap hotel_menu/event", "wait 1", "tap game_event/go", "wait 6", "home"})); }
        ASSERT_NO_THROW(PlayLevel());
    }
    EXPECT_GT(GameEventsNode::GetDataForEvent(GameEventName::FirstEvent)->eventCounter, 0);
}
