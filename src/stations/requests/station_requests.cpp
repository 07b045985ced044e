/*
 * Builds guests' requests from their configs and runs them against a station, a room or the
 * guest's own receiver. A config's CreateRequest copies its settings into a new request;
 * InitBehavior then looks up path points, fills the variables of the behavior tree and sets
 * bonuses; OnStateChange shows or hides what belongs to asking; OnEnd takes back what was hooked
 * up. Escort and monkey requests borrow the guest's itemUserEntity, so handlers added to it have
 * to come off again at the end. What happens there reaches the tree as an event through
 * SendRequestEvent.
 */
#include "stations/requests/station_requests.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "framework/core/log.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/attach.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_user.h"

REGISTER(StationRequestConfig);
REGISTER(RequestToTargetConfig);
REGISTER(EscortToTargetRequestConfig);
REGISTER(RequestActivateServiceConfig);
REGISTER(TaxiRequestConfig);
REGISTER(SpecialRequestConfig);
REGISTER(GhostRequestConfig);
REGISTER(ScareMonkeyRequestConfig);

namespace {

// Not every tree needs all that a request knows.
void SetIfWanted(BehaviorTree& tree, const char* name, Value value) {
    if (tree.Variables().Has(name)) tree.Variables().Set(name, std::move(value));
}

// Each room has places of its own, called after it.
SceneObject* PointOf(const Guest& guest, const std::string& name) {
    // For a room called 12, ServePosition becomes ServePosition_12. The guest must already have a
    // room when InitBehavior asks for this.
    return PathPoint::FindObject(name + "_" + guest.GetGuestRoom()->Name());
}

// The guest's receiver, through which staff do something that needs no item.
ItemUserCustom& TakeReceiver(Guest& guest) {
    ItemUserCustom& receiver = *guest.itemUserEntity;
    // Replaces the whole map, so whatever the receiver accepted for an earlier request no longer
    // counts.
    receiver.itemsTypeMap = {{ItemSpecifier(ItemUserCustom::ItemFree), {}}};
    return receiver;
}

void ShowReceiver(const Guest& guest, bool state) {
    guest.itemUserEntity->Object().SetActive(state);
}

void DropBubble(Guest& guest) {
    guest.attachedBubble = nullptr;
}

}  // namespace

void StationRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    GuestBehavioralRequest::InitBehavior(tree, overrideEmployee);
    // Without a name there is nothing to look up, and station stays null. A name that isn't found
    // is logged and has the same result, so PlayableEntity() may return null.
    if (PlayableEntityPathpointName.empty()) return;
    SceneObject* place = PathPoint::FindObject(PlayableEntityPathpointName);
    if (!place) return Log::Error<StationRequest>("guests wish to go to " + PlayableEntityPathpointName + ", which isn't in this hotel");
    // The leading :: is needed, because inside the class PlayableEntity names the method and hides
    // the type.
    station = place->GetComponent<::PlayableEntity>();
    SetIfWanted(tree, "TargetObject", place);
}

// To a station

template <class T>
std::shared_ptr<T> RequestToTargetConfig::Create(Personality& person) {
    const auto request = ICreateOrder<T>(person);
    request->upgrade = {requestTypeUpgradeLink, upgradeEntity};
    request->PlayableEntityPathpointName = playableEntityPathpointName;
    request->isAlwaysUnlocked = isAlwaysUnlocked;
    request->isSafeRequest = isSafeRequest;
    request->itemInfo = itemInfo;
    request->FullQueueIconId = fullQueueIconId;
    if (isUseCustomUpgradeIcons) {
        // The level is the index into both lists: 0 takes the first names, 2 the third. Each list
        // needs an entry for every level that can be saved, since at() throws past the end. The
        // plain fullQueueIconId copied above is replaced.
        const int level = SavedUpgradeLevel(requestTypeUpgradeLink, 0);
        request->icon = LocationConfig::Instance()->assistIcons.at(CustomRequestIcons.at(level));
        request->FullQueueIconId = CustomFullQuesueIcons.at(level);
    }
    return request;
}

std::shared_ptr<Request> RequestToTargetConfig::CreateRequest(Personality& person) {
    return Create<RequestToTarget>(person);
}

void RequestToTarget::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    StationRequest::InitBehavior(tree, overrideEmployee);
    if (!FullQueueIconId.empty()) tree.Variables().Set("FullQueueIcon", FullQueueIconId);
    CalculateGoldBonus();
    CalculatePatienceBonus();
}

std::shared_ptr<Request> EscortToTargetRequestConfig::CreateRequest(Personality& person) {
    const auto request = Create<EscortToTargetRequest>(person);
    request->extraPathpointName = extraPathpointName;
    return request;
}

PlayableEntity* EscortToTargetRequest::PlayableEntity() const {
    // Staff work at the guest here, so the answer is its receiver and not the station that
    // StationRequest found; that one still serves as the tree's TargetObject.
    return guest ? guest->itemUserEntity.Get() : nullptr;
}

void EscortToTargetRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    RequestToTarget::InitBehavior(tree, overrideEmployee);
    servePosition = PointOf(*guest, "ServePosition");
    tree.Variables().Set("ServePosition", servePosition);
    tree.Variables().Set("RoomObject", &guest->GetGuestRoom()->Object());
    if (!extraPathpointName.empty()) SetIfWanted(tree, "EmployeeExitPoint", PathPoint::FindObject(extraPathpointName));
    SetIfWanted(tree, "GuestView", guest->guestView);

    ItemUserCustom& receiver = TakeReceiver(*guest);
    receiver.onItemUsed.Add(Bind<&EscortToTargetRequest::OnReadyToWalkScared>(this));
    // PlayableEntity::Invoke picks the task queue by employeeOperator, so this decides who comes
    // for the guest.
    if (overrideEmployee) receiver.employeeOperator = employee;
    attachBubbleToPerson = true;
}

void EscortToTargetRequest::OnReadyToWalkScared() {
    guest->SendRequestEvent("CompleteTask");
}

// As long as it asks, whoever comes for it stands at its door.
void EscortToTargetRequest::OnStateChange() {
    const bool isAsking = CurrentState() == RequestState::Available;
    if (const GuestRoom* room = guest->GetGuestRoom()) step.Set(*guest, *room, isAsking);
    ShowReceiver(*guest, isAsking);
    // While asking, the receiver hangs at the serve position, if there is one; in every other
    // state it goes back under the guest.
    guest->itemUserEntity->Object().SetParent(isAsking && servePosition ? servePosition.Get() : &guest->Object(), false);
    if (CurrentState() == RequestState::Finished) DropBubble(*guest);
}

void EscortToTargetRequest::OnEnd() {
    // Bind has to name the same method and object as in InitBehavior to find the handler. Left in
    // place, it would call this request for uses that belong to a later one.
    guest->itemUserEntity->onItemUsed.Remove(Bind<&EscortToTargetRequest::OnReadyToWalkScared>(this));
}

std::shared_ptr<Request> RequestActivateServiceConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<RequestActivateService>(person);
    request->PlayableEntityPathpointName = playableEntityPathpointName;
    request->isSafeRequest = isSafeRequest;
    request->goldBonus = goldReward;
    return request;
}

void RequestActivateService::OnStateChange() {
    GuestRoom* room = guest->GetGuestRoom();
    // Other states change nothing, so once the guest has asked, the door stays open and the step
    // taken until OnEnd.
    if (!room || CurrentState() != RequestState::Available) return;
    room->SetDoorOpen(true);
    step.Set(*guest, *room, true);
}

void RequestActivateService::OnEnd() {
    GuestRoom* room = guest->GetGuestRoom();
    if (!room) return;
    // Undoes OnStateChange in reverse: first the step is given up, then the door shuts.
    step.Set(*guest, *room, false);
    room->SetDoorOpen(false);
}

// By taxi

std::shared_ptr<Request> TaxiRequestConfig::CreateRequest(Personality& person) {
    return ICreateOrder<TaxiRequest>(person);
}

void TaxiRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    StationRequest::InitBehavior(tree, overrideEmployee);
    const UpgradeLink upgrade{HotelUpgradeType::TaxiStation, UpgradeEntity::Service};
    goldBonus = upgrade.Gold();
    patienceBonus = upgrade.Patience();
    if (!icon) icon = LocationConfig::Instance()->assistIcons.at("WaitTaxiSlot");  // each hotel has its own kind of taxi
}

RequestBonus TaxiRequest::GetRequestBonuses() {
    // Asking for the bonuses also plays the farewell, so a second call would play it twice.
    guest->PlayEmote(Emotion::GoodBye);
    return StationRequest::GetRequestBonuses();
}

void TaxiRequest::OnEnd() {
    // Clears the flag whatever the outcome, so that the happy walk isn't carried on after the
    // request.
    if (guest->animator) guest->animator->SetBool("WalkHappy", false);
}

// Something special

std::shared_ptr<Request> SpecialRequestConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<SpecialRequest>(person);
    request->PlayableEntityPathpointName = playableEntityPathpointName;
    request->isSafeRequest = isSafeRequest;
    request->isGivingLike = isGivingLike;
    request->upgrade = {requestTypeUpgradeLink, UpgradeEntity::Service};
    request->customBubbleType = customBubbleType;
    request->isDispensingItem = isDispensingItem;
    request->pathpointParameter_1 = pathpointParameter_1;
    request->pathpointParameter_2 = pathpointParameter_2;
    return request;
}

void SpecialRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    StationRequest::InitBehavior(tree, overrideEmployee);
    for (const std::string& name : {pathpointParameter_1, pathpointParameter_2})
        if (!name.empty()) tree.Variables().Set(name, PathPoint::FindObject(name));
    if (isDispensingItem) guest->itemUserEntity->onItemUsed.Add(Bind<&SpecialRequest::OnItemReceived>(this));
    patienceBonus = upgrade.Patience();
}

