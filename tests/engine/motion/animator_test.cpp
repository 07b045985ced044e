/*
 * Drives an Animator and a ClipPlayer frame by frame over one controller written as JSON, and
 * reads the outcome from the scene objects and from a list of words. The calls within the clips
 * and the behaviours of the states write to that same list, so one comparison shows how clip calls
 * and state changes follow each other. Said() empties the list, so an expectation covers just what
 * was said since the one before it.
 */
#include "engine/motion/animator.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/motion/animator_controller.h"
#include "engine/motion/clip_player.h"
#include "world.h"

namespace {

// The clips reach glow and Say by name, as ":Chest.glow.a" and "method": "Say", so both stand in
// DESCRIBE; said is only read by the tests.
class Chest : public Component {
public:
    Color glow;
    std::vector<std::string> said;

    void Say(const std::string& word) { said.push_back(word); }

    DESCRIBE(Chest, (Component), (glow, Say))
};
REGISTER(Chest);

// Tells the chest when its state begins and ends.
class Tell : public StateBehaviour {
public:
    std::string name;
    // Never set back, so " at once" marks a state that was left before its behaviour had a single
    // Update.
    int updates = 0;

    void Enter(Animator& animator) override { animator.GetComponent<Chest>()->Say("in " + name); }
    void Update(Animator&, float) override { updates++; }
    void Exit(Animator& animator) override { animator.GetComponent<Chest>()->Say("out " + name + (updates ? "" : " at once")); }

    DESCRIBE(Tell, (StateBehaviour), (name))
};
REGISTER(Tell);

// A path before the colon names a child, and an empty one the animated object itself. "open" gives
// no length and gets that of its last key, 0.5. "after" counts in lengths of the clip, not in
// seconds: the test leaves "Open" little more than 0.55 s after entering it.
constexpr char controller[] = R"({
    "parameters": {"Open": "trigger", "Locked": false, "Coins": 0},
    "clips": {
        "idle": {"length": 1, "loop": true, "curves": {":Chest.glow.a": [[0, 0], [0.5, 1]]}, "calls": [{"at": 0.5, "method": "Say", "arguments": ["tick"]}]},
        "open": {"curves": {"lid:rotation": [[0, 0], [0.5, 90, "even"]], "coins:active": [[0, false], [0.25, true, "hold"]]},
                 "calls": [{"at": 0.5, "method": "Say", "arguments": ["open"]}]},
        "blink": {"length": 0.12, "calls": [{"at": 0.12, "method": "Say", "arguments": ["blink"]}]}
    },
    "states": {
        "Closed": {"clip": "idle", "behaviours": {"Tell": {"name": "closed"}}, "next": [{"to": "Open", "when": {"Open": true, "Locked": false}}]},
        "Open": {"clip": "open", "behaviours": {"Tell": {"name": "open"}}, "next": [{"to": "Gone", "when": {"Coins": ">2"}, "after": 1}]},
        "Gone": {"behaviours": {"Tell": {"name": "gone"}}}
    }
})";

}  // namespace

class AnimatorTest : public WorldTest {
protected:
    // The object is made by its member initialiser before this body runs, so it can already be the
    // parent. The children must bear these names, since the "open" clip looks for "lid" and
    // "coins".
    AnimatorTest() {
        WriteData("animators/chest.json", controller);
        SceneObject::Create("lid", &object);
        SceneObject::Create("coins", &object);
    }

    SceneObject& object = SceneObject::Create("chest");
    Chest& chest = object.AddComponent<Chest>();

    std::vector<std::string> Said() { return std::exchange(chest.said, {}); }
};

