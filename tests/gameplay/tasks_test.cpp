// Tasks and animator states that connect trees with characters.

#include "engine/base/application.h"
#include "engine/core/templates.h"
#include "engine/motion/animator.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "gameplay/characters/personality.h"
#include "gameplay/movement/movement_controller.h"
#include "world.h"

// Runs small trees, written as JSON, on one object, so that a single task can be judged by the
// status its tree ends with.
class TaskTest : public WorldTest {
protected:
    // How a tree with this root stands after so long; none if it still runs.
    std::optional<TaskStatus> Try(const std::string& root, double seconds = 0.1) {
        // Both variables are declared up front so that any root can refer to $said and $more.
        asset = TreeAsset::FromText(R"({"variables": {"said": null, "more": null}, "root": )" + root + "}", "test");
        // The tree gets a bare pointer; the fixture keeps the asset, as tests go on running the
        // tree after Try returns.
        tree.SetExternal(asset.get());
        tree.Restart();
        Run(seconds);
        return tree.IsRunning() ? std::nullopt : std::optional(tree.Status());
    }

    SceneObject& object = SceneObject::Create("somebody");
    BehaviorTree& tree = object.AddComponent<BehaviorTree>();
    std::unique_ptr<TreeAsset> asset;
};

TEST_F(TaskTest, AnEventWaitsForTheTaskThatHeardIt) {
    // An empty result means that the tree still runs, which is not the same as Failure.
    EXPECT_FALSE(Try(R"({"ObserveEvent": ["expired", "$said"]})"));
    tree.SendEvent("expired", 3, 4);
    RunFrame();
    EXPECT_EQ(tree.Status(), TaskStatus::Success);
    EXPECT_EQ(tree.Variables().Get<int>("said"), 3);

    // It comes while the task doesn't run, and counts for the next time.
    EXPECT_FALSE(Try(R"({"Repeat": [{"Succeed": {"Race": [{"Wait": 0.1}, [{"ObserveEvent": "expired"}, "$more = 1"]]}}, {"Wait": 0.5}]})", 0.3));
    // One round is a race of 0.1 seconds and a wait of 0.5. The event comes at about 0.3, in the
    // wait; at 0.5 nothing has changed, and by 0.7 the second round has picked it up.
    tree.SendEvent("expired");
    Run(0.2);
    EXPECT_FALSE(tree.Variables().Get<bool>("more"));
    Run(0.2);
    EXPECT_TRUE(tree.Variables().Get<bool>("more"));
}

TEST_F(TaskTest, VersionsAreComparedNumberByNumber) {
    Application::SetVersion("1.10.0");
    // Compared as text, 1.10 would come before 1.9. The equal version below fails, so the
    // application has to be newer.
    EXPECT_EQ(Try(R"({"CheckAppVersion": "1.9.0"})"), TaskStatus::Success);
    EXPECT_EQ(Try(R"({"CheckAppVersion": "1.10.0"})"), TaskStatus::Failure);
    EXPECT_EQ(Try(R"({"CheckAppVersion": "1.11"})"), TaskStatus::Failure);
}

TEST_F(TaskTest, AMoodIsPlayedToItsEnd) {
    MovementController& movement = object.AddComponent<MovementController>();
    object.AddComponent<Personality>();
    // The animator sits on a child, while the tree and the movement that its state affects belong
    // to the parent.
    SceneObject& view = Instantiate("characters/tourist", &object);
    Animator& animator = *view.GetComponent<Animator>();
    int ends = 0;
    tree.AddHandler("emote-end", Bind(&tree, [&] { ends++; }));

    animator.SetTrigger("Happy");
    Run(0.2);
    EXPECT_EQ(animator.CurrentState(), "Happy");
    EXPECT_TRUE(movement.isStopped);
    // The whole length on top of the 0.2 seconds already run is past the end, however long the
    // animation is.
    Run(view.GetComponent<Puppet>()->AnimationLength("Happy") + 0.1);
    EXPECT_EQ(animator.CurrentState(), "Idle");
    EXPECT_FALSE(movement.isStopped);
    EXPECT_EQ(ends, 1);
}
