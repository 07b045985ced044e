/*
 * Runs the requests in which an item changes hands, and the cook's errand. Configs create the
 * request and copy their settings; InitBehavior then prepares the guest's receiver and listens to
 * it, and OnStateChange opens the door and offers the receiver while the request is Available.
 * When the item is handed over, the callback tells the guest's tree and works out the gold. The
 * receiver belongs to the guest and not to the request, so OnEnd has to take off what was hooked
 * onto it. SelfGoItemRequest uses points of the hotel instead of a receiver.
 */
#include "gameplay/requests/item_requests.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "framework/core/log.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/attach.h"
#include "gameplay/items/global_pool.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "shared/custom_bubble.h"

REGISTER(ItemRequestConfig);
REGISTER(ItemRequestVariantConfig);
REGISTER(ItemDispenseRequestConfig);
REGISTER(SelfGoItemRequestConfig);

namespace {

// Regular customers aren't served in a room, but at a station of their own.
const HotelServiceUpgrade* ServiceOf(const Guest& guest) {
    const auto* regular = dynamic_cast<const RegularGuest*>(&guest);
    // Null means that no station adds gold or patience: the guest isn't a regular one, or depends
    // on no service.
    if (!regular || regular->serviceDependency == HotelUpgradeType::None) return nullptr;
    return FirstUpgradeOfType<HotelServiceUpgrade>(regular->serviceDependency);
}

}  // namespace

std::shared_ptr<Request> ItemRequestConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<ItemRequest>(person);
    request->itemSpecifier = itemSpecifier;
    return request;
}

std::shared_ptr<Request> ItemRequestVariantConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<ItemRequestVariant>(person);
    request->itemSpecifier = itemSpecifier;
    return request;
}

std::shared_ptr<Request> ItemDispenseRequestConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<ItemDispenseRequest>(person);
    request->itemToGive = itemSpecifier;
    request->behaviorPropertyName = behaviorPropertyName;
    request->upgrade = {requestTypeUpgradeLink, upgradeEntity};
    request->roomCustomArtId = roomCustomArtId;
    return request;
}

std::shared_ptr<Request> SelfGoItemRequestConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<SelfGoItemRequest>(person);
    request->itemSpecifier = itemSpecifier;
    request->selfGoIconName = selfGoIconName;
    // The names are turned into objects when the request is created, so these points have to exist
    // in the hotel by then.
    request->startPoint = PathPoint::FindObject(startPathpointName);
    request->finalPoint = PathPoint::FindObject(targetPathpointName);
    request->itemGenerator = PathPoint::FindObject(generatorPoint);
    request->playableEntity = PathPoint::FindObject(playableEntityPoint);
    return request;
}

// At the door

PlayableEntity* DoorRequest::PlayableEntity() const {
    return guest ? guest->itemUserEntity.Get() : nullptr;
}

void DoorRequest::OnStateChange() {
    const bool isAvailable = CurrentState() == RequestState::Available;
    ItemUserCustom& receiver = *guest->itemUserEntity;
    // The receiver can be used only while the request is Available; in other states it is switched
    // off.
    receiver.Object().SetActive(isAvailable);
    GuestRoom* room = guest->GetGuestRoom();
    if (!room) return;
    // Leaving Available doesn't shut the door here. It stays open while the item is handed over,
    // and OnEnd closes it.
    if (isAvailable) {
        room->SetDoorOpen(true);
        if (!dynamic_cast<RegularGuest*>(guest.Get())) step.Set(*guest, *room, true);
    }
    // While the request waits, the receiver stands where the staff member should come to.
    // Afterwards it returns to the guest, so it isn't left behind in the room.
    if (room->employeePosition) receiver.Object().SetParent(isAvailable ? room->employeePosition.Get() : &guest->Object(), false);
}

void DoorRequest::TurnTo(const SceneObject& giver) {
    const auto* newlyweds = dynamic_cast<const MarriedCoupleGuest*>(guest.Get());
    if (newlyweds && newlyweds->isSitting) return;  // they would change seats
    guest->LookTowards(giver);
}

void DoorRequest::OnEnd() {
    GuestRoom* room = guest->GetGuestRoom();
    // Without a room no door was opened and no step taken, so there is nothing to undo.
    if (!room) return;
    step.Set(*guest, *room, false);
    room->SetDoorOpen(false);
}

// Bringing

void ItemRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    DoorRequest::InitBehavior(tree, overrideEmployee);
    ItemUserCustom& receiver = *guest->itemUserEntity;
    receiver.dontUsed = true;
    // The whole map is replaced, so nothing an earlier request accepted remains.
    receiver.itemsTypeMap = {{itemSpecifier, {}}};
    icon = itemSpecifier.Icon();
    receiver.onItemUsed.Add(Bind<&ItemRequest::OnItemReceived>(this));
    // Unless asked to override, the request leaves the receiver's operator as it was.
    if (overrideEmployee) receiver.employeeOperator = employee;

    // A request that brings its own place doesn't gain patience through upgrades.
    TreeVariables& variables = tree.Variables();
    if (variables.Has("GameArea") && !variables.Get<Ref<SceneObject>>("GameArea")) {
        if (GuestRoom* room = guest->GetGuestRoom()) variables.Set("GameArea", &room->Object());
        // Has to wait until here, when the guest and the item to bring are known, as both are read
        // for it.
        CalculatePatienceBonus();
    }
    if (variables.Has("receiver")) variables.Set("receiver", &receiver.Object());
    if (variables.Has("itemType")) variables.Set("itemType", itemSpecifier.Name);
}

// In a room up to three parts add up: the room's service, the item's upgrade and, if the item's
// row asks for it, its generator. With 3, 2 and 1 the bonus is 6. A guest without a room gets only
// the patience of a regular guest's station, if there is one.
void ItemRequest::CalculatePatienceBonus() {
    patienceBonus = 0;
    const GuestRoom* room = guest->GetGuestRoom();
    if (!room) {
        if (const HotelServiceUpgrade* service = ServiceOf(*guest)) patienceBonus = service->GetPatienceTime(SavedUpgradeLevel(service->upgradeType, 0));
        return;
    }
    if (const ServiceUpgradeController* binding = room->upgradeController)
        if (const HotelServiceUpgrade* service = binding->ServiceInfo()) patienceBonus += service->GetPatienceTime(binding->Level());
    const ItemTypeData* row = itemSpecifier.TypeData();
    // An item without a row keeps just the room's part.
    if (!row) return;
    if (const auto* upgrade = FirstUpgradeOfType<HotelItemUpgrade>(row->upgradeDependence))
        patienceBonus += upgrade->GetPatienceTime(SavedUpgradeLevel(row->upgradeDependence, row->numberInType));
    if (!row->addGeneratorBonuses) return;
    if (const auto* generator = FirstUpgradeOfType<HotelGeneratorUpgrade>(row->upgradeOfGenerator))
        patienceBonus += generator->GetPatienceTime(SavedUpgradeLevel(row->upgradeOfGenerator, row->numberOfGenerator));
}

// By what was really brought.
void ItemRequest::CalculateGoldBonus() {
    // Reads item, so it may run only after OnItemReceived has stored what was brought.
    goldBonus = 0;
    const ItemUpgradeController* binding = item->upgradeController;
    if (!binding) return Log::Warning(item.Get(), "guests pay nothing for it, as it has no upgradeController");
    const HotelItemUpgrade* dish = binding->ItemInfo();
    const HotelGeneratorUpgrade* generator = binding->Generatorinfo();
    const int level = binding->Level();
    if (binding->IsIngredient()) {
        // An ingredient earns its own value by the item's level, plus a bonus by the controller's
        // level. That bonus comes from the generator or, where there is none, from the upgrade of
        // the controller's type.
        if (dish) goldBonus += dish->GetGoldValue(binding->ItemLevel());
        if (generator) goldBonus += generator->GetLevel(level).GetItemAsIngredientBonus();
        else if (const auto* own = FirstUpgradeOfType<HotelItemUpgrade>(binding->upgradeType)) goldBonus += own->GetLevel(level).GetItemAsIngredientBonus();
    } else if (generator) {
        // For other items the generator's gold takes the place of the dish's own and isn't added
        // to it.
        goldBonus = generator->GetLevel(level).GetLinkedItemGold();
    } else if (dish) {
        goldBonus = dish->GetGoldValue(level);
    }
    // The station's gold comes on top: 8 for the item and 3 for the service make 11.
    if (const HotelServiceUpgrade* service = ServiceOf(*guest)) goldBonus += service->GetServiceGold(SavedUpgradeLevel(service->upgradeType, 0));
}

void ItemRequest::OnItemReceived(const ItemSpecifier&, Item* brought, const SceneObject& giver) {
    SoundFXController::Play(SoundType::ItemGiven);
    // The tree is told even if no object was brought or the guest has no place to hold one. In
    // that case the method stops right after, and no gold is worked out.
    guest->SendRequestEvent("item-received");
    if (!brought || !guest->obtainedItemPosition) return;
    TurnTo(giver);
    // Stored before the gold is calculated, which depends on it, and kept so that OnEnd can spend
    // it.
    item = brought;
    CalculateGoldBonus();
    AttachTo(guest->obtainedItemPosition, brought->Object());
    brought->Object().SetActive(true);
}

