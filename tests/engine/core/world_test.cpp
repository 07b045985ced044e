/*
 * Checks the life of objects and components: when their hooks run, how scenes and templates are
 * read, what is said of wrong data and what is stored at the end. Witness writes its object's name
 * and the hook's into one global list. Heard takes that list and leaves it empty, so a comparison
 * covers what happened since the last one. Destroying an object and loading a scene wait for the
 * next frame, which is why tests call RunFrame before they look at the result.
 */
#include <fstream>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/core/world.h"
#include "world.h"

namespace {

// It lies outside the components because they still speak while they are being destroyed, when a
// list of their own would go with them.
std::vector<std::string> heard;  // what the hooks said, in order

class Witness : public Component {
public:
    Ref<Witness> friendOfMine;
    bool startsRoutine = false;

protected:
    void Wake() override { Say("wake"); }
    void Enabled() override {
        Say("enabled");
        // Runs Count up to its first wait, so "1" follows "enabled" inside the same call.
        if (startsRoutine) StartRoutine(Count());
    }
    void Start() override { Say("start"); }
    void Update() override { Say("update"); }
    // A Ref is false when it is unset or its target is gone, so the words tell whether the friend
    // is still there at this moment.
    void Disabled() override { Say(friendOfMine ? "disabled, friend there" : "disabled"); }
    void Destroyed() override { Say(friendOfMine ? "destroyed, friend there" : "destroyed"); }

private:
    void Say(const std::string& what) { heard.push_back(Name() + " " + what); }
    Routine Count() {
        for (int i = 1;; i++) {
            Say(std::to_string(i));
            co_await Seconds(0.1);
        }
    }

    DESCRIBE(Witness, (Component), (friendOfMine, startsRoutine))
};
REGISTER(Witness);

class Stumbler : public Component {
protected:
    void Update() override { throw std::runtime_error("stumbled"); }

    DESCRIBE(Stumbler, (Component), ())
};
REGISTER(Stumbler);

class Keeper : public Component {
protected:
    void ApplicationPaused(bool) override { StoredSettings::SetInt("paused", 1); }
    void ApplicationQuit() override { StoredSettings::SetInt("quit", 1); }

    DESCRIBE(Keeper, (Component), ())
};
REGISTER(Keeper);

}  // namespace

class ObjectsTest : public WorldTest {
protected:
    ObjectsTest() { heard.clear(); }

    std::vector<std::string> Heard() { return std::exchange(heard, {}); }
};

TEST_F(ObjectsTest, WakesInsideTheCallAndStartsLater) {
    SceneObject& parent = SceneObject::Create("parent");
    // Components added below an inactive parent stay silent. SetActive(true) then wakes and
    // enables one after the other before it returns.
    parent.SetActive(false);
    SceneObject::Create("a", &parent).AddComponent<Witness>();
    SceneObject::Create("b", &parent).AddComponent<Witness>();
    EXPECT_THAT(Heard(), testing::IsEmpty());
    parent.SetActive(true);
    EXPECT_THAT(Heard(), testing::ElementsAre("a wake", "a enabled", "b wake", "b enabled"));
    RunFrame();
    EXPECT_THAT(Heard(), testing::ElementsAre("a start", "b start", "a update", "b update"));
    parent.SetActive(false);
    parent.SetActive(true);
    RunFrame();
    // Switched on again, they neither wake nor start a second time.
    EXPECT_THAT(Heard(), testing::ElementsAre("a disabled", "b disabled", "a enabled", "b enabled", "a update", "b update"));
}

TEST_F(ObjectsTest, DestructionTakesEffectLaterAndLeavesNothing) {
    SceneObject& parent = SceneObject::Create("parent");
    Witness& above = parent.AddComponent<Witness>();
    const Ref<Witness> below = &SceneObject::Create("child", &parent).AddComponent<Witness>();
    above.friendOfMine = below;
    RunFrame();
    Heard();
    parent.Destroy();
    // The second call must add nothing: the hooks are heard once.
    parent.Destroy();
    EXPECT_TRUE(below && Scenes::FindFirst<Witness>());
    RunFrame();
    // Both are disabled before either is destroyed, so the parent's Ref to the child still holds
    // in its own Destroyed.
    EXPECT_THAT(Heard(), testing::ElementsAre("parent update", "child update", "parent disabled, friend there", "child disabled",
                                              "parent destroyed, friend there", "child destroyed"));
    EXPECT_FALSE(below);
    EXPECT_FALSE(Scenes::FindFirst<Witness>());
    EXPECT_THROW(below->Name(), std::logic_error);
}

