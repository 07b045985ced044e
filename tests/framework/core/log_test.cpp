/*
 * Logs from senders of several kinds and compares the lines that come out. A component adds a
 * second line with the path to its object, a task in a behavior tree also gives the tree and its
 * own name, and other senders have just their type or the given name in brackets.
 */
#include "framework/core/log.h"

#include <map>

#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "world.h"

namespace {
class Lamp : public Component {
    DESCRIBE(Lamp, (Component), ())
};
REGISTER(Lamp);
class Bulb : public Tracked {};

class SwitchLight : public TreeTask {
protected:
    void OnStart() override { Log::Info(this, "click"); }

    DESCRIBE(SwitchLight, (TreeTask), ())
};
REGISTER(SwitchLight);
}  // namespace

class GameLogTest : public WorldTest {};

TEST_F(GameLogTest, NamesTheSenderAndItsPlace) {
    SceneObject& room = SceneObject::Create("room");
    Lamp& lamp = SceneObject::Create("lamp", &room).AddComponent<Lamp>();
    Log::Info(&lamp, "on");
    // The scene's name leads the path from here on; in the line before, the path began with room.
    Scenes::Active().name = "Hotel_01";
    Log::Warning(&lamp, "off");
    const Bulb bulb;
    Log::Error(&bulb, "broken");
    Log::Info<Bulb>("new");
    Log::Info("Cellar", "dark");
    EXPECT_THAT(lines, testing::ElementsAre("[Lamp] on\nat room/lamp", "[Lamp] off\nat Hotel_01/room/lamp", "[Bulb] broken", "[Bulb] new", "[Cellar] dark"));
    // Of the three kinds used here, Error alone counts as an error; the warning doesn't.
    EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
}

TEST_F(GameLogTest, SaysInWhichTreeATaskStands) {
    const std::unique_ptr<TreeAsset> asset = TreeAsset::FromText(R"({"root": "SwitchLight"})", "test");
    BehaviorTree& tree = SceneObject::Create("guest").AddComponent<BehaviorTree>();
    // Stands in the path between the object and the task.
    tree.treeName = "Logic";
    tree.SetExternal(asset.get());
    tree.Run();
    RunFrame();
    EXPECT_THAT(lines, testing::ElementsAre("[SwitchLight] click\nat guest/Logic/SwitchLight"));
}

TEST_F(GameLogTest, WritesADictionaryInOneLine) {
    using Dictionary = std::map<std::string, std::string>;
    EXPECT_EQ(Log::GetDictLog(Dictionary{}), "");
    EXPECT_EQ(Log::GetDictLog(Dictionary{{"a", "1"}, {"b", "2"}}), "a = 1, b = 2");
}
