// What the trees of the staff, and level scripts, do with stations and items.

#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/tasks/station_call.h"
#include "profile/upgrades_node.h"

namespace {

// Operates the station that the staff member has taken on.
class OperateWith : public TreeTask {
protected:
    // Decides once whether the station can be operated. A refusal isn't reported here: it is kept
    // in starts, and the first update turns it into a failure.
    void OnStart() override {
        employee = GetComponent<Employee>();
        station = employee->CurrentTask;
        status = {};
        // It may have gone after the queue was cleared, as when a guest leaves a level that was lost.
        starts = station && station->IsActiveAndEnabled() && station->OnStart(*employee);
        animator = Object().GetComponentInChildren<Animator>(true);
        if (starts && animator) {
            // OnEnd sets this trigger after each task, even an instant one that had no animation
            // to leave. If it were still pending, it could end the new animation at once.
            animator->ResetTrigger("OperatingOff");
            // The name of the emotion's enum value is also the name of the animator's trigger, so
            // renaming one breaks the other.
            if (!station->IsInstant()) animator->SetTrigger(EnumName(station->employeeOperateEmotion));
        }
        // The role is read from the station, so without one nobody can be told. A station that
        // refused to start is still announced, so listeners must not take the call as proof of
        // success.
        if (!station) return;
        if (EmployeeTasks* tasks = EmployeeTasks::GetInstance(station->employeeOperator)) tasks->OnTaskEnded(*station, *employee, status);
    }

    // The station is tested on each update because it may vanish while it is being operated. The
    // result is stored for OnEnd, which hands it to the station.
    TaskStatus OnUpdate() override { return status = starts && station ? station->OnUpdate(*employee) : TaskStatus::Failure; }

    // A station gets this call even if its OnStart returned false. FailedPlayableEntity depends on
    // that: its OnStart always refuses, and its OnEnd is where it goes.
    void OnEnd() override {
        if (animator) animator->SetTrigger("OperatingOff");
        if (station) station->OnEnd(*employee, status);
        employee->CurrentTask = nullptr;
    }

private:
    Ref<Employee> employee;
    Ref<PlayableEntity> station;
    Ref<Animator> animator;
    TaskStatus status{};
    bool starts = false;

    DESCRIBE(OperateWith, (TreeTask), ())
};

// Queues a station, and ends at once; but if the player had tapped it before, it waits until that is done.
class SendToOperateWith : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> targetGameObject;

protected:
    void OnStart() override {
        SceneObject* object = targetGameObject.Get();
        target = object ? object->GetComponent<PlayableEntity>() : nullptr;
        if (!target) return;
        if (EmployeeTasks* tasks = EmployeeTasks::GetInstance(target->employeeOperator)) tasks->PutInQueue(*target);
    }
    // Only inProcess is looked at, not the answer of PutInQueue. A missing target, or a station
    // that isn't in process, ends the task with success.
    TaskStatus OnUpdate() override { return target && target->inProcess ? TaskStatus::Running : TaskStatus::Success; }

private:
    Ref<PlayableEntity> target;

    DESCRIBE(SendToOperateWith, (TreeTask), (targetGameObject))
};

// Waits until the role has done the next thing that it begins.
class WaitForEmployeeAction : public TreeTask {
public:
    HotelPosition EmployeeType = HotelPosition::Pellarin;

protected:
    // The same task object can run more than once, so what the last run saw is cleared before it
    // listens again.
    void OnStart() override {
        station = nullptr;
        begun = false;
        tasks = EmployeeTasks::GetInstance(EmployeeType);
        if (tasks) tasks->OnTaskEnded.Add(Bind<&WaitForEmployeeAction::OnBegun>(this));
    }
    // Waits in two steps: first for the role to begin something, then for that station's inProcess
    // to go off. A station that disappears after the beginning ends the wait as well.
    TaskStatus OnUpdate() override { return !begun || (station && station->inProcess) ? TaskStatus::Running : TaskStatus::Success; }
    void OnEnd() override {
        // Without this the queue would go on calling a task that has ended.
        if (tasks) tasks->OnTaskEnded.Remove(Bind<&WaitForEmployeeAction::OnBegun>(this));
    }

private:
    void OnBegun(PlayableEntity& begunStation) {
        station = &begunStation;
        begun = true;
    }

