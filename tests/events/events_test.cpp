/*
 * Checks who hears an event, in which order, and what happens to the list of subscribers when it
 * changes in the middle of a dispatch. Small listeners append their letters to one shared string,
 * which the tests compare with the expected order. Scripts of single characters drive subscribing,
 * firing and cleaning up, and a listener can run such a script itself while it is being called.
 * The later tests add components, scene loads and game time.
 */
#include <map>

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "events/while_enabled.h"
#include "world.h"

namespace {

struct Knock {};

std::string called;  // who heard the event, in order

// Hears events under a letter, and does something the first time.
class Hearer : public Tracked {
public:
    char letter = '?';
    std::function<void()> does;

    void OnKnock(const Knock&) {
        called += letter;
        // The action is taken out before it runs, so a nested event that reaches the same hearer
        // doesn't start it again.
        if (does) std::exchange(does, nullptr)();
    }
};

class Doorman : public Component {
public:
    virtual void OnKnock(const Knock&) { called += 'a'; }

protected:
    void Enabled() override { EventsController::Subscribe<&Doorman::OnKnock>(this); }

    DESCRIBE(Doorman, (Component), ())
};
REGISTER(Doorman);

class HeadDoorman : public Doorman {
public:
    void OnKnock(const Knock&) override { called += 'b'; }

protected:
    // Subscribes the same object through the base's method and through its own. Both lead to the
    // same override, which must still be called only once.
    void Enabled() override {
        Doorman::Enabled();
        EventsController::Subscribe<&HeadDoorman::OnKnock>(this);
    }

    DESCRIBE(HeadDoorman, (Doorman), ())
};
REGISTER(HeadDoorman);

class NightPorter : public Component {
    void OnKnock(const Knock&) { called += 'n'; }
    void OnReload() { called += 'r'; }

    void Enabled() override {
        SubscribeWhileEnabled<&NightPorter::OnKnock>(this);
        SubscribeWhileEnabled<ReloadSystem, &NightPorter::OnReload>(this);
    }
    // Fires while being disabled, to show that the porter's own subscription has already ended by
    // then.
    void Disabled() override { EventsController::Fire(Knock{}); }

    DESCRIBE(NightPorter, (Component), ())
};
REGISTER(NightPorter);

}  // namespace

class EventsTest : public WorldTest {
protected:
    EventsTest() {
        called.clear();
        // A map never moves its elements, which matters because the subscriptions point to the
        // hearers.
        for (const char letter : {'A', 'B', 'C', 'D'}) hearers[letter].letter = letter;
    }

    // "+A" subscribes A, "-A" unsubscribes it, "!" fires, "c" cleans up as every 10 seconds, "f" as after a scene load, "x" throws.
    void Do(const std::string& steps) {
        for (std::size_t i = 0; i < steps.size(); i++) {
            switch (steps[i]) {
                // The letter after the sign is used up here, so the loop goes on with the next
                // command.
                case '+': EventsController::Subscribe<&Hearer::OnKnock>(&hearers.at(steps[++i])); break;
                case '-': EventsController::Unsubscribe<&Hearer::OnKnock>(&hearers.at(steps[++i])); break;
                case '!': EventsController::Fire(Knock{}); break;
                case 'c': EventsController::CleanUp(); break;
                case 'f': EventsController::CheckHandlersOnLoad(); break;
                case 'x': throw std::runtime_error("x");
            }
        }
    }

    static std::string Subscribed() {
        std::string letters;
        // An empty entry belongs to a subscriber that no longer exists. The cast is only right
        // while the living subscribers to Knock are hearers.
        for (Tracked* watcher : EventsController::HandleOf<Knock>().Watchers()) letters += watcher ? static_cast<Hearer*>(watcher)->letter : '0';
        return letters;
    }

    void WriteScene(const std::string& name) { WriteData("scenes/" + name + ".json", R"({"objects": []})"); }

    std::map<char, Hearer> hearers;
};

