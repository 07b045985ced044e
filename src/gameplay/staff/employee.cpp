/*
 * Feeds the stations that wait for a role into the "Logic" tree of its employee and prepares the
 * employee for each level. GetNextTask takes one station from the role's EmployeeTasks and
 * describes it to the tree in variables; OnTaskEnqueued corrects "IsLastAction" when more work
 * arrives. A level start clears what was carried and worn, then sets place, skin, speed and
 * boosters. A finished level and a forced quit both end in Calm.
 */
#include "gameplay/staff/employee.h"

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/particles.h"
#include "engine/motion/animator.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "gameplay/boosters/pellarin_booster_controller.h"
#include "gameplay/characters/cloth_point.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/staff/employee_tasks.h"
#include "profile/boosters_node.h"
#include "profile/skins_node.h"

REGISTER(Employee);

CharactersBuffs Employee::SpeedBuffs;
// The buffs are static and outlive each employee, so a frame reset has to empty them. The constant
// exists only to register that callback at program start.
[[maybe_unused]] static const bool resets = Frame::OnReset([] { Employee::SpeedBuffs = {}; });

void Employee::Wake() {
    Personality::Wake();
    puppet = Object().GetComponentInChildren<Puppet>(true);
    startPosition = Object().LocalPosition();
    // If two points share a slotType, the later one takes the slot.
    for (ClothPoint* point : Object().GetComponentsInChildren<ClothPoint>(true)) itemUniqSlots[point->slotType] = point;
    EventsController::Subscribe<&Employee::OnGameStart>(this);
    EventsController::Subscribe<&Employee::OnGameContinue>(this);
    EventsController::Subscribe<&Employee::OnGameFinished>(this);
    EventsController::Subscribe<&Employee::OnForceQuit>(this);
    EventsController::Subscribe<&Employee::OnTaskEnqueued>(this);
}

Employee* Employee::Find(HotelPosition role) {
    for (Employee* employee : Scenes::FindAllInScene<Employee>(false))
        if (employee->hotelPosition == role) return employee;
    return nullptr;
}

// The next station

bool Employee::HaveAnyTask() const {
    // The station in hand has left the queue already, so it is asked about separately.
    if (CurrentTask) return true;
    const EmployeeTasks* tasks = EmployeeTasks::GetInstance(hotelPosition);
    return tasks && !tasks->NoAnyTasks();
}

void Employee::GetNextTask() {
    EmployeeTasks* tasks = EmployeeTasks::GetInstance(hotelPosition);
    // PopNextTask takes the front of the queue without looking, so an empty queue has to be caught
    // here.
    if (!tasks || tasks->NoAnyTasks()) return;
    // Asked before the pop, while the station to be taken still counts: 1 means that nothing waits
    // behind it.
    const bool isLast = tasks->TasksAmount() == 1;
    PlayableEntity& station = *tasks->PopNextTask();
    CurrentTask = &station;
    // A station without a place of its own for this step stands in with its own object.
    const auto orItself = [&](const Ref<SceneObject>& place) { return place ? place.Get() : &station.Object(); };
    TreeVariables& variables = LogicBehavior()->Variables();
    variables.Set("IsLastAction", isLast && station.affectEmployeePosition);
    variables.Set("PositionAfterAction", orItself(station.employeePositionAfterTask));
    variables.Set("NextActionObject", &station.Object());
    variables.Set("NextActionTransform", orItself(station.dynamicTransformPoint));
}

// With more to do, nobody walks back in between.
void Employee::OnTaskEnqueued(const TaskEnqueued& event) {
    if (event.hotelPosition != hotelPosition || !LogicBehavior()) return;
    const EmployeeTasks* tasks = EmployeeTasks::GetInstance(hotelPosition);
    // The new station is in the queue by the time the event fires. One waiting and no CurrentTask
    // gives true; one waiting behind a CurrentTask, or two waiting, gives false.
    LogicBehavior()->Variables().Set("IsLastAction", tasks && tasks->TasksAmount() <= 1 && !CurrentTask);
}

void Employee::EmployeeWaitingMode(bool isOn) {
    // A tree that doesn't know "IsWaiting" is left alone.
    if (LogicBehavior() && LogicBehavior()->Variables().Has("IsWaiting")) LogicBehavior()->Variables().Set("IsWaiting", isOn);
}

// Levels

void Employee::OnGameStart(const GameStartEvent&) {
    DropAllItems();
    // Removing empties the point but keeps its entry in the map, so the loop can go on.
    for (const auto& [slot, point] : itemUniqSlots)
        if (point->attachedItem) RemoveItemFromUniqSlot(slot);
    if (animator) animator->SetTrigger("Reset");
    Object().SetLocalPosition(startPosition);
    SetSkin();
    if (movementController) {
        movementController->isStopped = false;
        // Worked out from DefaultSpeed and not from the current speed, so buffs don't pile up from
        // level to level. A default of 3 with 1 added and a multiplier of 1.5 gives (3 + 1) * 1.5
        // = 6.
        movementController->Speed = (movementController->DefaultSpeed + SpeedBuffs.GetFinalValueForCharacter(hotelPosition)) *
                                    SpeedBuffs.GetFinalMultiplierForCharacter(hotelPosition);
        sessionDefaultSpeed = movementController->Speed;
    }
    if (hotelPosition == HotelPosition::Pellarin) {
        // Has to follow the general SetLocalPosition above, since the director's start replaces
        // the position from waking.
        if (const GameSessionSetup* director = GameSessionSetup::Instance()) Object().SetLocalPosition(director->veruvoStart());
        if (godSkinEffect) godSkinEffect->SetActive(SkinsNode::GetCurrentSkin(Name()) == "Hermes");
    }
    for (const Ref<SceneObject>& hand : itemPositions) hand->SetActive(true);
    ApplyBoosters(true);
}

void Employee::OnGameContinue(const GameContinue&) {
    if (animator) animator->SetTrigger("Reset");
    ApplyBoosters(true);
}

void Employee::OnGameFinished(const GameFinishedEvent& event) {
    if (animator) {
        // A "Reset" that is still pending is withdrawn, so that it doesn't compete with the
        // closing animation.
        animator->ResetTrigger("Reset");
        animator->SetTrigger(event.Win ? "Win" : "Lose");
    }
    Calm();
}

void Employee::OnForceQuit(const GameForceQuitEvent&) {
    Calm();
}

void Employee::Calm() {
    SetDefaultSpeed();
    EmployeeWaitingMode(false);
    ApplyBoosters(false);
}

// If the puppet lacks the chosen skin, it keeps the one it wears.
void Employee::SetSkin() {
    if (!puppet) return;
    const std::string skin = SkinsNode::GetCurrentSkin(Name());
    if (!puppet->HasSkin(skin)) return;
    puppet->SetSkin(skin);
    puppet->SetupPose();
}

void Employee::ApplyBoosters(bool state) {
    // Turning on needs the active booster; turning off doesn't ask, so the effect also ends when
    // the booster is no longer active.
    if (!specialEffect || (state && !BoostersNode::IsBoosterActive(BoosterType::ZavivUdivez))) return;
    if (PellarinBoosterController* booster = specialEffect->GetComponent<PellarinBoosterController>()) booster->SetEnabled(state);
}
