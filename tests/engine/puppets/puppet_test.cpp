/*
 * Checks the puppets at two levels. Some tests apply a movement straight to a PuppetPose, with no
 * frames involved; others let a Puppet play through frames and look at its pose, its tracks and
 * its events. The Listener is told when a movement is completed and answers by changing what plays
 * or by taking itself off the list. The last tests go through all characters of the PuppetBook and
 * compare their data with the drawings.
 */
#include "engine/puppets/puppet.h"

#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/json.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "world.h"

namespace {

class Listener : public Component {
public:
    int heard = 0;
    // Set by the fixture; both methods use it unasked, so it must be set before either is bound to
    // an event.
    Ref<Puppet> puppet;

    void Once() {
        heard++;
        // Takes itself off the list while that list is being called. Remove gets a newly made
        // Bind, so it must find the entry by object and method.
        puppet->Current(0)->completed.Remove(Bind<&Listener::Once>(this));
    }
    void Again() {
        heard++;
        // Starts the next movement from within the end of the old one, which is thereby replaced
        // during its own call.
        puppet->Play(0, "Happy_idle", true);
    }

    DESCRIBE(Listener, (Component), ())
};
REGISTER(Listener);

// A point under a foot, with the floor at 0 for one that stands.
struct Sole {
    float x, height;
};
// Gives heel and ball of one foot. x is scaled to hundredths of a scene unit, to be compared with
// the object's own way; height stays in units of the skeleton. The skeleton must have the foot,
// since the result of Find is used as an index unchecked.
std::array<Sole, 2> HeelAndBall(const PuppetCharacter& who, const PuppetPose& pose, const char* foot) {
    std::vector<Transform2D> standing, now;
    PuppetPose stand;
    // A pose needs an angle for each bone before a movement is applied to it.
    stand.angles.resize(who.skeleton->bones.size());
    who.FindPose("stand")->Apply(0, stand);
    const int bone = who.skeleton->Find(foot);
    stand.PlaceBones(*who.skeleton, standing);
    pose.PlaceBones(*who.skeleton, now);
    // The floor is at 0, so the height of the foot's bone in the standing pose is the distance
    // down to the sole.
    const float ankle = standing[bone].y;
    // The sole is reckoned in sizes of the ankle, so it fits feet of any size: with an ankle at 12
    // the heel is at -9 and the ball at 14, both 12 below the bone. The present transform of the
    // foot then carries them along.
    const Vec2 heel = now[bone].Apply({-9 * ankle / 12, -ankle}), ball = now[bone].Apply({14 * ankle / 12, -ankle});
    return {{{heel.x * who.scale, heel.y}, {ball.x * who.scale, ball.y}}};
}

}  // namespace

class PuppetTest : public WorldTest {
protected:
    SceneObject& object = SceneObject::Create("guest");
    Puppet& puppet = object.AddComponent<Puppet>();
    Listener& listener = object.AddComponent<Listener>();

    PuppetTest() { listener.puppet = &puppet; }
};

// Values of the tool with which the movements were drawn; there, angles turn with the clock and y goes down.
TEST_F(PuppetTest, MovesAsItWasDrawn) {
    const struct {
        const char *who, *movement;
        double time;
        const char* bone;
        float angle;
        Vec2 root;
        float stretch;
    } cases[] = {
        {"tourist", "Walk", 0.33, "leg_near", -40.479f, {0, 7.141f}, 0.9905f},
        {"tourist", "Walk", 5.12, "forearm_far", -18.324f, {0, 5.542f}, 0.9987f},
        {"veruvo", "Walk", 0.1, "head", -6.218f, {0, 9.720f}, 0.9890f},
        {"star", "Walk", 0.97, "leg_far", -60.298f, {0, 2.890f}, 0.9950f},
        {"owner", "Happy", 0.31, "arm_near", 94, {0, -16.080f}, 1.0216f},
        {"owner", "Happy", 9, "torso", -1.5f, {0, 0}, 1},
        {"gentleman", "Idle", 4.75, "head", 2.983f, {0.005f, 0.002f}, 1},
        {"cook", "Operating", 0.6, "hand_near", 103.140f, {0, 1}, 1},
        {"monkey", "Walk", 0.4, "tail", 8.116f, {0, 6.496f}, 1},
        {"cat", "Sit", 0.35, "head", 50, {0, 0}, 1.0198f},
        {"hostess", "Sit", 0.4, "shin_near", 60.677f, {0, 4.203f}, 1.0261f},
        {"bride", "Angry", 0.5, "forearm_near", -42.555f, {1.5f, -3.299f}, 1.0128f},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.who) + " " + one.movement);
        const PuppetCharacter& who = *PuppetBook::Find(one.who);
        PuppetPose pose;
        // Must come before Apply, as the movement writes into angles that exist.
        pose.angles.resize(who.skeleton->bones.size());
        who.Find(one.movement)->Apply(one.time, pose);
        // The sign turns the value to the tool's way of counting: -40.479 in the table is +40.479
        // in the pose. The same goes for root.y, but not for root.x.
        EXPECT_NEAR(-pose.angles[who.skeleton->Find(one.bone)], one.angle, 0.001f);
        EXPECT_NEAR(pose.root.x, one.root.x, 0.001f);
        EXPECT_NEAR(-pose.root.y, one.root.y, 0.001f);
        EXPECT_NEAR(pose.stretch, one.stretch, 0.0001f);
    }
}

