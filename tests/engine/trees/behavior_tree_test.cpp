/*
 * Runs small behaviour trees written as JSON text and checks them through their status, their
 * variables and a shared list of lines. The task types Act and Hear write to that list as they
 * start, end or receive an event, and Host offers methods that tree text can call. A typical test
 * parses its text with Asset(), puts it on a guest with Plant(), runs frames and reads the list
 * with HeardLine(), which also empties it. The first task starts in a frame after Plant(), so a
 * test can still set variables or send events before it.
 */
#include "engine/trees/behavior_tree.h"

#include "engine/core/frame.h"
#include "engine/core/templates.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "world.h"

namespace {

// Tasks are built from data and get no pointer to the test, so they and the handlers write to this
// one list. It outlives a single test, hence the clearing in the fixture's constructor.
std::vector<std::string> heard;

// Says when it starts and ends, and runs as long as it is told to.
class Act : public TreeTask {
public:
    std::string name;
    TreeValue<int> frames;  // -1: for ever

protected:
    void OnStart() override {
        left = frames.Get();
        heard.push_back(name);
    }
    // The count is tested before it is lowered: with 2 frames the updates give Running, Running,
    // Success, and with 0 the first update succeeds. From -1 it counts away from zero, so such a
    // task ends by an abort.
    TaskStatus OnUpdate() override { return left == 0 ? TaskStatus::Success : (left--, TaskStatus::Running); }
    // The child "hand" shows whether the object still has its children when the task ends. If a
    // tree were stopped after them, the line would change and the comparison in the test would
    // fail.
    void OnEnd() override { heard.push_back(name + (Object().Child("hand") ? " ends" : " ends without a hand")); }

private:
    int left = 0;

    // The order of the fields matters: a JSON list fills them from the left, so ["a", -1] sets
    // name and then frames, and a bare "a" sets name.
    DESCRIBE(Act, (TreeTask), (name, frames))
};

class Hear : public TreeTask {
public:
    TreeValue<std::string> eventName;
    TreeValue<Value> with;

protected:
    void OnStart() override {
        // The same task object may start again, for instance under a Repeat, and must not succeed
        // on an event from its earlier run.
        came = false;
        Tree().AddHandler(eventName.Get(), Bind<&Hear::Came>(this));
    }
    // Came() merely sets the flag. The tree moves on at the next update, not in the middle of
    // SendEvent().
    TaskStatus OnUpdate() override { return came ? TaskStatus::Success : TaskStatus::Running; }
    // The handler is taken off by an equal Bind, so method and object must be the same as in
    // OnStart(). This also runs on an abort, so no handler stays behind for a stopped task.
    void OnEnd() override { Tree().RemoveHandler(eventName.Get(), Bind<&Hear::Came>(this)); }

private:
    void Came(const TreeArguments& arguments) {
        came = true;
        heard.push_back(eventName.Get() + " came");
        // An event sent without arguments leaves the variable as it was; reading arguments[0]
        // would then be out of range.
        if (!arguments.empty()) with.Set(arguments[0]);
    }
    bool came = false;

    DESCRIBE(Hear, (TreeTask), (eventName, with))
};

// Runs another tree of its object to the end.
class RunTree : public TreeTask {
public:
    Ref<BehaviorTree> tree;

protected:
    void OnStart() override { tree->Run(); }
    // The inner tree's result becomes that of this task, so a failing inner tree fails the branch
    // it was called from.
    TaskStatus OnUpdate() override { return tree->Status(); }
    // Matters when the outer tree is aborted: the inner tree would otherwise go on running with
    // nobody waiting for it.
    void OnEnd() override { tree->Stop(); }

    DESCRIBE(RunTree, (TreeTask), (tree))
};

// The object that trees call by name. IsOpen and Seat show conditions, arguments and return
// values; Vanish, Blink and Strip destroy, restart or empty the very tree whose task is calling
// them.
class Host : public Component {
public:
    std::vector<std::string> calls;
    bool isOpen = false;

    bool IsOpen() const { return isOpen; }
    int Seat(Component* guest, const std::string& side) {
        calls.push_back(guest->Name() + " " + side);
        return 7;
    }
    void Vanish() { Object().Destroy(); }
    void Blink() {
        Object().SetActive(false);
        Object().SetActive(true);
    }
    // Finds the tree by the name that Plant() gives by default, so it works on trees planted
    // without a name of their own.
    void Strip() { BehaviorTree::Find(Object(), "Logic")->SetExternal(nullptr); }

