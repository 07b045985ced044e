// The level's screen in the first hotel: bubbles, rewards and goals.

#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "meta/menu/level_start_ui_controller.h"
#include "profile/progress_node.h"
#include "session/game_session_controller.h"
#include "stations/hotel_player.h"
#include "stations/items/item_generator.h"
#include "ui/game_pause_window.h"
#include "ui/hud/game_ui_controller.h"
#include "ui/hud/goal_counter_bar.h"
#include "ui/hud/level_timer.h"
#include "ui/hud/request_bonus_badge.h"
#include "ui/level_quit_window.h"
#include "world.h"

// Opens the hotel for each test. The helpers read what is drawn, such as sprite names, fill and
// text, so the tests check what a player sees and not just the values behind it.
class LevelScreenTest : public WorldTest {
protected:
    LevelScreenTest() { HotelPlayer::Open(4); }

    static std::string Colour(const BubbleView& bubble) { return bubble.Object().Find("body/full/filler")->GetComponent<Image>()->sprite->Name(); }
    static float Left(const BubbleView& bubble) { return bubble.Object().Find("body/full/filler")->GetComponent<Image>()->fillAmount; }
    static bool Blinks(const BubbleView& bubble) { return bubble.Object().Find("body/full/blink_filler")->IsActiveSelf(); }
    static std::string Counter() { return Scenes::FindObject("goal_bar")->Find("text")->GetComponent<Text>()->GetText(); }

    template <class Condition>
    static bool Until(Condition condition, double seconds = 60) {
        // Goes on frame by frame until the condition holds or the time is up. The condition is
        // asked once more at the end, so it must bear being called again after it was true.
        for (double time = 0; time < seconds && !condition(); time += 1.0 / 60) RunFrame();
        return condition();
    }
};

TEST_F(LevelScreenTest, ABubbleShowsHowLongAGuestStillWaits) {
    HotelPlayer::StartLevel();
    RequestBubbleView* bubble = nullptr;
    // The condition also stores the bubble it found. A bubble without a request doesn't count yet.
    ASSERT_TRUE(Until([&] { return (bubble = Scenes::FindFirst<RequestBubbleView>()) && bubble->GetRequest(); }));
    // The shared pointer keeps the request alive after the bubble has let go of it, so its state
    // can still be read at the end.
    const std::shared_ptr<Request> request = bubble->GetRequest();
    request->requestSetup = {10, 20, 30, false};
    // Part of the wait has passed by now. Starting again from 0 makes the seconds below count
    // exactly against 10, 20 and 30.
    request->performingTime = 0;
    const auto look = [&](double seconds) {
        Run(seconds);
        return Colour(*bubble);
    };
    EXPECT_EQ(look(5), "bubble_calm");
    // 5 of the first 10 seconds are gone, so half is left.
    EXPECT_NEAR(Left(*bubble), 0.5, 0.1);
    EXPECT_FALSE(Blinks(*bubble));
    EXPECT_EQ(look(6), "bubble_waiting");
    // The filler starts anew with each stage: at 11 seconds, 1 of the 10 up to 20 is gone, and
    // about 0.9 is left.
    EXPECT_GT(Left(*bubble), 0.8);
    EXPECT_EQ(look(10), "bubble_urgent");
    EXPECT_FALSE(Blinks(*bubble));
    // 21 + 7 = 28 seconds, 2 before the end. At 21 the bubble was red but did not blink yet.
    Run(7);
    EXPECT_TRUE(Blinks(*bubble));
    // 32 seconds in all, past the 30.
    Run(4);  // the guest gave up: the bubble bursts, and is free for the next one
    EXPECT_EQ(request->CurrentState(), RequestState::Expired);
    EXPECT_NE(bubble->GetRequest(), request);
}

TEST_F(LevelScreenTest, WhatGuestsPayIsWhatTheBarCounts) {
    HotelPlayer::StartLevel();
    const GameSessionController& session = *GameSessionController::Instance();
    const auto& goal = *GoalsConfigManager::LevelMainGoal;
    // The limit of 6000 frames ends the loop if nobody pays; the check after it then tells that
    // the score was not reached.
    for (int frame = 0; frame < 6000 && goal.Score() < 10; frame++) {
        // Every 30th frame is enough for the player to act, while the two sums are compared on
        // each one.
        if (frame % 30 == 0) HotelPlayer::Look();
        RunFrame();
        ASSERT_EQ(session.Earned().gold, goal.Score());  // whatever its animations do
    }
    EXPECT_GE(goal.Score(), 10);
    // The text runs behind the score while badges are still flying, so it gets 5 seconds to catch
    // up.
    EXPECT_TRUE(Until([&] { return Counter() == std::to_string(goal.Score()) + "/" + std::to_string(goal.TargetScore()); }, 5));
}

