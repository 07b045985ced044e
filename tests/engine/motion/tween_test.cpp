/*
 * Builds tweens and sequences, lets a chosen time pass, and checks the values they leave and the
 * calls they make. Nearly all of them work on one Lamp: a fade moves its alpha, and bound calls
 * write words into its list, whose order shows the order of the timeline. A tween does nothing
 * until it is played, so each test builds first and then calls Play. Said() empties the list, so
 * later expectations start afresh.
 */
#include "engine/motion/tween.h"

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "world.h"

namespace {

// A thing that can be faded, counts, and writes down what it is told.
class Lamp : public Component {
public:
    float alpha = 1;
    int shown = 0;
    std::vector<std::string> said;

    void Say(const std::string& word) { said.push_back(word); }

    DESCRIBE(Lamp, (Component), ())
};
REGISTER(Lamp);

}  // namespace

class TweenTest : public WorldTest {
protected:
    SceneObject& object = SceneObject::Create("lamp");
    Lamp& lamp = object.AddComponent<Lamp>();

    // Binds the word to the lamp, for use wherever a tween takes a call.
    auto Say(std::string word) { return Bind<&Lamp::Say>(&lamp, std::move(word)); }
    std::vector<std::string> Said() { return std::exchange(lamp.said, {}); }
    // Fades in and says so: the light is at `alpha`, and `end` comes behind it.
    Sequence Show() {
        // Set while building, before Play, so the fade finds 0 when it starts. On the timeline it
        // runs until 0.5, where "lit" is said, and the interval puts "shown" at 1.
        lamp.alpha = 0;
        Sequence show;
        show.Append(Tween::Fade(&lamp, 1, 0.5f)).AppendCall(Say("lit")).AppendInterval(0.5f).OnComplete(Say("shown"));
        return show;
    }
};

TEST_F(TweenTest, RunsOnceItIsPlayed) {
    Tween fade = Tween::Fade(&lamp, 0, 1).With(Ease::Linear).OnComplete(Say("dark"));
    Run(1);
    EXPECT_EQ(lamp.alpha, 1);
    EXPECT_FALSE(fade.IsRunning());

    lamp.alpha = 0.8f;  // read when it starts, not when it was built
    fade.Play();
    EXPECT_TRUE(fade.IsRunning());
    Run(0.5);
    // Linear from 0.8 to 0, so half the time leaves 0.4.
    EXPECT_NEAR(lamp.alpha, 0.4f, 0.02f);
    Run(0.5);
    // One more frame, in case the two halves fall a little short of the full second.
    RunFrame();
    EXPECT_EQ(lamp.alpha, 0);
    EXPECT_FALSE(fade.IsRunning());
    EXPECT_THAT(Said(), testing::ElementsAre("dark"));
}