TEST_F(ObjectsTest, SceneChange) {
    // "/y/z" starts at the scene's root and names an object that comes later in the file, so it
    // can be found only once the objects are there.
    WriteData("scenes/Two.json", R"({"objects": [
        {"name": "x", "components": {"Witness": {"friendOfMine": "/y/z"}}},
        {"name": "y", "children": [{"name": "z", "components": {"Witness": {}}}, {"name": "off", "active": false, "components": {"Witness": {}}}]}]})");
    SceneObject& old = SceneObject::Create("old");
    old.SetLocalPosition({2, 0});
    old.AddComponent<Witness>();
    SceneObject& lasting = SceneObject::Create("lasting", &old);
    lasting.AddComponent<Witness>();
    // Taken out from under old, it is not destroyed with it. Its place in the world was (2, 0),
    // which now becomes its local one.
    lasting.KeepOverScenes();
    EXPECT_EQ(lasting.LocalPosition(), (Vec2{2, 0})) << "it leaves its parent, but not its place";
    RunFrame();
    Heard();
    std::string loaded;
    Scenes::Loaded().Add(Bind(&lasting, [&](const std::string& name) { heard.push_back("loaded " + name); }));
    // The file is Two.json, yet "two" finds it, and listeners get the name as it was asked for.
    Scenes::Load("two");
    RunFrame();
    EXPECT_THAT(Heard(), testing::ElementsAre("old update", "lasting update", "old disabled", "old destroyed", "x wake", "x enabled", "z wake", "z enabled",
                                              "loaded two"));
    EXPECT_EQ(Scenes::FindFirst<Witness>()->friendOfMine->Name(), "z");
    // Four witnesses exist by now: lasting, x, z and the inactive one below y. Each of the two
    // searches leaves one of them out.
    EXPECT_EQ(Scenes::FindAll<Witness>().size(), 3u);
    EXPECT_EQ(Scenes::FindAllInScene<Witness>().size(), 3u);
    RunFrame();
    EXPECT_THAT(Heard(), testing::ElementsAre("x start", "z start", "lasting update", "x update", "z update"));
}

TEST_F(ObjectsTest, ASceneCanBeReadBeforeItIsLoaded) {
    WriteData("scenes/Two.json", R"({"templates": {"lamp": {"components": {"Witness": {}}}}, "objects": [{"name": "x", "from": "lamp"}]})");
    // This scene cannot be built, as its template is unknown. Read ahead but not loaded, it must
    // raise no error.
    WriteData("scenes/Wrong.json", R"({"objects": [{"name": "x", "from": "nowhere"}]})");
    for (const char* prepared : {"Two", "Wrong"}) {  // another one than is loaded changes nothing
        Scenes::Prepare(prepared);
        EXPECT_TRUE(Scenes::IsPreparing());
        Jobs::WaitForAll();
        RunFrame();
        EXPECT_FALSE(Scenes::IsPreparing());
        Scenes::Load("Two");
        RunFrame();
        EXPECT_TRUE(Scenes::FindFirst<Witness>());
        EXPECT_THAT(TakeErrors(), testing::IsEmpty());
    }
}

TEST_F(ObjectsTest, TemplatesAreCopiedWithTheirReferences) {
    // The template lamp is defined in the same file. "set" changes the bulb inside it but keeps
    // its friendOfMine, where ".." leads from the bulb to its parent, child.
    WriteData("templates/pair.json", R"({"components": {"Witness": {"friendOfMine": "child"}}, "children": [
        {"name": "child", "from": "lamp", "set": {"bulb": {"components": {"Witness": {"startsRoutine": true}}}}}],
        "templates": {"lamp": {"components": {"Witness": {}}, "children": [{"name": "bulb", "components": {"Witness": {"friendOfMine": ".."}}}]}}})");
    SceneObject& pair = Instantiate("Pair");
    EXPECT_EQ(pair.Name(), "pair(Clone)");
    EXPECT_EQ(pair.GetComponent<Witness>()->friendOfMine, pair.Child("child")->GetComponent<Witness>());
    // Copying a component copies its whole object. References inside it must lead to the copy's
    // own children, not to those of the first pair.
    Witness& copy = Instantiate(*pair.GetComponent<Witness>());
    EXPECT_EQ(copy.friendOfMine, copy.Object().Child("child")->GetComponent<Witness>());
    EXPECT_EQ(copy.Object().Find("child/bulb")->GetComponent<Witness>()->friendOfMine, copy.friendOfMine);
    EXPECT_TRUE(copy.Object().Find("child/bulb")->GetComponent<Witness>()->startsRoutine);
}