TEST_F(AnimatorTest, GoesThroughItsStates) {
    Animator& animator = object.AddComponent<Animator>();
    animator.controller = Assets::Load<AnimatorController>("animators/chest");
    RunFrame();
    EXPECT_EQ(animator.CurrentState(), "Closed");
    EXPECT_THAT(Said(), testing::ElementsAre("in closed"));

    // The clip is 1 s long and calls at 0.5, so two rounds tick at 0.5 and 1.5.
    Run(2);
    EXPECT_THAT(Said(), testing::ElementsAre("tick", "tick"));
    animator.SetBool("Locked", true);
    animator.SetTrigger("Open");
    // Unknown names of parameters and states are passed over without changing the state.
    animator.SetTrigger("no such name");
    animator.Play("no such state");
    RunFrame();
    EXPECT_EQ(animator.CurrentState(), "Closed");

    // The trigger set above is still waiting, so unlocking is enough to open the chest. Taking the
    // transition then uses it up, and GetBool("Open") is false again.
    animator.SetBool("Locked", false);
    RunFrame();
    EXPECT_EQ(animator.CurrentState(), "Open");
    EXPECT_FALSE(animator.GetBool("Open"));
    EXPECT_FALSE(object.Child("coins")->IsActiveSelf());
    // Half of the 0.5 s have passed, and "even" is at half of its 90 degrees there. The margin of
    // 1 allows for frames that don't fall exactly on 0.25.
    Run(0.25);
    EXPECT_NEAR(object.Child("lid")->LocalRotation(), 45, 1);
    Run(0.3);
    EXPECT_TRUE(object.Child("coins")->IsActiveSelf());
    EXPECT_EQ(object.Child("lid")->LocalRotation(), 90);
    EXPECT_THAT(Said(), testing::ElementsAre("out closed", "in open", "open"));

    animator.SetInteger("Coins", 3);
    RunFrame();
    EXPECT_EQ(animator.CurrentState(), "Gone");
    // Switching the object off leaves the state at once. "gone" was entered in the last frame and
    // not updated yet, hence "at once".
    object.SetActive(false);
    EXPECT_THAT(Said(), testing::ElementsAre("out open", "in gone", "out gone at once"));
    // Switching it on again starts from the beginning: the first state, and Coins back from 3 to
    // the 0 of the controller.
    object.SetActive(true);
    RunFrame();
    EXPECT_EQ(animator.CurrentState(), "Closed");
    EXPECT_EQ(animator.GetInteger("Coins"), 0);
}

TEST_F(AnimatorTest, MayRunWhileTheGameStands) {
    Animator& animator = object.AddComponent<Animator>();
    animator.controller = Assets::Load<AnimatorController>("animators/chest");
    Clock::SetScale(0);
    animator.Play("Open");
    Run(1);
    EXPECT_EQ(object.Child("lid")->LocalRotation(), 0);
    // With the clock's scale at 0 the second above moved nothing; from here on the animator
    // follows unscaled time, and 0.25 s bring the lid to half of its way.
    animator.unscaled = true;
    Run(0.25);
    EXPECT_NEAR(object.Child("lid")->LocalRotation(), 45, 1);
    animator.SkipToEnd();
    EXPECT_EQ(object.Child("lid")->LocalRotation(), 90);
    EXPECT_EQ(animator.ClipLength("open"), 0.5f);
    EXPECT_EQ(animator.ClipLength("no such clip"), 0);
}

TEST_F(AnimatorTest, SingleClipsPlayInTurn) {
    ClipPlayer& player = object.AddComponent<ClipPlayer>();
    player.clips = Assets::Load<AnimatorController>("animators/chest");
    // Once overrules the "loop" of "idle", which would otherwise go on for ever. "open" ends at
    // 0.5 and "idle" at 1.5, so the player has stopped by 1.55.
    player.wrap = ClipPlayer::Wrap::Once;
    player.Play("open");
    player.Queue("idle");
    Run(0.55);
    EXPECT_TRUE(player.IsPlaying("idle"));
    Run(1);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(chest.glow.a, 1);
    EXPECT_THAT(Said(), testing::ElementsAre("open", "tick"));
    // Sample puts the object into the pose of that moment without starting the clip.
    player.Sample("open", 0.25f);
    EXPECT_EQ(object.Child("lid")->LocalRotation(), 45);
    EXPECT_FALSE(player.IsPlaying());

    player.Play("blink");
    Run(0.2);
    EXPECT_THAT(Said(), testing::ElementsAre("blink")) << "at its very end, which has no exact number";
}

TEST_F(AnimatorTest, WrongDataIsNamed) {
    WriteData("animators/wrong.json", R"({"states": {"Closed": {"next": [{"to": "Opn"}]}}})");
    // FAIL() is reached only if the load returns. The message must lead to the place within the
    // data, not just to the file.
    try {
        Assets::Load<AnimatorController>("animators/wrong");
        FAIL() << "it was read";
    } catch (const DataError& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("wrong.json: states.Closed.next[0]: there is no state \"Opn\""));
    }
}
