// A day in a very small hotel: a director lets guests in, guests check in and leave, and a clerk serves them.

#include <sstream>

#include "app/script_player.h"
#include "engine/core/clock.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/trees/tree_asset.h"
#include "world.h"

namespace {

// Filled by the ToyDiary tasks of all guests, so its order shows how their trees interleave.
std::vector<std::string> diary;

// The queue between guests and clerk. Guests add and remove themselves through their check_in
// tree. Leave() does nothing for a guest who is not in line, so one whose patience ends before
// joining may call it too.
class ToyDesk : public Component {
public:
    std::vector<Ref<SceneObject>> line;

    void Join(SceneObject* guest) { line.push_back(guest); }
    void Leave(SceneObject* guest) { std::erase(line, Ref<SceneObject>(guest)); }

    DESCRIBE(ToyDesk, (Component), (Join, Leave))
};

// The clerk's tree calls these in turn: it waits for HaveAnyTask(), notes the guest with
// GetNextTask(), walks, and then calls Serve(). The clerk never shortens the line; the guest
// leaves it on hearing "suite-ready".
class ToyClerk : public Component {
public:
    Ref<ToyDesk> desk;

    bool HaveAnyTask() const { return !desk->line.empty(); }
    // front() needs a line that is not empty, so the tree has to ask HaveAnyTask() before this
    // step.
    void GetNextTask() { BehaviorTree::Find(Object(), "Logic")->Variables().Set("NextGuest", desk->line.front()); }
    void Serve(SceneObject* guest) { BehaviorTree::Find(*guest, "Routine")->SendEvent("suite-ready", &Object()); }

    DESCRIBE(ToyClerk, (Component), (desk, HaveAnyTask, GetNextTask, Serve))
};

class ToyAdmitGuest : public TreeTask {
public:
    // Not reset when the task starts, so the count lasts through the director's Repeat.
    int left = 3;

protected:
    TaskStatus OnUpdate() override {
        // The count is lowered after the comparison: 3 becomes 2 and names "guest 1", the last one
        // leaves 0 and names "guest 3". From then on the task keeps running, which holds the
        // director's loop here.
        if (left-- <= 0) return TaskStatus::Running;  // the pool is empty
        SceneObject& guest = Instantiate("guest");
        guest.SetName("guest " + std::to_string(3 - left));
        // The template's tree has an empty Self. It must be set before the guest's ToyOrder
        // starts, which hands this variable on to the request.
        BehaviorTree::Find(guest, "Logic")->Variables().Set("Self", &guest);
        return TaskStatus::Success;
    }

    DESCRIBE(ToyAdmitGuest, (TreeTask), (left))
};

// Runs the Movement tree of its own object and takes over its result. The trees are used without a
// test for null, so guest and clerk both need one of that name.
class ToyWalk : public TreeTask {
protected:
    void OnStart() override { BehaviorTree::Find(Object(), "Movement")->Run(); }
    TaskStatus OnUpdate() override { return BehaviorTree::Find(Object(), "Movement")->Status(); }
    void OnEnd() override { BehaviorTree::Find(Object(), "Movement")->Stop(); }

    DESCRIBE(ToyWalk, (TreeTask), ())
};

// Runs a request's own tree on the guest, as long as its patience lasts.
class ToyOrder : public TreeTask {
public:
    Ref<TreeAsset> request;
    float patience = 2;

protected:
    void OnStart() override {
        end = Clock::Now() + patience;
        Routine().SetExternal(request);
        // The request has its own empty Self; sharing puts the guest's variable in its place. It
        // comes before Run() so that the first "$Self" in the request already finds the guest.
        Routine().Variables().Share("Self", *Tree().Variables().Find("Self"));
        Routine().Run();
    }
    TaskStatus OnUpdate() override {
        // Sent at every update past the deadline, but it does not end the order by itself. The
        // request hears it, leaves the line, writes "is angry" and fails, and that failure is what
        // this task returns.
        if (Clock::Now() > end) Routine().SendEvent("expired");
        return Routine().Status();
    }
    // Taking the asset off stops a request that is still running and frees the Routine tree for
    // the next one.
    void OnEnd() override { Routine().SetExternal(nullptr); }

private:
    BehaviorTree& Routine() const { return *BehaviorTree::Find(Object(), "Routine"); }
    double end = 0;

    DESCRIBE(ToyOrder, (TreeTask), (request, patience))
};

class ToyHear : public TreeTask {
public:
    std::string eventName;

protected:
    void OnStart() override {
        // The clerk and the director work in loops, and a task that starts again must wait for a
        // new event.
        came = false;
        Tree().AddHandler(eventName, Bind<&ToyHear::Came>(this));
    }
    TaskStatus OnUpdate() override { return came ? TaskStatus::Success : TaskStatus::Running; }
    void OnEnd() override { Tree().RemoveHandler(eventName, Bind<&ToyHear::Came>(this)); }

private:
    void Came() { came = true; }
    bool came = false;

    DESCRIBE(ToyHear, (TreeTask), (eventName))
};

class ToyDiary : public TreeTask {
public:
    std::string what;

protected:
    TaskStatus OnUpdate() override {
        diary.push_back(Object().Name() + " " + what);
        return TaskStatus::Success;
    }

