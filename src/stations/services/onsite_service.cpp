/*
 * Fits a station to its upgrade and serves the guests in its line. The level decides the operation
 * time, the sprite and the places in the queue, and a station that isn't unlocked is blocked. This
 * is applied in Start and again on UpdateEntities, except while the controller is marked as just
 * upgraded. A successful end completes the guest's request, calls onDone and, with autoRelease,
 * lets the guest go.
 */
#include "stations/services/onsite_service.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_queue_variant.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(OnsiteService);

// Initialising this registers the class as an upgradable kind; its value isn't used.
[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<OnsiteService, &OnsiteService::upgradeController, &OnsiteService::ApplyUpgradesToService>(RevealOrder::OnsiteServices);

void OnsiteService::Wake() {
    GuestService::Wake();
    if (!queueVariants) queueVariants = GetComponent<GuestQueueVariant>();
    EventsController::Subscribe<UpdateEntities, &OnsiteService::OnUpdateEntities>(this);
}

void OnsiteService::Start() {
    if (upgradeController) ApplyUpgradesToService();
}

void OnsiteService::OnUpdateEntities() {
    if (upgradeController && !upgradeController->isJustUpgraded) ApplyUpgradesToService();
}

void OnsiteService::ApplyUpgradesToService() {
    const int level = upgradeController->Level();
    if (const HotelServiceUpgrade* service = upgradeController->ServiceInfo()) {
        timeForOperation = service->GetOperationTime(level);
        // A level without a picture leaves the sprite as it was.
        if (Picture* picture = service->GetLevel(level).serviceSprite; picture && serviceSprite) serviceSprite->sprite = picture;
    }
    const bool isOpen = upgradeController->IsUnlocked();
    ShowLock(isOpen, unlocked, locked);
    SetForcedBlock(!isOpen);
    if (queueVariants) queue->queuePositions = queueVariants->GetUpgradeLevelPositions(level);
}

bool OnsiteService::OnStartFromBehaviour(SceneObject* servant) {
    // The servant must exist and have an Employee component, as both are dereferenced at once.
    return OnStart(*servant->GetComponent<Employee>());
}

void OnsiteService::OnEndFromBehaviour(SceneObject* servant, TaskStatus status) {
    OnEnd(*servant->GetComponent<Employee>(), status);
}

bool OnsiteService::OnStartLogic(Employee* servant) {
    if (!Occupy(FirstToServe())) return false;
    if (servant) servant->LookTowards(*occupant);
    onSuccessfulStart();
    return true;
}

void OnsiteService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success || !occupant) return;
    currentGuest->SendRequestEvent("CompleteTask");
    onDone();
    // Comes last because it clears occupant, which callbacks of onDone can still find set.
    if (autoRelease) Release(occupant);
}