// The first badge comes from far away, and lands after the second one.
TEST_F(LevelScreenTest, RewardsThatOvertakeEachOtherTakeNothingBack) {
    HotelPlayer::StartLevel();
    GoalCounterBar& bar = *GameUIController::Instance()->goalCounterBar;
    LevelMainGoal& goal = *GoalsConfigManager::LevelMainGoal;
    // The score rises at once, and the badge only carries the news to the bar. So two payments can
    // be on their way while the goal already holds both.
    const auto pay = [&](Vec2 offset) {
        SceneObject& badge = *bar.Object().Child("badges")->GetComponent<ObjectPool>()->GetFromPool();
        badge.SetActive(true);
        badge.SetPosition(bar.Object().Position() + offset);
        goal.SetScore(goal.Score() + 9);
        bar.FlyToCounter(*badge.GetComponent<RequestBonusBadge>(), 9);
    };
    // This badge starts 10 units away, the next one little more than 2, so the later one arrives
    // first.
    pay({6, -8});
    Run(0.4);
    pay({-2, -1});
    const Image& filler = *bar.Object().Child("gold_bar")->GetComponent<Image>();
    float fill = 0;
    int count = 0;
    for (int frame = 0; frame < 180; frame++) {
        RunFrame();
        // exchange hands back the value of the last frame and stores the new one, so each frame is
        // compared with the one before: the bar may stand still but not fall.
        EXPECT_GE(filler.fillAmount, std::exchange(fill, filler.fillAmount));
        // The text is the score, a slash and the target; stoi stops at the slash.
        const int shown = std::stoi(Counter());
        EXPECT_GE(shown, std::exchange(count, shown));
    }
    // Both payments of 9 have been counted, each of them once.
    EXPECT_EQ(count, 18);
    EXPECT_NEAR(fill, 18.0 / goal.TargetScore(), 0.001);
}

TEST_F(LevelScreenTest, BothOfTwoEqualThingsCanBeThrownAway) {
    HotelPlayer::StartLevel();
    Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
    // Takes two of the same thing, so that both hands hold equal items.
    for (int i = 0; i < 2; i++) pellarin.PickUpItem(*Scenes::FindObject("cleaning")->GetComponent<ItemGenerator>()->InstantlyGetItem());
    for (const char* hand : {"left", "right"}) {
        Button& button = *Scenes::FindObject("hands")->Child(hand)->GetComponent<Button>();
        // Asked after the other hand was emptied: throwing away the left item must not switch off
        // the button for the right one.
        EXPECT_TRUE(button.IsEnabled()) << hand;
        button.Invoke();
    }
    EXPECT_EQ(pellarin.HowManyItems(), 0);
}

TEST_F(LevelScreenTest, RewardsLieUnderWindowsUntilTheLastOneIsGone) {
    SceneObject::Create("managers").AddComponent<UIManager>();
    HotelPlayer::StartLevel();
    SceneObject& badge = *GameUIController::Instance()->goalCounterBar->Object().Child("badges")->GetComponent<ObjectPool>()->GetFromPool();
    // With overrideSorting the badge is drawn by its own order instead of its parent's, which
    // lifts it above the rest.
    const auto isOnTop = [&] { return badge.GetComponent<Canvas>()->overrideSorting; };
    const auto closeFront = [] {
        // Hides the window in front and leaves half a second for it to close before the badge is
        // looked at.
        UIManager::CurrentWindowState()->ForcedHide();
        Run(0.5);
    };
    UIManager::Show<GamePauseWindow>();
    Run(0.5);
    UIManager::Show<LevelQuitWindow>();
    Run(0.5);
    closeFront();
    // One of the two windows is still open, so the badge has to stay below.
    EXPECT_FALSE(isOnTop());
    closeFront();
    EXPECT_TRUE(isOnTop());
}