TEST_F(TweenTest, EndsInFourWays) {
    struct Case {
        const char* name;
        void (*end)(Sequence&);
        float alpha;
        std::vector<std::string> said;
    };
    // Both ways to complete jump to the final alpha, but only Complete makes the calls that were
    // still to come. Kill leaves the lamp where it is. That is 0.75 and not 0.5 after half of the
    // fade, because the default ease is fast at first.
    const Case cases[] = {
        {"complete", [](Sequence& show) { show.Complete(); }, 1, {"lit", "shown"}},
        {"complete silently", [](Sequence& show) { show.CompleteSilently(); }, 1, {}},
        {"kill", [](Sequence& show) { show.Kill(); }, 0.75f, {}},
        {"kill by id", [](Sequence&) { Tween::KillAll("show"); }, 0.75f, {}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        Sequence show = Show();
        show.Id("show").Play();
        Run(0.25);
        RunFrame();
        one.end(show);
        EXPECT_FALSE(show.IsRunning());
        EXPECT_NEAR(lamp.alpha, one.alpha, 0.04f);
        // Two more seconds would be enough for the whole show, so a sequence that went on in
        // secret would change alpha or say something.
        const float left = lamp.alpha;
        Run(2);
        EXPECT_EQ(lamp.alpha, left);
        EXPECT_EQ(Said(), one.said);
    }
}

TEST_F(TweenTest, TakesNoTimeWhereItHasNone) {
    // With a length of 0 the end value and the call both come within Play, without a frame in
    // between.
    Tween::Fade(&lamp, 0, 0).OnComplete(Say("dark")).Play();
    EXPECT_EQ(lamp.alpha, 0);
    EXPECT_THAT(Said(), testing::ElementsAre("dark"));
}

TEST_F(TweenTest, TheOutermostSequenceHasTheClock) {
    Sequence inner;
    // Neither setting counts once inner is part of real. If game time did, real would stand still
    // at scale 0; if the id did, KillAll would end it.
    inner.Append(Tween::Fade(&lamp, 0, 0.5f)).InGameTime().Id("inner");
    Sequence real, game;
    real.Append(inner).AppendCall(Say("real"));
    game.AppendInterval(0.5f).AppendCall(Say("game")).InGameTime();
    Clock::SetScale(0);
    real.Play();
    game.Play();
    Tween::KillAll("inner");  // not an id that counts
    Run(1);
    EXPECT_THAT(Said(), testing::ElementsAre("real"));
    Clock::SetScale(1);
    // game has waited at 0 all the while, so its 0.5 s only begin to pass now.
    Run(0.6);
    EXPECT_THAT(Said(), testing::ElementsAre("game"));
}

TEST_F(TweenTest, KeepsTheOrderOfItsTimeline) {
    Sequence steps;
    // Join starts with the step added last, here the call at 0.5, and the delay of 0.2 brings the
    // fade's start to 0.7. It lasts until 1.7, which becomes the end of the sequence and so the
    // place of the next AppendCall. Calls are made by their time, not in the order of adding.
    steps.AppendInterval(1).AppendCall(Say("1")).InsertCall(0.5f, Say("0.5")).Join(Tween::Fade(&lamp, 0, 1).Delay(0.2f).OnStart(Say("0.7")));
    steps.InsertCall(0, Say("0")).AppendCall(Say("1.7")).OnComplete(Say("end")).Play();
    Frame::Run(5);  // all at once
    RunFrame();
    EXPECT_THAT(Said(), testing::ElementsAre("0", "0.5", "0.7", "1", "1.7", "end"));
}

TEST_F(TweenTest, DiesWithItsTarget) {
    SceneObject& other = SceneObject::Create("other");
    Sequence steps;
    steps.Append(Tween::Fade(&lamp, 0, 0.2f)).Append(Tween::Scale(&other, 2, 0.5f)).AppendCall(Say("never")).Play();
    // The fade takes 0.2 s, so the scaling of other is under way at 0.4. Destroying that one
    // target ends the whole sequence, though the lamp still lives, and the call at 0.7 never
    // comes.
    Run(0.4);
    EXPECT_TRUE(steps.IsRunning());
    other.Destroy();
    Run(1);
    EXPECT_FALSE(steps.IsRunning());
    EXPECT_THAT(Said(), testing::IsEmpty());
}

TEST_F(TweenTest, WithoutAnObjectAStepOnlyTakesItsTime) {
    SceneObject* icon = nullptr;
    Sequence steps;
    // A target that is null from the start doesn't end the sequence, unlike one destroyed on the
    // way: the step still fills its 0.5 s, and the call follows.
    steps.Append(Tween::Scale(icon, 2, 0.5f)).AppendCall(Say("then")).Play();
    Run(0.4);
    EXPECT_THAT(Said(), testing::IsEmpty());
    Run(0.2);
    EXPECT_THAT(Said(), testing::ElementsAre("then"));
}

TEST_F(TweenTest, Repeats) {
    Sequence blink;
    blink.Append(Tween::Fade(&lamp, 0, 0.25f).With(Ease::Linear)).AppendCall(Say("blink")).AppendInterval(0.25f).Endless().Play();
    // A round takes 0.5 s and blinks at its middle, so 1.75 s hold four blinks: at 0.25, 0.75,
    // 1.25 and 1.75.
    Run(1.75);
    RunFrame();
    EXPECT_EQ(lamp.alpha, 0);
    Run(0.25);  // a new round, from where the first one began
    EXPECT_GT(lamp.alpha, 0.9f);
    EXPECT_THAT(Said(), testing::ElementsAre("blink", "blink", "blink", "blink"));
    // An endless sequence has no last round, so Complete finishes the current one, where the lamp
    // is dark.
    blink.Complete();
    EXPECT_EQ(lamp.alpha, 0);

    // Times counts single ways: two of them are there and back, 1 s in all.
    Tween::Scale(&object, 2, 0.5f).With(Ease::Linear).Times(2, Repeat::BackAndForth).Play();
    Run(0.5);
    EXPECT_NEAR(object.LocalScale().x, 2, 0.1f);
    Run(0.55);
    EXPECT_EQ(object.LocalScale(), (Vec2{1, 1}));
}

TEST_F(TweenTest, ItsCallsMayEndItOrPlayOthers) {
    Sequence first;
    first.AppendCall(Bind(&lamp, [&] {
        // Killed from within its own call. The next call lies at the same moment, and still must
        // not be made.
        first.Kill();
        Tween::Value(&lamp, [&] { return lamp.shown; }, [&](int value) { lamp.shown = value; }, 7, 0.1f).Play();
    })).AppendCall(Say("never")).Play();
    Run(0.2);
    EXPECT_EQ(lamp.shown, 7);
    EXPECT_THAT(Said(), testing::IsEmpty());

    Tween pulse = Tween::Fade(&lamp, 0, 0.1f);
    pulse.OnComplete(Bind(&lamp, [&] {
        lamp.said.push_back(pulse.IsRunning() ? "still running" : "over");
        // The tween counts as over before OnComplete is called, so completing it here doesn't call
        // this again; "over" is said once.
        pulse.Complete();
    })).Play();
    Run(0.2);
    EXPECT_THAT(Said(), testing::ElementsAre("over"));
}

TEST_F(TweenTest, FollowsAPathAtConstantSpeed) {
    // The stretches are unequal, about 2.2 and 5.4 in a straight line. Giving each the same time
    // would make the second more than twice as fast.
    const Vec2 points[] = {{0, 0}, {1, 2}, {6, 0}};
    Tween::Path(&object, points, 1).With(Ease::Linear).Play();
    // The first frame and the one after the loop are left out of the measuring, so that the start
    // and the end don't count as slow steps.
    RunFrame();
    std::vector<float> steps;
    for (int i = 0; i < 59; i++) {
        const Vec2 before = object.Position();
        RunFrame();
        steps.push_back(Distance(before, object.Position()));
    }
    const auto [least, most] = std::minmax_element(steps.begin(), steps.end());
    EXPECT_LT(*most - *least, 0.1f * *most);
    RunFrame();
    EXPECT_EQ(object.Position(), (Vec2{6, 0}));

    // A hair's breadth early is not before its start.
    Tween::Path(&object, points, 1).With(Ease::CubicOut).Delay(0.0500002f).Play();
    Run(0.05);
    EXPECT_EQ(object.Position(), (Vec2{6, 0}));
}

TEST_F(TweenTest, JumpsAndPunchesComeBack) {
    object.SetLocalPosition({3, 1});
    Sequence both;
    both.Append(Tween::Jump(&object, 2, 1)).Join(Tween::Punch(&object, {0.5f, 0.25f}, 1)).Play();
    Run(0.5);
    RunFrame();
    // Both are at their peak halfway: 1 + 2 = 3 for the height, 1 + 0.5 = 1.5 for the width. One
    // moves the place and the other the scale, so they can run together on one object.
    EXPECT_NEAR(object.LocalPosition().y, 3, 0.01f);
    EXPECT_NEAR(object.LocalScale().x, 1.5f, 0.01f);
    Run(0.6);
    EXPECT_EQ(object.LocalPosition(), (Vec2{3, 1}));
    EXPECT_EQ(object.LocalScale(), (Vec2{1, 1}));
}