TEST_F(ObjectsTest, WrongDataSaysWhereAndWhat) {
    // An error spells out the way to the spot, such as wrong.a.components.Witnes for a component
    // of the child a.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"children": [{"name": "a", "components": {"Witnes": {}}}]})", "wrong.a.components.Witnes: there is no such component"},
        {R"({"components": {"Witness": {"friendOfMine": "b/c"}}})", "wrong.components.Witness.friendOfMine: \"b/c\" leads to nothing"},
        {R"({"components": {"Witness": {"friendOfMine": 3}}})", "wrong.components.Witness.friendOfMine: expected the name or path"},
        {R"({"components": {"Button": {"onClick": [{"object": ".", "method": "Sing"}]}}})", "wrong.components.Button.onClick[0].object: \".\" has no component"},
        {R"({"from": "nowhere"})", "from: there is no template \"nowhere\""},
        {R"({"positon": [1, 2]})", "wrong.positon: a node has no member of this name"},
    };
    for (const auto& [text, error] : cases) {
        WriteData("templates/wrong.json", text);
        // The cases share one file name, so a template remembered from the case before has to go.
        Templates::Forget();
        try {
            Instantiate("wrong");
            ADD_FAILURE() << text << " was read";
        } catch (const DataError& thrown) {
            EXPECT_THAT(thrown.what(), testing::HasSubstr(error));
            EXPECT_THAT(thrown.what(), testing::HasSubstr("templates/wrong.json: "));
        }
    }
    EXPECT_THROW(Instantiate("missing"), DataError);
}

TEST_F(ObjectsTest, AMistakeInOneHookLeavesTheOthersRunning) {
    SceneObject::Create("a").AddComponent<Stumbler>();
    SceneObject::Create("b").AddComponent<Witness>();
    // Time for two frames. The stumbler fails in both, so an error does not switch it off, and b,
    // which comes after it, still gets both updates.
    Run(0.04);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("a: Stumbler.Update: stumbled", "a: Stumbler.Update: stumbled"));
    EXPECT_THAT(Heard(), testing::ElementsAre("b wake", "b enabled", "b start", "b update", "b update"));
}

TEST_F(ObjectsTest, LastWordsAreKept) {
    SceneObject::Create("keeper").AddComponent<Keeper>();
    World::Pause(true);
    // No frame runs in between, so Pause itself has to call the hook and then write the settings.
    // A file that is not there reads as "" and fails the match.
    EXPECT_THAT(Files::Read(folder + "/settings.json").value_or(""), testing::HasSubstr("paused"));
    World::Quit();
    EXPECT_THAT(Files::Read(folder + "/settings.json").value_or(""), testing::HasSubstr("quit"));
}

TEST_F(ObjectsTest, RoutinesEndWithTheirObject) {
    SceneObject& object = SceneObject::Create("a");
    // Added while inactive, so that startsRoutine is set before Enabled looks at it.
    object.SetActive(false);
    object.AddComponent<Witness>().startsRoutine = true;
    object.SetActive(true);
    EXPECT_THAT(Heard(), testing::ElementsAre("a wake", "a enabled", "a 1"));
    Run(0.15);
    EXPECT_THAT(Heard(), testing::Contains("a 2"));
    object.SetActive(false);
    Heard();
    Run(0.5);
    EXPECT_THAT(Heard(), testing::IsEmpty());
    object.SetActive(true);
    // The count begins again at 1: the old routine had ended and was not merely held up.
    EXPECT_THAT(Heard(), testing::ElementsAre("a enabled", "a 1"));
}