TEST_F(LevelScreenTest, TheLevelBeginsOnceItsGoalsWereShown) {
    const auto& session = *GameSessionController::Instance();
    LevelStartUIController::BeginLevel();
    EXPECT_TRUE(session.IsLevelStarted());
    Run(3);
    // Started and playing are two different things: the level counts as started at once, but 3
    // seconds later its goals still hold up the play.
    EXPECT_FALSE(session.IsPlaying());
    EXPECT_TRUE(Until([&] { return session.IsPlaying(); }, 6));

    // Who leaves at once never begins.
    EventsController::Fire(GameForceQuitEvent{});
    Run(2);
    EXPECT_FALSE(session.IsLevelStarted());
    LevelStartUIController::BeginLevel();
    Run(0.5);
    // Half a second after the start, the goals are still being shown. A beginning that is still
    // waiting must be dropped, and the 8 seconds would bring it to light.
    GameUIController::Instance()->EndLevelAnimation();
    Run(8);
    EXPECT_FALSE(session.IsPlaying());
    EXPECT_FALSE(session.IsLevelStarted());
}

TEST_F(LevelScreenTest, ThePlayButtonCountsOnBeforeThePlayersEyes) {
    const auto number = [] { return Scenes::FindObject("play")->Find("plate/level")->GetComponent<Text>()->GetText(); };
    Run(0.1);
    // The number is read from the button, so the test holds for whatever level the profile is at.
    const std::string before = number(), after = std::to_string(std::stoi(before) + 1);
    ProgressNode::GameProgressStats().LevelInChapter++;
    ProgressNode::completionCheckStruct.Set(true);
    EventsController::Fire(Game_Clear{true});
    // The progress has already gone up, but the button must keep the old number until the scene is
    // loaded. No frame runs in between, so the event alone changes the text.
    EXPECT_EQ(number(), before);
    EventsController::Fire(SceneLoadedEvent{});
    EXPECT_EQ(number(), after);
}

TEST_F(LevelScreenTest, AnActionBubbleGoesThroughItsStates) {
    HotelPlayer::StartLevel();
    auto& bubble = *GameUIController::Instance()->ActionBubbles->GetFromPool()->GetComponent<ActionBubbleView>();
    std::vector<int> states;
    int expired = 0;
    const auto show = [&](std::vector<BubbleState> list) {
        // The handlers refer to states and expired, which are shared by both shows: the counts go
        // on and are not set back.
        bubble.Init(&Scenes::FindObject("entrance")->Root(), nullptr, std::move(list), {}, Bind(nullptr, [&] { expired++; }), Bind(nullptr, [&](int state) { states.push_back(state); }), "");
    };
    show({{BubbleColor::Green, false, 5}, {BubbleColor::Yellow, false, 5}, {BubbleColor::Red, false, 5}});
    // The checks fall just before each change: 4.9, 9.9 and 14.9 seconds, with changes at 5, 10
    // and 15. At 15.2 the bubble has expired, once.
    Run(4.9);
    EXPECT_EQ(Colour(bubble), "bubble_calm");
    Run(5);
    EXPECT_EQ(Colour(bubble), "bubble_waiting");
    Run(5);
    EXPECT_EQ(expired, 0);
    Run(0.3);
    EXPECT_EQ(expired, 1);
    // The first state is reported too, not just the changes after it.
    EXPECT_THAT(states, testing::ElementsAre(0, 1, 2));
    Run(1);
    EXPECT_FALSE(bubble.Object().IsActive());

    // The same bubble is used again after it was gone. Its last state has no time of its own and
    // must stay, so 30 seconds later nothing has expired and the count is still 1 from before.
    show({{BubbleColor::Green, false, 5}, {BubbleColor::Red, true, 0}});
    Run(30);
    EXPECT_EQ(Colour(bubble), "bubble_urgent");
    EXPECT_EQ(expired, 1);
}

TEST(GoalCounterBar, RewardsPopUpBesideEachOther) {
    EXPECT_EQ(GoalCounterBar::PositionFromOrder(0, true), (Vec2{100, 50}));
    EXPECT_EQ(GoalCounterBar::PositionFromOrder(1, false), (Vec2{-25, 60}));
    // An order of 4 gives the zero vector instead of a place beside the bar.
    EXPECT_EQ(GoalCounterBar::PositionFromOrder(4, true), Vec2{});
    // Half of 5 is 2.5 and becomes 2, while half of 7 is 3.5 and becomes 4.
    EXPECT_EQ(GoalCounterBar::CountedValue(0, 5, 0.5f), 2);  // halves go to the even number
    EXPECT_EQ(GoalCounterBar::CountedValue(0, 7, 0.5f), 4);
    // A progress above 1 stops at the target: 3 + 6 * 2 would be 15, but 9 is shown.
    EXPECT_EQ(GoalCounterBar::CountedValue(3, 9, 2), 9);
}
