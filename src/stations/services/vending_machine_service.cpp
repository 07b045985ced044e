/*
 * Sells pieces from a stock that is counted for each kind. A start checks that the first available
 * guest's wish is in stock, and a successful end takes one piece away and updates the shelves.
 * ClearMachine and RefillMachine set all kinds at once and switch the refiller. A refill is on
 * offer as soon as one piece is sold, so the clips for an empty machine also play while it is
 * partly full.
 */
#include "stations/services/vending_machine_service.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/line_hand_over.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/requests/station_requests.h"
#include "stations/services/vending_refiller.h"

REGISTER(VendingMachineService::AvailableResourcesInfo);
REGISTER(VendingMachineService);

namespace {

constexpr float SecondsToTakeIt = 2;  // that a served guest stays

// Some wish for the snack itself, others for a machine that has it.
ItemSpecifier WantedItem(const Request& request) {
    // A request of neither type gives a default specifier, which CanServe looks up like any other.
    if (const auto* wish = dynamic_cast<const ItemRequest*>(&request)) return wish->itemSpecifier;
    if (const auto* wish = dynamic_cast<const RequestToTarget*>(&request)) return wish->itemInfo;
    return {};
}

}  // namespace

void VendingMachineService::Wake() {
    OnsiteService::Wake();
    EventsController::Subscribe<Game_Clear, &VendingMachineService::OnGameClear>(this);
}

void VendingMachineService::ApplyUpgradesToService() {
    OnsiteService::ApplyUpgradesToService();
    if (const auto* level = upgradeController->serviceUpgradeLevel()) _storageCapacity = level->serviceCapacity;
    // Each call empties the machine, so a new capacity shows only after the next refill.
    ClearMachine();
}

void VendingMachineService::OnGameClear() {
    ClearMachine();
    _currentGuestWaitingItem = {};
    employeeOperator = HotelPosition::Hostess;
    // Otherwise a release begun in the old level could still run after the clear.
    _delayedRelease.Stop();
    Play(idleKey);
}

// What is in it

void VendingMachineService::ClearMachine() {
    SetAllAmounts(0);
    vendingRefillerRef->SetRefillAvailability(upgradeController->IsUnlocked());
    Play(openAnimationKey);
}

void VendingMachineService::RefillMachine() {
    SetAllAmounts(_storageCapacity);
    vendingRefillerRef->SetRefillAvailability(false);
    Play(closeAnimationKey);
}

void VendingMachineService::SetAllAmounts(int amount) {
    for (AvailableResourcesInfo& kind : availableResourcesInMachine) kind.amount = amount;
    ShowAmounts();
}

void VendingMachineService::ShowAmounts() const {
    for (const AvailableResourcesInfo& kind : availableResourcesInMachine) {
        // With three shelves, level 5 gives min(5, 2) = 2, the last one. Each kind needs at least
        // one shelf: for none, size() - 1 wraps round and at() throws.
        const std::size_t level = std::min<std::size_t>(upgradeController->Level(), kind.visualInfos.size() - 1);
        const auto pieces = kind.visualInfos.at(level)->Children();
        // With an amount of 2 and four pieces, the first two are shown and the others hidden.
        for (std::size_t i = 0; i < pieces.size(); i++) pieces[i]->SetActive(static_cast<int>(i) < kind.amount);
    }
    if (soldOutSign) soldOutSign->SetActive(std::ranges::all_of(availableResourcesInMachine, [](const auto& kind) { return kind.amount == 0; }));
}

void VendingMachineService::Play(const std::string& clip) const {
    if (_animator) _animator->Play(clip);
}

// Selling

VendingMachineService::AvailableResourcesInfo* VendingMachineService::FindKind(const ItemSpecifier& item) {
    // The pointer leads into the vector itself, so changes to the amount stick, but it must not be
    // kept while kinds are added or removed.
    const auto kind = std::ranges::find(availableResourcesInMachine, item, &AvailableResourcesInfo::item);
    return kind == availableResourcesInMachine.end() ? nullptr : &*kind;
}

bool VendingMachineService::CanServe(const Guest& guest) {
    const AvailableResourcesInfo* kind = FindKind(WantedItem(*guest.request));
    return kind && kind->amount > 0;
}

bool VendingMachineService::OnStartLogic(Employee* servant) {
    Guest* guest = FirstAvailableGuest(*queue);
    if (!guest || occupant) return false;
    // Checked before Occupy, so a guest whose wish is sold out leaves the station free, and the
    // player is shown what to refill with.
    if (!CanServe(*guest)) {
        AssistanceController::Show(refillerItem.Name, servant);
        return false;
    }
    Occupy(guest);
    // Kept for OnEndLogic, which takes the piece away only after the request has heard
    // CompleteTask.
    _currentGuestWaitingItem = WantedItem(*guest->request);
    if (soldPiece) soldPiece->sprite = guest->request->Icon();
    onSuccessfulStart();
    Play(vendingRefillerRef->RefillAvailable() ? activeWhenEmptyKey : activeKey);
    return true;
}

void VendingMachineService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success || !occupant) return;
    currentGuest->SendRequestEvent("CompleteTask");
    onDone();
    // The guest keeps the station occupied for these seconds, so nobody else is served until
    // Release runs.
    if (autoRelease) _delayedRelease = StartRoutine(ReleaseAfterwards(occupant));
    // The start was refused unless this kind was found, hence no test for null.
    FindKind(_currentGuestWaitingItem)->amount--;
    ShowAmounts();
    // Only the first sale after a refill gets past this line: it puts the refill on offer and
    // opens the machine.
    if (vendingRefillerRef->RefillAvailable()) return Play(emptyIdleKey);
    vendingRefillerRef->SetRefillAvailability(true);
    Play(openAnimationKey);
}

Routine VendingMachineService::ReleaseAfterwards(Ref<SceneObject> guest) {
    co_await Seconds(SecondsToTakeIt);
    Release(guest);
}
