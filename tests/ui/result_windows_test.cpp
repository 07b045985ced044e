// The windows in which a level ends.

#include "engine/core/clock.h"
#include "engine/ui/button.h"
#include "events/records/window_events.h"
#include "framework/session/game_session_controller.h"
#include "profile/immortality_node.h"
#include "ui/game_pause_window.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/menu/menu_world.h"
#include "ui/window_state_controller.h"

namespace {

class ResultWindowsTest : public MenuWorldTest {
protected:
    ResultWindowsTest() : MenuWorldTest(6) {}

    static WindowsEnum Front() { return UIManager::IsAnyWindowOpened() ? UIManager::CurrentWindowState()->Type() : WindowsEnum::Unknown; }
    // A failed assertion leaves just this helper and the test goes on, so the message names the
    // window and the button.
    static void Tap(const char* window, const char* button) {
        RunFrame();  // a new window's buttons work from its first frame on
        SceneObject* object = Scenes::FindObject(std::string(window) + "(Clone)");
        ASSERT_TRUE(object && object->Find(button)) << window << "/" << button;
        object->Find(button)->GetComponent<Button>()->Invoke();
    }

    // Members are set after the base class, so the world is already built when the controller is
    // asked for.
    const GameSessionController& session = *GameSessionController::Instance();
};

}  // namespace

TEST_F(ResultWindowsTest, ALevelIsLeftOnceThePlayerHasConfirmedIt) {
    HotelPlayer::StartLevel();
    GameUIController::Instance()->OnPauseClicked();
    Run(0.5);
    EXPECT_EQ(Clock::Scale(), 0);
    Tap("game_pause", "quit");
    Run(0.5);
    ASSERT_EQ(Front(), WindowsEnum::LevelQuitWindow);
    // Going back from the question returns to the pause window, and the level is still being
    // played.
    EventsController::Fire(EscapeButtonClicked{});  // rather not
    Run(0.5);
    ASSERT_EQ(Front(), WindowsEnum::PauseWindow);
    EXPECT_TRUE(session.IsPlaying());

    Tap("game_pause", "quit");
    Tap("level_quit", "quit");
    EXPECT_FALSE(session.IsPlaying());
    // Quitting was begun twice but confirmed once, so one try is counted.
    EXPECT_EQ(ProgressNode::GameProgressStats().CurrentLevelTries, 1);
    // The pause stopped the clock, and leaving the level must start it again.
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(ResultWindowsTest, WhoHasEndlessLivesIsntAsked) {
    HotelPlayer::StartLevel();
    ImmortalityNode::BecomeImmortal(600);
    GameUIController::Instance()->OnPauseClicked();
    Tap("game_pause", "quit");
    // With endless lives the pause window's button ends the level itself, without level_quit in
    // between.
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_FALSE(session.IsPlaying());
}