// Whatever the speed, a foot that stands stays where it is: within 8 units of a figure of 200.
TEST_F(PuppetTest, FeetDoNotSlide) {
    for (const std::string& name : PuppetBook::Characters()) {
        const PuppetCharacter& who = *PuppetBook::Find(name);
        // Find gives a negative number for a bone that isn't there; characters without feet have
        // nothing to slide.
        if (who.skeleton->Find("foot_near") < 0) continue;
        SCOPED_TRACE(name);
        puppet.SetCharacter(name);
        puppet.Play(0, "Walk", true);
        for (const char* foot : {"foot_near", "foot_far"}) {
            std::array<Sole, 2> before{};
            float slid = 0, most = 0, place = object.Position().x * 100;
            for (int i = 0; i < 400; i++) {
                // The speed climbs from 0.004 to almost 0.016 a frame and falls back every 100
                // frames, so the steps must follow the way really covered, not the time.
                object.SetPosition({object.Position().x + 0.004f + 0.012f * static_cast<float>(i % 100) / 100, 0});
                RunFrame();
                const std::array<Sole, 2> now = HeelAndBall(who, puppet.Pose(), foot);
                // The figure's way in this frame, in hundredths like the soles; exchange keeps the
                // new place for the next round.
                const float step = object.Position().x * 100 - std::exchange(place, object.Position().x * 100);
                const int lower = before[0].height < before[1].height ? 0 : 1;  // the one that it stands on
                // The early frames are left out, also because before starts as zeros and would
                // pass for a standing foot. The same point has to be near the floor in both
                // frames.
                const bool stands = i > 20 && before[lower].height < 0.8f && now[lower].height < 0.8f;
                // A foot that holds goes back in the figure as far as the figure goes forward: -1
                // + 1 = 0. What is left over adds up while it stands, so slow sliding is found
                // too, and a lifted foot starts again at 0.
                slid = stands ? slid + now[lower].x - before[lower].x + step : 0;
                most = std::max(most, std::abs(slid));
                before = now;
            }
            EXPECT_LT(most, 8) << foot;
        }
    }
}

TEST_F(PuppetTest, TellsWhenAMovementEnds) {
    PuppetPlay* happy = puppet.Play(0, "Happy", false);
    ASSERT_TRUE(happy);
    const float length = happy->length;
    EXPECT_GT(length, 0.5f);
    EXPECT_EQ(length, puppet.AnimationLength("Happy"));
    happy->completed.Add(Bind<&Listener::Again>(&listener));
    // Stops 0.1 s before the end and then goes 0.1 s past it, so the one call must fall into the
    // second run.
    Run(length - 0.1);
    EXPECT_EQ(listener.heard, 0);
    Run(0.2);
    EXPECT_EQ(listener.heard, 1);
    EXPECT_EQ(puppet.Current(0)->name, "Happy_idle");

    puppet.Current(0)->completed.Add(Bind<&Listener::Once>(&listener));
    // A looping movement completes in each round. Once leaves the list at the first, so three
    // rounds add just one to heard.
    Run(puppet.Current(0)->length * 3);
    EXPECT_EQ(listener.heard, 2);

    // "Win" is replaced before its end, so its listener is never called and heard stays at 2. The
    // queued movement waits for "Lose", which took its place.
    puppet.Play(0, "Win", false)->completed.Add(Bind<&Listener::Again>(&listener));
    puppet.Play(0, "Lose", false);  // takes its place before it ends
    puppet.Queue(0, "Lose_idle", true);
    Run(puppet.AnimationLength("Lose") + 0.1);
    EXPECT_EQ(puppet.Current(0)->name, "Lose_idle");
    EXPECT_EQ(listener.heard, 2);

    EXPECT_FALSE(puppet.HasAnimation("Fly"));
    // An unknown movement gives null and leaves the current one playing.
    EXPECT_FALSE(puppet.Play(0, "Fly", true));
    EXPECT_EQ(puppet.Current(0)->name, "Lose_idle");
}