    DESCRIBE(Host, (Component), (IsOpen, Seat, Vanish, Blink, Strip))
};

REGISTER(Act);
REGISTER(Hear);
REGISTER(RunTree);
REGISTER(Host);

}  // namespace

class TreeTest : public WorldTest {
protected:
    TreeTest() {
        heard.clear();
        // A Hear with an event that is not listed is a mistake in the tree, as the "rnig" case
        // below shows, so the names must be written before a tree is parsed.
        WriteData("trees/events.json", R"({"ring": "", "knock": ""})");
    }

    // An asset of a text that must be right.
    TreeAsset* Asset(const std::string& root, const std::string& variables = "{}") {
        // The counter gives each text of a test its own name; with a shared name, Load could not
        // tell them apart.
        const std::string name = "tree " + std::to_string(++assets);
        Assets::Add(TreeAsset::FromText(R"({"variables": )" + variables + R"(, "root": )" + root + "}", name), name);
        return Assets::Load<TreeAsset>(name);
    }

    // Runs from the next frame on.
    BehaviorTree& Plant(TreeAsset* asset, const std::string& name = "Logic", SceneObject* on = nullptr) {
        if (!on) {
            on = &SceneObject::Create("guest");
            // Act::OnEnd() looks for this child. A test that passes its own object must add the
            // hand itself if its Acts are to end with the plain "ends".
            SceneObject::Create("hand", on);
        }
        auto& tree = on->AddComponent<BehaviorTree>();
        tree.treeName = name;
        tree.SetExternal(asset);
        tree.Run();
        return tree;
    }

    static std::vector<std::string> Heard() { return std::exchange(heard, {}); }
    // Joins the lines with commas, so "a" and "a ends" become "a, a ends". Reading takes them out
    // of the list, and the next check sees just what came after.
    static std::string HeardLine() {
        std::string line;
        for (const std::string& one : Heard()) line += (line.empty() ? "" : ", ") + one;
        return line;
    }

    int assets = 0;
};

TEST_F(TreeTest, TasksRunAsTheirTreeSays) {
    // A plain list is a sequence, and children are updated in their order. In the race of two
    // sequences, a and b both wait 2 frames; a is updated first and ends, c starts and ends in the
    // same go, and the race is won, so b is cut off and d never starts.
    const struct {
        const char* root;
        const char* heard;
        TaskStatus status;
    } cases[] = {
        {R"([{"Act": "a"}, {"Act": "b"}])", "a, a ends, b, b ends", TaskStatus::Success},
        {R"([{"Act": "a"}, {"Fail": {"Act": "b"}}, {"Act": "c"}])", "a, a ends, b, b ends", TaskStatus::Failure},
        {R"({"Selector": [{"Fail": {"Act": "a"}}, {"Act": "b"}, {"Act": "c"}]})", "a, a ends, b, b ends", TaskStatus::Success},
        {R"({"Race": [{"Act": ["a", -1]}, {"Act": ["b", 2]}]})", "a, b, b ends, a ends", TaskStatus::Success},
        {R"({"Race": [[{"Act": ["a", 2]}, {"Act": "c"}], [{"Act": ["b", 2]}, {"Act": "d"}]]})", "a, b, a ends, c, c ends, b ends", TaskStatus::Success},
        {R"({"Parallel": [{"Act": ["a", 2]}, {"Act": ["b", 1]}]})", "a, b, b ends, a ends", TaskStatus::Success},
        {R"({"Parallel": [{"Act": ["a", -1]}, {"Fail": {"Act": ["b", 1]}}]})", "a, b, b ends, a ends", TaskStatus::Failure},
        {R"({"Repeat": 2, "do": {"Act": "a"}})", "a, a ends, a, a ends", TaskStatus::Success},
        {R"(["$n = 2", {"While": "$n > 0", "do": [{"Act": "a"}, "$n -= 1"]}])", "a, a ends, a, a ends", TaskStatus::Success},
        {R"([{"Succeed": {"Fail": {"Act": "a"}}}, {"Invert": {"Act": "b"}}, {"Act": "c"}])", "a, a ends, b, b ends", TaskStatus::Failure},
        {R"([{"Act": {"name": "a", "enabled": false}}, {"Act": "b"}])", "b, b ends", TaskStatus::Success},
        {R"([{"Repeat": 2, "do": {"Act": {"name": "a", "enabled": false}}}, {"Act": "b"}])", "b, b ends", TaskStatus::Success},
        {R"(["$n == 1", {"Act": "a"}])", "", TaskStatus::Failure},
        {R"(["$word = 'two words'", "$word == 'two words'", "$room == none", "$n != 3", "$n <= 0", {"Act": "a"}])", "a, a ends", TaskStatus::Success},
    };
    for (const auto& [root, expected, status] : cases) {
        BehaviorTree& tree = Plant(Asset(root, R"({"n": 0, "word": "", "room": null})"));
        // More frames than the longest case needs; a tree still running after them fails the next
        // check.
        for (int i = 0; i < 10; i++) RunFrame();
        EXPECT_FALSE(tree.IsRunning()) << root;
        EXPECT_EQ(tree.Status(), status) << root;
        EXPECT_EQ(HeardLine(), expected) << root;
    }
}

