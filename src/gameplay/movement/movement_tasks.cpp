// How trees let characters walk and turn.

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/walking/nav_agent.h"
#include "framework/core/log.h"
#include "gameplay/characters/personality.h"
#include "gameplay/movement/distance_for_employee.h"
#include "gameplay/movement/game_area.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/movement/path.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/movement/walk_plan.h"
#include "gameplay/tasks/controllable_behavior.h"
#include "gameplay/tasks/station_call.h"

namespace {

// Moves the character over the floor to a target. Stands in the tree "Movement".
class MovingTo : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> targetTransform, targetObject;  // the first one counts, if it is there

protected:
    // Asks the agent for the whole way once and copies its corners; from then on OnUpdate moves
    // the object itself. A missing component, target or path leaves hasPath false, and the first
    // update fails.
    void OnStart() override {
        movement = GetComponent<MovementController>();
        agent = GetComponent<NavAgent>();
        path.clear();
        plan = {};
        walkedDistance = 0;
        hasPath = false;
        SceneObject* target = targetTransform.Get() ? targetTransform.Get() : targetObject.Get();
        if (!movement || !agent || !target) return;
        // A target with several places to stand at is replaced by the one closest to this
        // character.
        if (const auto* places = target->GetComponent<DistanceForEmployee>()) target = places->GetClosestPointTo(Object());
        // The agent doesn't follow while the object is moved by hand, so it is set to the
        // character's place first, or the path would begin elsewhere.
        agent->Warp(Object().Position());
        agent->SetDestination(target->Position());
        hasPath = agent->HasPath();
        path = agent->Path();
        // The corners are copied by now, so the agent can drop its own path and doesn't walk it as
        // well.
        agent->ResetPath();
        pathDistance = PathLength(path);
        Tree().AddHandler("speed-changed", Bind<&MovingTo::OnSpeedChanged>(this));
    }

    // Each frame either walks by the plan or coasts, then places the character at the distance
    // reached. The state is read last, because PlaceAt may have ended the walk in this very frame.
    TaskStatus OnUpdate() override {
        if (!hasPath) return TaskStatus::Failure;
        // A single corner leaves nothing to walk, so the character counts as having arrived.
        if (path.size() < 2) return TaskStatus::Success;
        if (movement->isStopped) CoastToHalt();
        else Walk();
        PlaceAt(walkedDistance);
        return plan.state == WalkPlan::State::Stopped ? TaskStatus::Success : TaskStatus::Running;
    }

    void OnEnd() override {
        Tree().RemoveHandler("speed-changed", Bind<&MovingTo::OnSpeedChanged>(this));
        if (movement) movement->SetCurrentSpeed(0);
    }

private:
    // Plans the rest of the way from where the character is and as fast as it moves now, so a new
    // plan goes on from the old one.
    void Plan() { plan.Start(walkedDistance, pathDistance, movement->Speed, movement->velocity); }

    void OnSpeedChanged() {
        // A paused walk needs no new plan here, since Walk makes one with the Speed of that
        // moment. A stopped one has arrived and must not start again.
        if (plan.state != WalkPlan::State::Stopped && plan.state != WalkPlan::State::Paused) Plan();
    }

    void Walk() {
        // A new plan is Paused too, so this starts the first frame of a walk as well as the first
        // one after a halt.
        if (plan.state == WalkPlan::State::Paused) Plan();
        walkedDistance = plan.Advance(Clock::Delta());
        movement->velocity = plan.velocity;
    }

    // Slows down at the rate that the plan brakes with, but without regard to the path's end. At
    // Speed 4 that is 20 per second, so from full speed the character stands after 0.2 seconds.
    // Paused makes Walk plan anew afterwards.
    void CoastToHalt() {
        plan.state = WalkPlan::State::Paused;
        walkedDistance += movement->velocity * Clock::Delta();
        movement->velocity = std::max(0.f, movement->velocity - 5 * movement->Speed * Clock::Delta());
    }

    void PlaceAt(float distance) {
        // Coasting can reach the end as well, and no plan runs then to say so.
        if (distance >= pathDistance) plan.state = WalkPlan::State::Stopped;
        const Vec2 before = Object().Position();
        Object().SetPosition(agent->OnFloor(PointOnPath(path, distance)));
        // Measured after OnFloor has had its say, so the animators show a speed only if the
        // character really moved.
        const Vec2 step = Object().Position() - before;
        movement->SetCurrentSpeed(step == Vec2() ? 0 : movement->velocity);
        // A step straight up or down says nothing about left or right, so the character keeps its
        // side.
        if (step.x != 0) movement->Face(step.x < 0);
    }

    Ref<MovementController> movement;
    Ref<NavAgent> agent;
    std::vector<Vec2> path;
    bool hasPath = false;
    float pathDistance = 0, walkedDistance = 0;
    WalkPlan plan;

    DESCRIBE(MovingTo, (TreeTask), (targetTransform, targetObject))
};