TEST_F(PuppetTest, HandsAreLaidOverTheBody) {
    // These indices hold only for the skeleton of "veruvo". No character is chosen in this test,
    // so the puppet must start as that one.
    const int arm = PuppetBook::Find("veruvo")->skeleton->Find("arm_near"), leg = PuppetBook::Find("veruvo")->skeleton->Find("leg_near");
    puppet.Play(0, "stand", false);
    puppet.Play(1, "TwoHands", true);
    Run(0.5);
    const PuppetPose carrying = puppet.Pose();
    // Track 1 lies over track 0 but moves only its own bones: the arm follows "TwoHands", while
    // the leg keeps the -3 of "stand".
    EXPECT_GT(carrying.angles[arm], 30);
    EXPECT_NEAR(carrying.angles[leg], -3, 0.1f);
    puppet.ClearTrack(1, 0.1f);
    RunFrame();
    EXPECT_GT(puppet.Pose().angles[arm], 10);  // sinks within 0.1 s
    Run(0.2);
    EXPECT_NEAR(puppet.Pose().angles[arm], -5.5f, 0.1f);
}

TEST_F(PuppetTest, ClothesAreSkins) {
    EXPECT_THAT(puppet.Skins(), testing::ElementsAre("Base", "black", "forestlake", "hermes", "underwater", "winter"));
    // Case doesn't matter, as the list has "hermes".
    EXPECT_TRUE(puppet.SetSkin("Hermes"));
    EXPECT_FALSE(puppet.SetSkin("pirate"));
    EXPECT_TRUE(puppet.SetSkin("Base"));
    puppet.SetCharacter("cat");
    // Play may succeed where HasAnimation says no, so the latter doesn't foretell a null.
    EXPECT_FALSE(puppet.HasAnimation("Angry"));
    EXPECT_TRUE(puppet.Play(0, "Angry", false));  // in her own way
    EXPECT_THROW(puppet.SetCharacter("dragon"), DataError);
}

TEST_F(PuppetTest, EveryDyeColoursSomething) {
    for (const std::string& name : PuppetBook::Characters()) {
        const PuppetCharacter& who = *PuppetBook::Find(name);
        std::string drawings;
        // The drawings are joined because a dye need not be in each part, only in one of them.
        for (const auto& [part, its] : who.parts) drawings += *Resources::ReadText(its.file, ".svg");
        // from is looked for as plain text, so it must be written just as in the drawing.
        for (const auto& [from, to] : who.dyes) EXPECT_NE(drawings.find(from), std::string::npos) << name << ": " << from;
    }
}

TEST_F(PuppetTest, EveryPartIsDrawn) {
    const Json animations = ParseJson(*Resources::ReadText("art/characters/animations", ".json"), "animations.json");
    for (const std::string& name : PuppetBook::Characters()) {
        SCOPED_TRACE(name);
        const PuppetCharacter& who = *PuppetBook::Find(name);
        for (const auto& [part, its] : who.parts) EXPECT_TRUE(Resources::Find(its.file, ".svg")) << its.file;
        for (const auto& [movement, json] : animations["animations"].items()) {
            // Drops what stands before the first slash. Without a slash, find gives npos, and npos
            // + 1 wraps round to 0, so the whole name is kept.
            const PuppetMovement* found = who.Find(movement.substr(movement.find('/') + 1));
            // The list is shared by all characters, and not each has every movement.
            if (!found) continue;
            for (const PuppetMovement::Change& change : found->changes) {
                for (const auto& [slot, thing] : change.look.things) EXPECT_TRUE(PuppetBook::FindThing(thing)) << movement << ": " << thing;
                // An empty mood needs no drawing; any other needs a part of its own, "eyes_" and
                // the mood.
                const bool hasFace = change.look.mood.empty() || who.parts.contains("eyes_" + change.look.mood);
                EXPECT_TRUE(hasFace) << movement << ": " << change.look.mood;
            }
        }
    }
}