TEST_F(TreeTest, WaitsCountGameTime) {
    // The waits add up to between 0.5 + 1 = 1.5 and 0.5 + 2 = 2.5 seconds. The checks at 1.4 and
    // at 1.4 + 1.2 = 2.6 lie just outside, so they hold for any length in the range.
    BehaviorTree& tree = Plant(Asset(R"([{"Wait": "$pause"}, {"Wait": [1, 2]}])", R"({"pause": 0.5})"));
    Run(1.4);
    EXPECT_TRUE(tree.IsRunning());
    Run(1.2);
    EXPECT_FALSE(tree.IsRunning());
}

TEST_F(TreeTest, AnAbortEndsTheTasksWhileTheObjectIsWhole) {
    // Both Acts run for ever, so the destruction alone can end them, and the second step of the
    // first branch must never be reached.
    BehaviorTree& tree = Plant(Asset(R"({"Parallel": [[{"Act": ["a", -1]}, {"Act": "never"}], {"Act": ["b", -1]}]})"));
    int ends = 0;
    tree.ended.Add(Bind(nullptr, [&ends] { ends++; }));
    RunFrame();
    tree.Object().Destroy();
    RunFrame();
    EXPECT_EQ(HeardLine(), "a, b, a ends, b ends");
    EXPECT_EQ(ends, 1);
}

TEST_F(TreeTest, ARestartRestoresTheFirstValues) {
    for (const bool restores : {true, false}) {
        // The first run turns count from 5 into 6 and guests from 0 into 1, then stays in the
        // endless Act, so that Stop() finds it running.
        BehaviorTree& tree = Plant(Asset(R"(["$count += 1", "$guests += 1", {"Act": ["a", -1]}])", R"({"count": 0, "guests": 0, "Self": null})"));
        tree.restoreVariables = restores;
        tree.Variables().Set("Self", &tree.Object());
        // Set after Plant() but before the first frame, this 5 counts as the first value. A
        // restart goes back to it and not to the 0 of the asset.
        tree.Variables().Set("count", 5);
        RunFrame();
        EXPECT_EQ(tree.Variables().Get<int>("count"), 6);
        tree.Stop();
        EXPECT_EQ(tree.Variables().Get<int>("count"), 6) << "until it starts again";
        tree.Variables().Set("guests", 9);
        tree.Run();
        // Checked without a frame in between: Run() itself restores the value, and the tree has
        // not yet added 1 again.
        EXPECT_EQ(tree.Variables().Get<int>("count"), restores ? 5 : 6);
        EXPECT_EQ(tree.Variables().Get<int>("guests"), 9) << "what was written in between stays";
        EXPECT_EQ(tree.Variables().Get<Ref<SceneObject>>("Self"), &tree.Object());
    }
}

TEST_F(TreeTest, TwoTreesShareAVariable) {
    BehaviorTree& guest = Plant(Asset(R"({"Act": ["a", -1]})", R"({"Room": null})"));
    BehaviorTree& request = Plant(Asset(R"([{"WaitUntil": "$Room == 3"}, "$Room = 4"])", R"({"Room": null})"), "Routine 1", &guest.Object());
    // From here both trees hold the same variable. The request waits while Room is empty, sees the
    // 3 that the guest's side writes, and its own 4 can be read through the guest.
    request.Variables().Share("Room", *guest.Variables().Find("Room"));
    RunFrame();
    guest.Variables().Set("Room", 3);
    RunFrame();
    EXPECT_EQ(guest.Variables().Get<int>("Room"), 4);

    // Written as a whole number, it may still get a fraction.
    guest.Variables().Set("Room", 2.5F);
    EXPECT_EQ(guest.Variables().Get<float>("Room"), 2.5F);

    // A global one stands behind the tree's own.
    WriteData("trees/globals.json", R"({"pause": 3})");
    // This tree declares no variables, so $pause leads to the global one. The file with it has to
    // be there first, since a name that leads to nothing is a mistake when the text is parsed.
    BehaviorTree& reader = Plant(Asset(R"(["$pause == 5", "$pause = 6"])"));
    // The 5 replaces the 3 of the file after the tree was planted; the condition reads the
    // variable when it runs.
    TreeVariables::Global().Set("pause", 5);
    RunFrame();
    EXPECT_EQ(reader.Status(), TaskStatus::Success);
    EXPECT_EQ(TreeVariables::Global().Get<int>("pause"), 6);
}