void SpecialRequest::OnItemReceived(const ItemSpecifier&, Item* item, const SceneObject& giver) {
    // BubbleGumMachine::GiveItem raises this event with an item from its pool. With no item, or no
    // place on the guest to hold it, nothing is kept, and OnEnd has nothing to spend.
    if (!item || !guest->obtainedItemPosition) return;
    guest->LookTowards(giver);
    dispensedItem = item;
    AttachTo(guest->obtainedItemPosition, item->Object());
    item->Object().SetActive(true);
}

RequestBonus SpecialRequest::GetRequestBonuses() {
    CalculateGoldBonus();
    RequestBonus bonus;
    // A late guest gets the default bonus. In time, a goldBonus of 10 and a GoldMultiplier of 2
    // pay 20, and isGivingLike adds one like.
    if (GetRemainingTime() <= 0) return bonus;
    bonus.goldBonus = goldBonus * guest->GoldMultiplier;
    bonus.likeBonus = isGivingLike ? 1 : 0;
    return bonus;
}

void SpecialRequest::OnEnd() {
    // Without dispensing InitBehavior hooked up no handler, so there is nothing to take back.
    if (!isDispensingItem) return;
    guest->itemUserEntity->onItemUsed.Remove(Bind<&SpecialRequest::OnItemReceived>(this));
    if (dispensedItem) dispensedItem->Spend();
}

// The ghost

std::shared_ptr<Request> GhostRequestConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<GhostRequest>(person);
    request->upgrade = {requestTypeUpgradeLink, upgradeEntity, requestTypeUpgradeNumber};
    return request;
}

void GhostRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    GuestBehavioralRequest::InitBehavior(tree, overrideEmployee);
    // The ghost's place depends on the room, so there is no PlayableEntityPathpointName here. Each
    // room that can get a ghost needs its own GhostEntity point, with the entity on it.
    SceneObject* place = PointOf(*guest, "GhostEntity");
    ghost = place->GetComponent<::PlayableEntity>();
    tree.Variables().Set("GhostEntity", place);
    tree.Variables().Set("OutsidePosition", PointOf(*guest, "OutsidePosition"));
    tree.Variables().Set("RoomObject", &guest->GetGuestRoom()->Object());
    // Only an ItemUser can listen to a guest; for other entities the cast yields null and this is
    // left out.
    if (auto* user = dynamic_cast<ItemUser*>(ghost.Get())) user->SetListeningGuest(guest);
    attachBubbleToPerson = true;
    goldBonus = upgrade.Gold();
    patienceBonus = upgrade.Patience();
}

void GhostRequest::OnStateChange() {
    const bool isAsking = CurrentState() == RequestState::Available;
    if (GuestRoom* room = guest->GetGuestRoom()) {
        // Both follow isAsking, so the next state shuts the door again and the class needs no
        // OnEnd of its own.
        room->SetDoorOpen(isAsking);
        step.Set(*guest, *room, isAsking);
    }
    if (CurrentState() == RequestState::Finished) DropBubble(*guest);
}

// The monkey

std::shared_ptr<Request> ScareMonkeyRequestConfig::CreateRequest(Personality& person) {
    return ICreateOrder<ScareMonkeyRequest>(person);
}

PlayableEntity* ScareMonkeyRequest::PlayableEntity() const {
    return guest ? guest->itemUserEntity.Get() : nullptr;
}

void ScareMonkeyRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    GuestBehavioralRequest::InitBehavior(tree, overrideEmployee);
    ItemUserCustom& receiver = TakeReceiver(*guest);
    receiver.dontUsed = true;
    receiver.onItemUsed.Add(Bind<&ScareMonkeyRequest::OnMonkeyScared>(this));
    receiver.employeeOperator = HotelPosition::Hostess;
    // A duration of 1 makes driving the monkey away take a moment. OnEnd sets it back to 0,
    // because the receiver stays with the guest.
    receiver.timeForOperation = 1;

    const SceneObject* place = PathPoint::FindObject("BathService");
    const auto* bathHouse = place ? place->GetComponent<ServiceUpgradeController>() : nullptr;
    // Without a bath house or its service info, patienceBonus keeps the value it had.
    if (bathHouse && bathHouse->ServiceInfo()) patienceBonus = bathHouse->ServiceInfo()->GetPatienceTime(bathHouse->Level());
}

void ScareMonkeyRequest::OnStateChange() {
    ShowReceiver(*guest, CurrentState() == RequestState::Available);
}

void ScareMonkeyRequest::OnMonkeyScared() {
    guest->SendRequestEvent("scareMonkey");
}

RequestBonus ScareMonkeyRequest::GetRequestBonuses() {
    // The call is made for its effects; its result is dropped and an empty bonus returned.
    GuestBehavioralRequest::GetRequestBonuses();  // who comes late still spoils the guest's evening
    return {};
}

void ScareMonkeyRequest::OnEnd() {
    ItemUserCustom& receiver = *guest->itemUserEntity;
    receiver.onItemUsed.Remove(Bind<&ScareMonkeyRequest::OnMonkeyScared>(this));
    receiver.timeForOperation = 0;
}
