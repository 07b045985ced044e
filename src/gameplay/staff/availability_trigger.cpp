/*
 * Keeps the on/off state of a thing in a room that staff switch on by a timed operation and that
 * cleanings can switch off. The state changes in SetTriggerState alone, which keeps the block, the
 * tapping and the art in step with it. The lock and the operation time come from the upgrade
 * controller through ApplyUpgradesToService, at waking and when entities update. Both level events
 * here switch the trigger back on.
 */
#include "gameplay/staff/availability_trigger.h"

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/config/hotel_upgrade.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/operation/perform_timer.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(AvailabilityTrigger);

void AvailabilityTrigger::Wake() {
    HotelServiceOverTime::Wake();
    if (upgradeController) upgradeController->GetUpgradeInfoForService();
    ApplyUpgradesToService();
    EventsController::Subscribe<&AvailabilityTrigger::OnGameClear>(this);
    EventsController::Subscribe<&AvailabilityTrigger::OnUpdateEntities>(this);
}

// With no controller the trigger counts as locked, and timeForOperation keeps the value it had.
void AvailabilityTrigger::ApplyUpgradesToService() {
    const HotelServiceUpgrade* service = upgradeController ? upgradeController->ServiceInfo() : nullptr;
    if (service) timeForOperation = service->GetOperationTime(upgradeController->Level());
    _isUnlocked = upgradeController && upgradeController->IsUnlocked();
    ShowLock(_isUnlocked, unlocked, locked);
    UpdateArt();
}

// The two lists may differ in length: a level past the end of one changes nothing in that list.
void AvailabilityTrigger::UpdateArt() {
    const std::size_t level = upgradeController ? upgradeController->Level() : 0;
    if (level < availableArts.size()) availableArts[level]->SetActive(_isTriggerActivated);
    if (level < disabledArts.size()) disabledArts[level]->SetActive(!_isTriggerActivated);
}

// While it is on there is nothing to operate, so it is blocked and can't be tapped. Listeners are
// called last, when state and art already agree, and not at all if the state was the same before.
void AvailabilityTrigger::SetTriggerState(bool isActive) {
    const bool wasActive = std::exchange(_isTriggerActivated, isActive);
    SetForcedBlock(isActive);
    SetTappable(!isActive);
    UpdateArt();
    if (isActive != wasActive) onStateChanged();
}

bool AvailabilityTrigger::OnStart(Employee& employee) {
    HotelServiceOverTime::OnStart(employee);
    if (_isTriggerActivated) return false;
    employeeOperateEmotion = Emotion::Operating;
    return true;
}

// An operation that ended in anything but Success leaves the trigger off. onDone follows
// onStateChanged, so its listeners find the trigger on.
void AvailabilityTrigger::OnEnd(Employee& employee, TaskStatus status) {
    HotelServiceOverTime::OnEnd(employee, status);
    employeeOperateEmotion = Emotion::None;
    if (status != TaskStatus::Success) return;
    SetTriggerState(true);
    onDone();
}

// The level's tree lists after which cleanings a trigger goes out; all triggers count together.
void AvailabilityTrigger::OnCleaningComplete() {
    const GameSessionSetup* director = HotelScene::LevelDirector();
    BehaviorTree* level = director ? director->Behavior() : nullptr;
    if (!level || !level->Variables().Has("CleaningsCount")) return;
    const int count = level->Variables().Get<int>("CleaningsCount");
    const auto disables = level->Variables().Get<std::vector<bool>>("TorchesDisables");
    // The count is read before it goes up. With TorchesDisables {false, true}, a count of 0 leaves
    // the trigger as it is, 1 turns it off, and from 2 on the list has no say.
    if (count < static_cast<int>(disables.size()) && disables[count]) SetTriggerState(false);
    level->Variables().Set("CleaningsCount", count + 1);
}

void AvailabilityTrigger::OnUpdateEntities(const UpdateEntities&) {
    // Right after an upgrade the old lock and operation time stay for now; only the state is
    // reset.
    if (!upgradeController || !upgradeController->isJustUpgraded) ApplyUpgradesToService();
    SetTriggerState(true);
}

void AvailabilityTrigger::OnGameClear(const Game_Clear&) {
    SetTriggerState(true);
    employeeOperateEmotion = Emotion::None;
}