TEST_F(TreeTest, AnAssetIsPutOnATreeAndTakenOff) {
    BehaviorTree& tree = Plant(nullptr, "Routine 1");
    EXPECT_FALSE(tree.IsRunning()) << "nothing to run";
    tree.Variables().Set("orderState", 1);
    // Kept to show that the asset adopts this variable: both the identity and the value 1 survive,
    // although the asset declares orderState with 0.
    const Ref<TreeVariable> state = tree.Variables().Find("orderState");

    tree.SetExternal(Asset(R"(["$orderState = 2", {"Hear": "ring"}])", R"({"orderState": 0, "GameArea": null})"));
    EXPECT_EQ(tree.Variables().Find("orderState"), state) << "the same one";
    EXPECT_EQ(state->Get<int>(), 1);
    EXPECT_EQ(tree.FindTasks<Hear>().size(), 1U) << "at once";
    // Added by code and not by a task, so it stays when the asset is taken off, while the handler
    // of Hear and the variable GameArea go.
    tree.AddHandler("ring", Bind(&tree, [] { heard.push_back("code heard"); }));
    // The Run() in Plant() had no asset to start, so the tree has to be started again.
    tree.Run();
    RunFrame();
    EXPECT_EQ(state->Get<int>(), 2);
    EXPECT_EQ(tree.FindRunningTasks<Hear>().size(), 1U);

    tree.SetExternal(nullptr);
    EXPECT_FALSE(tree.IsRunning());
    EXPECT_FALSE(tree.Variables().Has("GameArea"));
    tree.SendEvent("ring");
    EXPECT_EQ(HeardLine(), "code heard") << "the task's handler went with it";
}

TEST_F(TreeTest, EventsReachWhoeverWaitsForThem) {
    BehaviorTree& tree = Plant(Asset(R"([{"Hear": ["ring", "$who"]}, {"Hear": "knock"}, {"Act": "open"}])", R"({"who": null})"));
    // Sent after Run() but before the first Hear has added its handler; the event is kept for it,
    // with its argument.
    tree.SendEvent("ring", 42);
    RunFrame();
    EXPECT_EQ(HeardLine(), "ring came") << "sent before its first task";
    EXPECT_EQ(tree.Variables().Get<int>("who"), 42);
    RunFrame();

    // A handler that is added by another one hears the next event of the same call.
    tree.AddHandler("knock", Bind(&tree, [&tree] { tree.AddHandler("ring", Bind(&tree, [] { heard.push_back("new one heard"); })); }));
    tree.SendEvent("knock");
    tree.SendEvent("ring");
    // The first Hear has ended and removed its handler, so "ring" reaches the new handler alone.
    // The second has noted "knock", but "open" has to wait for the next frame.
    EXPECT_EQ(HeardLine(), "knock came, new one heard") << "the task itself waits for its turn";
    RunFrame();
    EXPECT_EQ(HeardLine(), "open, open ends");
}

TEST_F(TreeTest, ATaskRunsAnotherTree) {
    TreeAsset* walk = Asset(R"([{"Act": ["walk", 2]}, {"Fail": {"Act": "stumble"}}])");
    SceneObject& guest = SceneObject::Create("guest");
    SceneObject::Create("hand", &guest);
    BehaviorTree& movement = Plant(nullptr, "Movement", &guest);
    // Movement should run just when a RunTree task starts it, otherwise "walk" would be heard
    // before Logic asks for it.
    movement.startWhenEnabled = false;
    movement.SetExternal(walk);
    // The text "Movement" fills the Ref with the guest's tree of that name. That tree ends in
    // failure because of its Fail, and the Invert makes this a success, so the sequence gets to
    // "sit".
    BehaviorTree& logic = Plant(Asset(R"([{"Invert": {"RunTree": "Movement"}}, {"Act": "sit"}, {"RunTree": "Movement"}])"), "Logic", &guest);
    for (int i = 0; i < 6; i++) RunFrame();
    EXPECT_EQ(HeardLine(), "walk, walk ends, stumble, stumble ends, sit, sit ends, walk");
    // The second walk is still under way. Stopping Logic ends its RunTree, whose OnEnd() stops
    // Movement in turn.
    logic.Stop();
    EXPECT_EQ(HeardLine(), "walk ends");
}