    DESCRIBE(ToyDiary, (TreeTask), (what))
};

REGISTER(ToyDesk);
REGISTER(ToyClerk);
REGISTER(ToyAdmitGuest);
REGISTER(ToyWalk);
REGISTER(ToyOrder);
REGISTER(ToyHear);
REGISTER(ToyDiary);

// Pairs of a path without its ending and the text for it. In the guest's tree the first three
// steps stand in a Succeed: if check_in fails, "arrived" and the rests are skipped, yet the guest
// still walks out. The Routine tree has no asset here, because ToyOrder puts one on it.
constexpr const char* HotelFiles[][2] = {
    {"trees/events", R"~({"level-started": "", "suite-ready": "", "expired": ""})~"},
    {"trees/globals", R"~({"OrderGuestCooldown": 1.0})~"},
    {"trees/walk", R"~({"root": {"Wait": 0.2}})~"},
    {"trees/director", R"~({"root": [{"ToyHear": "level-started"}, {"Repeat": ["ToyAdmitGuest", {"Wait": "$OrderGuestCooldown"}]}]})~"},
    {"trees/guest", R"~({
        "variables": {"Self": null, "RequestCount": 2},
        "root": [
            {"Succeed": [
                {"ToyOrder": {"request": "trees/check_in"}},
                {"ToyDiary": "arrived"},
                {"While": "$RequestCount > 0", "do": [{"Wait": 0.1}, {"ToyDiary": "rests"}, "$RequestCount -= 1"]}
            ]},
            "ToyWalk",
            {"ToyDiary": "left"},
            {"SetActive": false}
        ]})~"},
    {"trees/check_in", R"~({
        "variables": {"Self": null},
        "root": {"Race": [
            [{"ToyHear": "expired"}, "ToyDesk.Leave($Self)", {"ToyDiary": "is angry"}, {"Fail": []}],
            ["ToyWalk", "ToyDesk.Join($Self)", {"ToyHear": "suite-ready"}, "ToyDesk.Leave($Self)"]
        ]}})~"},
    {"trees/clerk", R"~({
        "variables": {"NextGuest": null},
        "root": {"Repeat": [{"WaitUntil": "HaveAnyTask()"}, "GetNextTask()", {"Succeed": "ToyWalk"}, "Serve($NextGuest)", {"Wait": 0.1}]}})~"},
    {"templates/guest", R"~({"components": {
        "BehaviorTree": {"treeName": "Logic", "external": "trees/guest"},
        "BehaviorTree 2": {"treeName": "Movement", "external": "trees/walk", "startWhenEnabled": false},
        "BehaviorTree 3": {"treeName": "Routine"}}})~"},
    {"scenes/hotel", R"~({"objects": [
        {"name": "director", "components": {"BehaviorTree": {"treeName": "MainTree", "external": "trees/director"}}},
        {"name": "desk", "components": {"ToyDesk": {}}},
        {"name": "clerk", "components": {
            "ToyClerk": {"desk": "/desk"},
            "BehaviorTree": {"treeName": "Logic", "external": "trees/clerk"},
            "BehaviorTree 2": {"treeName": "Movement", "external": "trees/walk", "startWhenEnabled": false}}}]})~"},
};

}  // namespace

using TreesTest = WorldTest;

TEST_F(TreesTest, RunASmallHotel) {
    for (const auto& [path, text] : HotelFiles) WriteData(std::string(path) + ".json", text);
    EXPECT_THAT(TreeAsset::CheckAll(), testing::IsEmpty());
    Scenes::Load("hotel");
    Run(1);
    EXPECT_THAT(std::exchange(diary, {}), testing::IsEmpty()) << "the director waits for the level";

    BehaviorTree::Find(*Scenes::FindObject("director"), "MainTree")->SendEvent("level-started");
    // With a cooldown of 1 second the guests come at about 0, 1 and 2 seconds, so the third has
    // just joined the line.
    Run(2.5);
    std::ostringstream output;
    // Catches the clerk on the way to guest 3: Logic is inside ToyWalk, and Movement is in the
    // Wait that the walk consists of.
    ScriptPlayer(output).Run("tree clerk");
    EXPECT_EQ(output.str(), "clerk: Logic (clerk)\n  Repeat\n    Sequence\n      Succeed\n        ToyWalk\n"
                            "clerk: Movement (walk)\n  Wait seconds=0.2\n");
    Scenes::FindObject("clerk")->SetActive(false);  // too early: the last guest waits in vain
    // Long enough for the rest of the 2 seconds of patience and the 0.2 seconds of walking out.
    Run(4);
    EXPECT_THAT(diary, testing::ElementsAre("guest 1 arrived", "guest 1 rests", "guest 1 rests", "guest 1 left",  //
                                            "guest 2 arrived", "guest 2 rests", "guest 2 rests", "guest 2 left",  //
                                            "guest 3 is angry", "guest 3 left"));
    EXPECT_FALSE(Scenes::FindObject("guest 3")->IsActive());
    // The list outlives the test, so a repeated run in the same process would find old entries.
    diary.clear();
}