    Ref<EmployeeTasks> tasks;
    Ref<PlayableEntity> station;
    bool begun = false;

    DESCRIBE(WaitForEmployeeAction, (TreeTask), (EmployeeType))
};

// Looks the station up by its id and calls it once, when the task starts. What the call returns
// isn't looked at.
class ProduceItem : public TreeTask {
public:
    std::string GeneratorId;

protected:
    void OnStart() override { CallStation(PathPoint::FindObject(GeneratorId), "InstantProduceOneItem"); }

    DESCRIBE(ProduceItem, (TreeTask), (GeneratorId))
};

// Takes the station from a tree variable instead of an id. productionState goes along as the only
// argument, so one task serves both values.
class StartAutoGenerator : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> targetProducer;
    bool productionState = true;

protected:
    void OnStart() override { CallStation(targetProducer.Get(), "StartProducing", std::array{Value(productionState)}); }

    DESCRIBE(StartAutoGenerator, (TreeTask), (targetProducer, productionState))
};

// Finds its station by id as ProduceItem does, but asks for "EmptyResource".
class ResourceEmpty : public TreeTask {
public:
    std::string GeneratorId;

protected:
    void OnStart() override { CallStation(PathPoint::FindObject(GeneratorId), "EmptyResource"); }

    DESCRIBE(ResourceEmpty, (TreeTask), (GeneratorId))
};

// The next level of an upgrade is on its way.
class ResetDeliveryTime : public TreeTask {
public:
    HotelUpgradeType UpgradeType = HotelUpgradeType::None;
    int UpgradeNumber = 0;

protected:
    void OnStart() override { UpgradesNode::StartUpgradeDelivery(UpgradeType, UpgradeNumber); }

    DESCRIBE(ResetDeliveryTime, (TreeTask), (UpgradeType, UpgradeNumber))
};

// The hands are checked first, so the generator isn't asked for an item that nobody could take. A
// failed call, an empty answer or a null object all end it without a pick-up.
void TakeFrom(SceneObject* generator, IHandsInventory* hands) {
    Value item;
    if (!hands || !CallStation(generator, "InstantlyGetItem", {}, &item) || !item) return;
    if (SceneObject* object = item.To<Ref<SceneObject>>()) hands->PickUpItem(*object);
}

// None if the person has no Personality, or has one that can't carry items. Callers have to test
// for that.
IHandsInventory* HandsOf(const SceneObject& person) { return dynamic_cast<IHandsInventory*>(person.GetComponent<Personality>()); }

// The item goes to whoever the tree runs on.
class GiveItem : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> ItemGenerator;

protected:
    void OnStart() override { TakeFrom(ItemGenerator.Get(), HandsOf(Object())); }

    DESCRIBE(GiveItem, (TreeTask), (ItemGenerator))
};

// The receiver is the employee with the Pellarin role, whichever object the tree runs on. Each
// round asks the generator anew, at most twice: an amount of 5 gives two rounds, 1 gives one, and
// 0 or less none.
class GiveVeruvoItem : public TreeTask {
public:
    std::string ItemFrom;  // an object that tutorials know by this name
    int amount = 1;

protected:
    void OnStart() override {
        for (int i = 0; i < std::min(amount, 2); i++)
            TakeFrom(TutorialObject(ItemFrom), Employee::Find(HotelPosition::Pellarin));
    }

    DESCRIBE(GiveVeruvoItem, (TreeTask), (ItemFrom, amount))
};

// Does nothing on an object that can't carry items.
class DropItems : public TreeTask {
protected:
    void OnStart() override {
        if (IHandsInventory* hands = HandsOf(Object())) hands->DropAllItems();
    }

    DESCRIBE(DropItems, (TreeTask), ())
};

REGISTER(OperateWith);
REGISTER(SendToOperateWith);
REGISTER(WaitForEmployeeAction);
REGISTER(ProduceItem);
REGISTER(StartAutoGenerator);
REGISTER(ResourceEmpty);
REGISTER(ResetDeliveryTime);
REGISTER(GiveItem);
REGISTER(GiveVeruvoItem);
REGISTER(DropItems);

}  // namespace