TEST_F(TreeTest, TasksMayTakeTheirOwnTreeApart) {
    const struct {
        const char* method;
        const char* heard;
        bool runs;
    } cases[] = {
        {"Vanish()", "before, before ends, after, after ends", false},  // alive to the end of its frame
        {"Blink()", "before, before ends", true},
        {"Strip()", "before, before ends", false},
    };
    for (const auto& [method, expected, runs] : cases) {
        // Call takes the bare method name, so the two brackets are cut off: "Vanish()" has 8
        // characters, of which 6 are kept.
        BehaviorTree& tree = Plant(Asset(std::string(R"([{"Act": "before"}, {"Call": {"method": ")") + std::string(method, strlen(method) - 2) + R"("}}, {"Act": "after"}])"));
        // After Vanish() the object is gone once the frame is over, and the plain reference
        // dangles. The Ref turns empty instead and has to be tested before each use.
        const Ref<BehaviorTree> ref = &tree;
        tree.Object().AddComponent<Host>();
        RunFrame();
        EXPECT_EQ(HeardLine(), expected) << method;
        EXPECT_EQ(ref && ref->IsRunning(), runs) << method;
        // Blink() leaves a tree that would run again in the next case. Its guest is destroyed, a
        // frame lets that happen, and the lines from this are thrown away.
        if (ref) ref->Object().Destroy();
        RunFrame();
        Heard();
    }
}

TEST_F(TreeTest, SwitchedOffBeforeItsFirstTaskItNeverRan) {
    BehaviorTree& tree = Plant(Asset(R"({"Act": ["a", -1]})"));
    int starts = 0, ends = 0;
    tree.started.Add(Bind(nullptr, [&] { starts++; }));
    tree.ended.Add(Bind(nullptr, [&] { ends++; }));
    // The tree was told to run but has had no frame, so neither event may fire, not even the one
    // for its end.
    tree.Object().SetActive(false);
    RunFrame();
    EXPECT_EQ(starts + ends, 0);
    tree.Object().SetActive(true);
    RunFrame();
    tree.Pause();
    RunFrame();
    // Goes on after the pause and does not start afresh: "a" is heard once and starts stays at 1.
    tree.Run();
    RunFrame();
    EXPECT_EQ(HeardLine(), "a");
    // Switching off ends the tree at once; the checks follow without another frame.
    tree.Object().SetActive(false);
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(ends, 1);
}

TEST_F(TreeTest, TreesCallWhatClassesDescribe) {
    SceneObject& desk = SceneObject::Create("desk");
    auto& host = desk.AddComponent<Host>();
    // The text holds a bracket followed by a quote, which would close a plain raw string, hence
    // the ~ in the delimiter. The quoted 'left, back' must arrive as one argument despite its
    // comma.
    BehaviorTree& tree = Plant(Asset(R"~([{"Invert": "$desk.IsOpen()"}, "$seat = $desk.Seat($Self, 'left, back')", "Host.Seat($Self, right)", {"SetActive": [false, "$desk"]}])~",
                                     R"({"desk": null, "Self": null, "seat": 0})"));
    tree.Variables().Set("desk", &desk);
    // Seat() takes a Component*, and the tree is one; its Name() gives "guest" in the recorded
    // calls.
    tree.Variables().Set("Self", &tree);
    RunFrame();
    EXPECT_EQ(tree.Status(), TaskStatus::Success);
    EXPECT_THAT(host.calls, testing::ElementsAre("guest left, back", "guest right"));
    EXPECT_EQ(tree.Variables().Get<int>("seat"), 7);
    EXPECT_FALSE(desk.IsActive());
}

TEST_F(TreeTest, TreesFindObjectsByTheirPath) {
    SceneObject& hotel = SceneObject::Create("Hotel");
    SceneObject& lamp = SceneObject::Create("lamp", &hotel);
    // A path with a leading slash starts at the top of the scene, while "hand" is looked up from
    // the tree's own object.
    WriteData("trees/switch.json", R"({"variables": {"lamp": {"SceneObject": "/Hotel/lamp"}}, "root": [{"SetActive": [false, "$lamp"]}, {"SetActive": [false, "hand"]}]})");
    BehaviorTree& tree = Plant(Assets::Load<TreeAsset>("trees/switch"));
    RunFrame();
    EXPECT_FALSE(lamp.IsActive());
    EXPECT_FALSE(tree.Object().Child("hand")->IsActive());
}

TEST_F(TreeTest, ATaskThatStumblesHasFailed) {
    BehaviorTree& tree = Plant(Asset(R"~({"Selector": ["$desk.Seat(1, left)", {"Act": "b"}]})~", R"~({"desk": null})~"));
    // The guest has no Host, so the call cannot be made. This counts as a failed task, the
    // Selector tries its next child, and the error is reported with object, tree and task.
    tree.Variables().Set("desk", &tree.Object());
    RunFrame();
    EXPECT_EQ(HeardLine(), "b, b ends");
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::StartsWith("guest: Logic: Call: guest has no component with a method Seat")));
}