// Lets the character's own tree "Movement" bring it somewhere: to an object, or to a path point by its name.
class WalkAction : public ControllableBehavior {
public:
    TreeValue<Ref<SceneObject>> target, targetObject;
    std::string tag;
    TreeValue<std::string> sharedPathString;  // instead of the tag, if it says something

protected:
    // Finds the goal, lets the movement controller choose a place for it and writes both place and
    // floor into the variables of the tree "Movement".
    void OnStart() override {
        // Cleared first, so that after an early return OnEnd doesn't stop the tree of an earlier
        // run.
        behavior = nullptr;
        MovementController* movement = GetComponent<MovementController>();
        if (!movement) {
            Log::Error(this, Object().Name() + " is missing a PersonWalker component required for GoTo task!");
            return;
        }
        SceneObject* goal = FindTarget();
        if (!goal) {
            Log::Warning(this, Object().Name() + " GoTo: empty target!");
            return;
        }
        const auto [place, area] = movement->SetDestination(*goal);
        behavior = movement->behaviorTree;
        if (!behavior) return Log::Error(movement, "it has no behaviorTree, and so nobody walks");
        TreeVariables& variables = behavior->Variables();
        variables.Set("Self", &Object());
        variables.Set("TargetGameAreaTransform", area ? &area->Object() : nullptr);
        variables.Set("DestinationTransform", place);
        // Comes last, so that the tree's variables already hold the new destination when the base
        // class starts.
        ControllableBehavior::OnStart();
    }

    void OnEnd() override {
        ControllableBehavior::OnEnd();
        // Stops the movement tree if this task ends before the walk is complete.
        if (behavior && !IsComplete()) behavior->Stop();
    }

private:
    // Objects go before names, and the shared name before the tag. With several available points
    // of one name, the choice among them is random.
    SceneObject* FindTarget() const {
        if (SceneObject* object = target.Get()) return object;
        if (SceneObject* object = targetObject.Get()) return object;
        const std::string shared = sharedPathString.Get();
        return PathPoint::FindObject(shared.empty() ? tag : shared);
    }

    DESCRIBE(WalkAction, (ControllableBehavior), (target, targetObject, tag, sharedPathString))
};

// Somebody else walks.
class DirectedWalkAction : public WalkAction {
public:
    TreeValue<Ref<SceneObject>> character;

protected:
    void OnStart() override {
        SceneObject* object = character.Get();
        BehaviorableEntity* walker = object ? object->GetComponent<BehaviorableEntity>() : nullptr;
        // Has to happen before the base class starts, as that looks up the movement controller.
        // Without a walker or its request tree nothing is directed, and the base class starts all
        // the same.
        if (BehaviorTree* tree = walker ? walker->ActiveRequestBehaviour() : nullptr) DirectTo(*tree);
        WalkAction::OnStart();
    }

    DESCRIBE(DirectedWalkAction, (WalkAction), (character))
};

// Looks up a path point by name and stores its object. A failed search overwrites the result with
// null, so no earlier find lingers, and returnSuccess decides whether the tree goes on.
class GetPathPoint : public TreeTask {
public:
    std::string waypointKey;
    bool returnSuccess = true;  // also when there is no such point
    TreeValue<Ref<SceneObject>> result;

protected:
    TaskStatus OnUpdate() override {
        SceneObject* found = PathPoint::FindObject(waypointKey);
        result.Set(found);
        return found || returnSuccess ? TaskStatus::Success : TaskStatus::Failure;
    }

    DESCRIBE(GetPathPoint, (TreeTask), (waypointKey, result, returnSuccess))
};

// Shared by the two tasks below; does nothing if the character has no Personality or there is no
// target.
void FaceTowards(const SceneObject& character, const SceneObject* target) {
    Personality* person = character.GetComponent<Personality>();
    if (person && target) person->LookTowards(*target);
}

class FaceHostess : public TreeTask {
protected:
    void OnStart() override { FaceTowards(Object(), TutorialObject("Hostess")); }

    DESCRIBE(FaceHostess, (TreeTask), ())
};

class FaceToObject : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> objectToFace;

protected:
    void OnStart() override { FaceTowards(Object(), objectToFace.Get()); }

    DESCRIBE(FaceToObject, (TreeTask), (objectToFace))
};

// Flip depends on the side that the character looks to when the task runs; the other two are
// fixed.
enum class TurnDirection { Left, Right, Flip };
DESCRIBE_ENUM(TurnDirection, Left, Right, Flip)

// Turns its back to a target, or looks in a direction.
class TurnTo : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> target;
    TurnDirection direction = TurnDirection::Left;

protected:
    TaskStatus OnUpdate() override {
        MovementController* movement = GetComponent<MovementController>();
        if (!movement) return TaskStatus::Failure;
        // A target on the right makes the character look left, and so turns its back: target at 5,
        // character at 3, face left. The direction counts only without a target.
        if (const SceneObject* object = target.Get()) movement->Face(object->Position().x >= Object().Position().x);
        else movement->Face(direction == TurnDirection::Flip ? !movement->IsFacingLeft() : direction == TurnDirection::Left);
        return TaskStatus::Success;
    }

    DESCRIBE(TurnTo, (TreeTask), (target, direction))
};

REGISTER(MovingTo);
REGISTER(WalkAction);
REGISTER(DirectedWalkAction);
REGISTER(GetPathPoint);
REGISTER(FaceHostess);
REGISTER(FaceToObject);
REGISTER(TurnTo);

}  // namespace