// Runs each script from an empty list and compares the calls and the remaining subscribers. In the
// nested case A and B are called, B takes out A and fires again, which reaches B and C, and then
// the outer dispatch goes on to C: ABBCC.
TEST_F(EventsTest, CallsSubscribersByTheRules) {
    const struct {
        const char *what, *steps;
        std::map<char, std::string> does;  // when first called
        const char *called, *subscribed;
    } cases[] = {
        {"nobody listens", "!", {}, "", ""},
        {"subscribing twice is once", "+A+B+A!", {}, "AB", "AB"},
        {"unsubscribed", "+A+B-A!", {}, "B", "B"},
        {"coming back keeps the place", "+A+B-A-A+A!", {}, "AB", "AB"},
        {"coming back after a clean-up doesn't", "+A+B-Ac+A!", {}, "BA", "BA"},
        {"B takes out C", "+A+B+C!", {{'B', "-C"}}, "AB", "AB"},
        {"B takes out A", "+A+B+C!", {{'B', "-A"}}, "ABC", "BC"},
        {"B takes out itself", "+A+B+C!!", {{'B', "-B"}}, "ABCAC", "AC"},
        {"B takes C out and back in", "+A+B+C!", {{'B', "-C+C"}}, "ABC", "ABC"},
        {"B brings in D", "+A+B+C!", {{'B', "+D"}}, "ABCD", "ABCD"},
        {"nested, after taking out A", "+A+B+C!", {{'B', "-A!"}}, "ABBCC", "BC"},
        {"cleaning up inside moves nobody", "+A+B+C!", {{'B', "-Ac"}}, "ABC", "BC"},
        {"nor does the repair after a scene load", "+A+B+C!", {{'B', "-Af!f"}}, "ABBCC", "BC"},
        {"who throws ends the dispatch only", "+A+B+C!!", {{'B', "-Ax"}}, "ABBC", "BC"},
        {"a nested one too", "+A+B+C!!", {{'A', "!"}, {'B', "-Cx"}}, "AABAB", "AB"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        // Subscribers left from the case before would keep their old places and spoil the expected
        // order.
        Frame::Reset();
        called.clear();
        for (auto& [letter, hearer] : hearers) {
            hearer.does = nullptr;
            if (const auto found = one.does.find(letter); found != one.does.end()) hearer.does = [this, steps = found->second] { Do(steps); };
        }
        for (const char* step = one.steps; *step; step++) {
            try {
                // Hands over one command at a time, so an exception ends only that command and the
                // rest of the script still runs. The braces guarantee that the sign is read before
                // the pointer moves on to the letter.
                Do(*step == '+' || *step == '-' ? std::string{step[0], *++step} : std::string{*step});
            } catch (const std::runtime_error&) {
            }
        }
        EXPECT_EQ(called, one.called);
        EXPECT_EQ(Subscribed(), one.subscribed);
    }
}

TEST_F(EventsTest, AnOverriddenHandlerIsOneHandler) {
    SceneObject::Create("door").AddComponent<HeadDoorman>();
    EventsController::Fire(Knock{});
    EXPECT_EQ(called, "b");
}

TEST_F(EventsTest, ForgetsWhoIsGoneAfterTheNextSceneLoad) {
    WriteScene("Next");
    SceneObject& door = SceneObject::Create("door");
    door.AddComponent<Doorman>();
    Do("+A!");
    door.Destroy();
    RunFrame();
    Do("!");
    EXPECT_EQ(called, "aAA");
    // The door's entry is empty but keeps its place, and firing skips it. Only the scene load
    // removes it.
    EXPECT_EQ(Subscribed(), "0A");

    Scenes::Load("Next");
    RunFrame();
    Do("!");
    EXPECT_EQ(called, "aAAA");
    EXPECT_EQ(Subscribed(), "A");

    hearers.clear();
    // The first call finds the destroyed hearer, answers false and removes it, so the second finds
    // nothing to repair.
    EXPECT_FALSE(EventsController::HandleOf<Knock>().FixWatchers());
    EXPECT_TRUE(EventsController::HandleOf<Knock>().FixWatchers());
}

TEST_F(EventsTest, SomeHearOnlyWhileTheyAreEnabled) {
    SceneObject& porter = SceneObject::Create("porter");
    porter.AddComponent<NightPorter>();
    Do("!");
    // Both times the porter is switched off it fires a knock itself, and neither is heard.
    for (const bool isActive : {false, true, false}) porter.SetActive(isActive);
    Do("!");
    EXPECT_EQ(called, "n");
    porter.SetActive(true);
    // Reloading asks for this scene, so it has to exist although the test only looks at who is
    // called.
    WriteScene("GameStart");
    EventsController::Fire(ReloadSystem{});
    Do("!");
    EXPECT_EQ(called, "nrn");
}

TEST_F(EventsTest, ReloadLeadsToTheBootScene) {
    WriteScene("GameStart");
    EventsController::Fire(ReloadSystem{});
    // The scene changes in the next frame and not while the event is being fired.
    RunFrame();
    EXPECT_EQ(Scenes::ActiveName(), "GameStart");
}

TEST_F(EventsTest, CleansUpEveryTenSecondsOfGameTime) {
    Do("-A");
    EXPECT_FALSE(Scenes::FindObject("[EventHelper]")) << "there was nothing to unsubscribe from";
    Do("+A+B-A");
    EXPECT_EQ(&Scenes::FindObject("[EventHelper]")->Root(), Scenes::Lasting().roots.at(0));
    Clock::SetScale(0);
    Run(20);
    // Unsubscribing leaves A in the list until a clean-up, and with the clock at a standstill none
    // comes, even after 20 seconds.
    EXPECT_EQ(Subscribed(), "AB");
    Clock::SetScale(1);
    Run(9.9);
    EXPECT_EQ(Subscribed(), "AB");
    // Together this makes 10.2 seconds of game time, just past the first clean-up.
    Run(0.3);
    EXPECT_EQ(Subscribed(), "B");
}