TEST_F(TreeTest, MistakesInTreesAreNamedWithTheirPlace) {
    // The subtrees a to h hold no circle, but each of the first seven names the next one four
    // times, which makes 4^7 = 16384 copies of h. This is why their number has a limit besides the
    // check for a subtree that holds itself.
    const struct {
        const char* tree;
        const char* error;
    } cases[] = {
        {R"({"root": [{"Wiat": 1}]})", R"(root.Sequence[0].Wiat: there is no "Wiat"; there is Wait)"},
        {R"({"root": ["Jump"]})", R"(there is no "Jump")"},
        {R"({"root": {"Wait": {"second": 1}}})", "root.Wait.second: Wait has no field of this name; it has seconds"},
        {R"({"root": {"Wait": "$pause"}})", R"(root.Wait.seconds: "$pause" leads to nothing)"},
        {R"({"root": "$count += 1"})", R"("$count" leads to nothing)"},
        {R"({"variables": {"n": 0}, "root": {"SetVar": {"variable": "n", "value": 1}}})", R"("n" leads to nothing)"},
        {R"({"root": {"Hear": "rnig"}})", R"(there is no event "rnig")"},
        {R"~({"root": "Dance()"})~", "there is no method Dance"},
        {R"~({"root": "Host.IsOpen(3)"})~", "IsOpen that data may call with 1 arguments"},
        {R"~({"root": {"While": "IsOpen()"}})~", "expected a condition"},
        {R"({"root": {"While": "$a", "do": [{"Succeed": "Jump"}]}})", "root.While.do.Sequence[0].Succeed.Jump: "},
        {R"({"root": "a", "subtrees": {"a": ["a"]}})", "does a subtree hold itself?"},
        {R"({"root": "a", "subtrees": {"a": ["b", "b", "b", "b"], "b": ["c", "c", "c", "c"], "c": ["d", "d", "d", "d"], "d": ["e", "e", "e", "e"],
                                     "e": ["f", "f", "f", "f"], "f": ["g", "g", "g", "g"], "g": ["h", "h", "h", "h"], "h": []}})", "too many tasks"},
        {R"({"variables": {}})", "a tree needs a \"root\""},
        {R"({"root": [], "varables": {}})", "a tree has"},
    };
    for (const auto& [tree, error] : cases) {
        WriteData("trees/wrong.json", tree);
        Frame::Reset();
        // File name and message must stand in the same entry, so a fitting message about another
        // file does not count.
        EXPECT_THAT(TreeAsset::CheckAll(), testing::Contains(testing::AllOf(testing::HasSubstr("trees/wrong.json: "), testing::HasSubstr(error)))) << tree;
        // CheckAll() collects mistakes as text, whereas parsing a single tree throws at them.
        EXPECT_THROW(TreeAsset::FromText(tree, "level"), DataError);
    }
    WriteData("trees/wrong.json", R"({"root": [{"Wiat": 1}, {"Wait": 1}, "Jump"]})");
    Frame::Reset();
    // The check goes on after a mistake and reports in the order of the file; the correct Wait
    // between the two adds nothing.
    EXPECT_THAT(TreeAsset::CheckAll(), testing::ElementsAre(testing::HasSubstr("Wiat"), testing::HasSubstr("Jump"))) << "all of them";
}
