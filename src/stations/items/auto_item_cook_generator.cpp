/*
 * Runs a kitchen whose cook produces in a loop. StartProducing either starts Produce or, by
 * chance, asks for a missing ingredient; Produce ends with Store, and the change in the storage
 * calls StartProducing again. While waitForItem has a name the loop rests. An employee who brings
 * the item ends the wait in OnStart, and the cook's OnRequestCompleted leads to OnItemRecived,
 * which sets hasResource and starts the loop again.
 */
#include "stations/items/auto_item_cook_generator.h"

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/staff/cook.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_storage.h"

REGISTER(AutoItemCookGenerator);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<AutoItemCookGenerator, &AutoItemCookGenerator::upgradeController, &AutoItemCookGenerator::ApplyUpgradesToGenerator>(
        RevealOrder::CookGenerators);

void AutoItemCookGenerator::Wake() {
    FreshItemGenerator::Wake();
    EventsController::Subscribe<&AutoItemCookGenerator::OnLevelStarted>(this);
}

void AutoItemCookGenerator::Start() {
    _employeeCook->Init();
    FreshItemGenerator::Start();
}

void AutoItemCookGenerator::Enabled() {
    targetStorage->onItemsAmountChanged.Add(Bind<&AutoItemCookGenerator::OnStorageChanged>(this));
    _employeeCook->OnRequestCompleted.Add(Bind<&AutoItemCookGenerator::OnItemRecived>(this));
}

void AutoItemCookGenerator::Disabled() {
    FreshItemGenerator::Disabled();
    if (targetStorage) targetStorage->onItemsAmountChanged.Remove(Bind<&AutoItemCookGenerator::OnStorageChanged>(this));
    if (_employeeCook) _employeeCook->OnRequestCompleted.Remove(Bind<&AutoItemCookGenerator::OnItemRecived>(this));
}

// Levels

void AutoItemCookGenerator::OnUpdateEntities() {
    StopProducing();
    FreshItemGenerator::OnUpdateEntities();
}

void AutoItemCookGenerator::OnLevelStarted(const SessionStartedEvent&) {
    // The handle is kept so that OnGameClear can stop a start that is still waiting out its delay.
    if (IsActiveAndEnabled()) delayedStart = StartRoutine(StartLater());
}

Routine AutoItemCookGenerator::StartLater() {
    constexpr float Delay = 0.2f;
    co_await Seconds(Delay);
    // Asked after the delay, so a SetAutoStart(false) made within those 0.2 seconds still counts.
    if (autoStart) StartProducing(true);
}

void AutoItemCookGenerator::OnGameClear() {
    delayedStart.Stop();
    StopProducing();
    WaitFor(nullptr);
    hasResource = false;
    FreshItemGenerator::OnGameClear();
    // A level may have turned this off through SetAutoStart; the next one begins with it on again.
    autoStart = true;
}

// Cooking

void AutoItemCookGenerator::StartProducing(bool) {
    if (!IsOpen() || targetStorage->IsFull() || !waitForItem.Name.empty()) return;
    // With chanceNeedFuel at 30, the draws 0 to 29 out of 0 to 99 ask for something. This stands
    // before the check for a running production, so an item taken from the storage can bring up a
    // request while a dish is still being made.
    if (!hasResource && !_ingridientRequests.empty() && Random::Range(0, 100) < chanceNeedFuel) {
        const int choice = Random::Range(0, static_cast<int>(_ingridientRequests.size()));
        AskFor(*_ingridientRequests[choice]);
        return;
    }
    // If the ingredient arrives during a dish, hasResource stays set here, and the next dish
    // starts without another draw.
    if (production.IsRunning()) return;
    hasResource = false;
    production = StartRoutine(Produce());
}

Routine AutoItemCookGenerator::Produce() {
    PlayState(activeKey);
    ShowCooking(true);
    co_await work.Run(animation, _productionTimer, productionTime);
    ShowCooking(false);
    co_await NextFrame();
    // Emptied before Store, whose change of the storage calls StartProducing: with the old handle
    // still running it would return, and the loop would end.
    production = {};
    Store();  // which starts the next one
}

void AutoItemCookGenerator::StopProducing() {
    // Asked before the routine is stopped, so an idle cook gets no "OperatingOff" trigger.
    if (production.IsRunning()) ShowCooking(false);
    production.Stop();
    work.Stop();
}

void AutoItemCookGenerator::ShowCooking(bool isCooking) const {
    if (!_employeeCook->animator) return;
    _employeeCook->animator->SetTrigger(isCooking ? "Operating" : "OperatingOff");
    _employeeCook->animator->SetBool("IsCooking", isCooking);
}

// What is missing

void AutoItemCookGenerator::AskFor(SelfGoItemRequestConfig& request) {
    WaitFor(&request);
    _employeeCook->SetRequest(&request);
}

// Only what is missing can be fetched: nobody takes an egg where a leek is wanted.
void AutoItemCookGenerator::WaitFor(const SelfGoItemRequestConfig* request) {
    // The old place is switched off before the new one is switched on. If both requests point to
    // the same object, it ends up active.
    if (offered) offered->SetActive(false);
    offered = request ? PathPoint::FindObject(request->generatorPoint) : nullptr;
    if (offered) offered->SetActive(true);
    waitForItem = request ? request->itemSpecifier : ItemSpecifier();
}

void AutoItemCookGenerator::SetCookRequests(SelfGoItemRequestConfig* request) {
    if (!request) return;
    // The dish being made is dropped, and the request then keeps StartProducing from beginning
    // another until the item is there.
    StopProducing();
    AskFor(*request);
}

void AutoItemCookGenerator::OnItemRecived() {
    WaitFor(nullptr);
    hasResource = true;
    StartProducing(true);
}

bool AutoItemCookGenerator::OnStart(Employee& employee) {
    PlayableEntity::OnStart(employee);
    onStart();
    const bool isWaiting = !waitForItem.Name.empty();
    if (isWaiting && employee.HaveAnyItem(waitForItem)) {
        // The item must be used before WaitFor(nullptr), which empties waitForItem. The return
        // leaves taking a dish to another visit.
        employee.UseItem(waitForItem, false);
        WaitFor(nullptr);
        _employeeCook->SendRequestEvent("item-received");
        return true;
    }
    if (CanTake(employee)) {
        TakeOldest(employee);
        return true;
    }
    AssistanceController::Show(isWaiting ? waitForItem.Name : AssistanceController::FullHands, &employee);
    return false;
}
