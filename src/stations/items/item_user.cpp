/*
 * Runs a timed task that needs a carried item from staff and none from a pet. SetListeningGuest
 * names the guest who waits for it, and with isForGuests set staff can't start without one. For
 * staff, OnStart takes the working time from the item, hands out the tool and tells the guest;
 * OnEnd puts the tool away and, on success, tells the guest again and forgets them. The upgradable
 * kind adds a sprite and a skin that follow its controller's level.
 */
#include "stations/items/item_user.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/items/item.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/pets/pet.h"

REGISTER(ItemUser);
REGISTER(UpgradableItemUser);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<UpgradableItemUser, &UpgradableItemUser::upgradeController, &UpgradableItemUser::ApplyUpgradesToItemUser>(
        RevealOrder::ItemUsers);

void ItemUser::Wake() {
    PlayableEntityOverTime::Wake();
    EventsController::Subscribe<Game_Clear, &ItemUser::OnGameClear>(this);
}

void ItemUser::OnGameStart(const GameStartEvent& event) {
    PlayableEntityOverTime::OnGameStart(event);
    // A guest from the last level must not hear of tasks in this one.
    _listeningGuest = nullptr;
    HideIfWanted();
}

void ItemUser::HideIfWanted() {
    if (disableOnStart) Object().SetActive(false);
}

void ItemUser::Disabled() {
    PlayableEntityOverTime::Disabled();
    // The object can be switched off in the middle of a task, and the worker would go on holding
    // the tool.
    PutToolAway();
    onDisable();
}

void ItemUser::PutToolAway() {
    // _worker is set only while a tool is held, so a second call, such as Disabled after OnEnd,
    // does nothing.
    if (_worker) _worker->Hold("");
    _worker = nullptr;
}

void ItemUser::SetListeningGuest(Guest* guest) {
    _listeningGuest = guest;
}

void ItemUser::TellGuest(const char* event) {
    if (_listeningGuest) _listeningGuest->SendRequestEvent(event);
}

void ItemUser::Invoke() {
    if (!isForGuests || _listeningGuest) PlayableEntityOverTime::Invoke();
}

bool ItemUser::OnStart(Employee& employee) {
    if (isForGuests && !_listeningGuest) return false;
    const SceneObject* carried = employee.GetCarriedItemByType(itemSpecifier);
    if (!carried) {
        AssistanceController::Show(itemSpecifier.Name, &employee);
        return false;
    }
    // Read while the item is still in hand, as UseItem comes further down.
    timeForOperation = carried->GetComponent<Item>()->consumingTime;
    PlayableEntityOverTime::OnStart(employee);
    onStart();
    _worker = tool.empty() ? nullptr : employee.Object().GetComponentInChildren<Puppet>(true);
    if (_worker) _worker->Hold(tool);
    if (!isItemRemain) employee.UseItem(itemSpecifier, false);
    TellGuest("CompleteTask_onStart");
    OnStartAnim();
    return true;
}

void ItemUser::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    PutToolAway();
    if (status != TaskStatus::Success) return;
    onComplete();
    TellGuest("CompleteTask");
    // Only success gets this far. After a failed try the guest is kept, so that another try can
    // still complete the task.
    _listeningGuest = nullptr;
    OnEndAnim();
}

// A pet needs no item.
bool ItemUser::OnStart(Pet& pet) {
    // The time comes from the pet. Guests are neither checked for nor told here, and no tool is
    // handed out.
    timeForOperation = pet.GetSpecialOperationTime();
    PlayableEntityOverTime::OnStart(pet);
    onStart();
    OnStartAnim();
    return true;
}

void ItemUser::OnEnd(Pet& pet, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(pet, status);
    if (status != TaskStatus::Success) return;
    onComplete();
    OnEndAnim();
}

// Looks

void UpgradableItemUser::Wake() {
    ItemUser::Wake();
    EventsController::Subscribe<UpdateEntities, &UpgradableItemUser::OnUpdateEntities>(this);
}

void UpgradableItemUser::Start() {
    if (upgradeController) ApplyUpgradesToItemUser();
}

void UpgradableItemUser::OnUpdateEntities() {
    // ApplyUpgradesToItemUser reads the controller's level unchecked, so it is tested here and in
    // Start.
    if (upgradeController && !upgradeController->isJustUpgraded) ApplyUpgradesToItemUser();
    PlayLooped("Idle");
}

void UpgradableItemUser::ApplyUpgradesToItemUser() {
    Picture* sprite = GetUpgradeSprite();
    if (itemUserSprite && sprite) itemUserSprite->sprite = sprite;
    // Level 0 gets skinKey followed by 1, level 2 gets it followed by 3.
    if (skeletonAnimation) skeletonAnimation->SetSkin(skinKey + std::to_string(upgradeController->Level() + 1));
}

// Null without a controller or its level data; the caller then keeps the present sprite.
Picture* UpgradableItemUser::GetUpgradeSprite() const {
    if (const auto* service = dynamic_cast<const ServiceUpgradeController*>(upgradeController.Get()); service && service->serviceUpgradeLevel())
        return service->serviceUpgradeLevel()->serviceSprite;
    if (const auto* generator = dynamic_cast<const GeneratorUpgradeController*>(upgradeController.Get());
        generator && generator->generatorLevelInfo())
        return generator->generatorLevelInfo()->generatorSprite;
    return nullptr;
}

void UpgradableItemUser::PlayLooped(const char* animation) {
    if (skeletonAnimation) skeletonAnimation->Play(0, animation, true);
}