void ItemRequest::OnEnd() {
    // The binding must not outlive the request, or the next item given to this guest would still
    // reach it.
    if (guest->itemUserEntity) guest->itemUserEntity->onItemUsed.Remove(Bind<&ItemRequest::OnItemReceived>(this));
    DoorRequest::OnEnd();
    // Stays null if the request ended before anything was brought, and then nothing is spent.
    if (item) item->Spend();
}

void ItemRequestVariant::OnItemReceived(const ItemSpecifier& received, Item* brought, const SceneObject& giver) {
    ItemRequest::OnItemReceived(received, brought, giver);
    // Keeps what really came, even when no item object was passed along with it.
    itemReceived = received;
}

// Taking away

void ItemDispenseRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    DoorRequest::InitBehavior(tree, overrideEmployee);
    ItemUserCustom& receiver = *guest->itemUserEntity;
    receiver.dontUsed = true;
    receiver.dispenseMode = true;
    // In this mode the receiver waits for somebody to take the item, so the map holds ItemFree;
    // what is handed over is known from itemToGive.
    receiver.itemsTypeMap = {{ItemSpecifier(ItemUserCustom::ItemFree), {}}};
    receiver.onItemDispensed.Add(Bind<&ItemDispenseRequest::OnItemDispensed>(this));
    receiver.employeeOperator = employee;
    TagReceiver(itemToGive.Name);
    ShowArt(true);
    CalculateGoldBonus();
    CalculatePatienceBonus();
}

// Who looks for such an item finds this guest.
void ItemDispenseRequest::TagReceiver(const std::string& hint) {
    // An existing tag is reused and only its hint changes, so repeated requests don't pile up tags
    // on the same receiver.
    SceneObject& receiver = guest->itemUserEntity->Object();
    if (Assistance* tag = receiver.GetComponent<Assistance>()) tag->infoValue = hint;
    else Assistance::AddTo(receiver, hint);
}

void ItemDispenseRequest::ShowArt(bool state) {
    // Does nothing without a room or an art id.
    if (GuestRoom* room = guest->GetGuestRoom(); room && !roomCustomArtId.empty()) room->ShowCustomArt(roomCustomArtId, state);
}

void ItemDispenseRequest::OnItemDispensed(const ItemSpecifier&, Employee* employee) {
    guest->SendRequestEvent("item-dispensed");
    if (employee) {
        if (const GlobalPool* items = Scenes::FindFirstInScene<GlobalPool>())
            if (SceneObject* object = items->GetFromPool(itemToGive)) employee->PickUpItem(*object);
        TurnTo(employee->Object());
    }
    ShowArt(false);
    // Leaves a lasting mark in the guest's tree under the configured name, so that later steps can
    // see that the item has been taken.
    if (!behaviorPropertyName.empty()) guest->LogicBehavior()->Variables().Set(behaviorPropertyName, 1);
    CalculateGoldBonus();
}

void ItemDispenseRequest::OnEnd() {
    if (ItemUserCustom* receiver = guest->itemUserEntity) {
        receiver->onItemDispensed.Remove(Bind<&ItemDispenseRequest::OnItemDispensed>(this));
        // ItemRequest::InitBehavior doesn't reset this mode, so a guest who next wants something
        // brought would otherwise keep a receiver that gives things away.
        receiver->dispenseMode = false;
        TagReceiver("");
    }
    // Repeated here because a request can end without anything being taken, and then
    // OnItemDispensed hasn't hidden the art.
    ShowArt(false);
    DoorRequest::OnEnd();
}

// The cook

PlayableEntity* SelfGoItemRequest::PlayableEntity() const {
    return playableEntity ? playableEntity->GetComponent<::PlayableEntity>() : nullptr;
}

// None inside the optional isn't the same as an empty optional: RequestBubbleView then takes its
// colour from the special kind, and it doesn't change with patience.
std::optional<CustomBubble> SelfGoItemRequest::SpecialBubble() const { return CustomBubble::None; }

void SelfGoItemRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    // Calls BehavioralRequest directly and skips DoorRequest, as no receiver is prepared here.
    BehavioralRequest::InitBehavior(tree, overrideEmployee);
    TreeVariables& variables = tree.Variables();
    // The tree finds its route in these variables, so they are set after the base has prepared it.
    variables.Set("StartPlace", startPoint);
    variables.Set("FinalPlace", finalPoint);
    variables.Set("ItemGenerator", itemGenerator);
    variables.Set("SelfGoBubbleName", selfGoIconName);
    isSafeRequest = true;
}

