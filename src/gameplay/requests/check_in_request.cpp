/*
 * Makes and runs the request by which a guest gets a room or gives it back. CreateRequest copies
 * the settings; InitBehavior then sees from the guest's room which of the two it is, picks the
 * desk and fills the tree's variables. For a check-in, TryMoveIn later assigns the room and works
 * out the gold, and GetRequestBonuses adds what the level counts. moveOut, the room type and the
 * desk feed the bonus calculations, so they have to be set first.
 */
#include "gameplay/requests/check_in_request.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "framework/config/resource_config.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/boosters_node.h"

REGISTER(CheckInConfig);

namespace {

// Gives null both when the path point isn't found and when its object has no such component.
template <class T>
T* StationAt(const std::string& pathPoint) {
    SceneObject* object = PathPoint::FindObject(pathPoint);
    return object ? object->GetComponent<T>() : nullptr;
}

}  // namespace

std::shared_ptr<Request> CheckInConfig::CreateRequest(Personality& person) {
    const auto request = ICreateOrder<CheckInRequest>(person);
    const ResourceConfig::Resource* coin = ResourceConfigManager::CurrentMainCoin();
    // The picture of the current coin comes first; the configured icon serves only where there is
    // no coin.
    request->moveOutIcon = coin ? coin->BubbleIcon : moveOutIcon;
    request->coupleMoveInIcon = coupleMoveInIcon;
    request->isStrictRequest = isStrictRequest;
    request->requestingRoomType = roomType;
    request->externalPlayableEntityPath = externalPlayableEntityPoint;
    const auto& rooms = LocationConfig::Instance()->roomsConfig;
    // An icon set in the config wins over the hotel's own. Otherwise both the single and the
    // couple icon come from the hotel's entry for this room type, if it has one.
    if (const auto own = rooms.find(roomType); !requestIcon && own != rooms.end()) {  // each hotel has its own kind of rooms
        request->icon = own->second.wishIcon;
        request->coupleMoveInIcon = own->second.coupleWishIcon;
    }
    return request;
}

// The external station takes precedence over the desk. The result is null if neither was found.
PlayableEntity* CheckInRequest::PlayableEntity() const {
    return externalPlayableEntity ? externalPlayableEntity.Get() : desk.Get();
}

void CheckInRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    GuestBehavioralRequest::InitBehavior(tree, overrideEmployee);
    externalPlayableEntity = StationAt<::PlayableEntity>(externalPlayableEntityPath);

    const GuestRoom* held = guest->GetGuestRoom();
    // A guest who has already left the room but not yet paid counts as checking out too.
    moveOut = held || guest->AlreadyLeftRoom();
    if (moveOut) {
        // The type is needed before the gold, which is looked up by it. Someone who has given up
        // the room is charged by the last type stored. For a check-in the gold has to wait until
        // TryMoveIn, as no room is known yet.
        roomType = held ? held->type : guest->LastStoredRoomType();
        CalculateGoldBonus();
    }
    if (moveOut) icon = moveOutIcon;
    else if (guest->isCouple) icon = coupleMoveInIcon;
    desk = StationAt<ReceptionPart>(moveOut ? "MoveOutReception" : "MoveInReception");
    // Has to follow the choice of the desk, whose upgrade gives the patience.
    CalculatePatienceBonus();

    TreeVariables& variables = tree.Variables();
    variables.Set("IsCheckingOut", moveOut);
    variables.Set("ReceptionObject", desk ? &desk->Object() : nullptr);
    variables.Set("ExitPosition", desk ? desk->leavePoint : Ref<SceneObject>());
    if (variables.Has("GuestView") && guest->guestView) variables.Set("GuestView", guest->guestView);

    if (requestingRoomType == GuestRoomType::VIP) TryGiveAwayPrerequests();
    person->OnRequestUpdate.Add(Bind<&CheckInRequest::OnRequestUpdate>(this));
}

bool CheckInRequest::TryMoveIn(GuestRoom* room) {
    if (!room || !dynamic_cast<CheckInConfig*>(asset.Get())) return false;
    guest->SetGuestRoom(room);
    roomType = room->type;
    SetWalkHappy(true);
    // A VIP room suits everybody. Otherwise the types must match, and Colorless doesn't count as a
    // match: a guest without a wish gets the plain check-in gold.
    isWantedRoomColor = roomType == GuestRoomType::VIP || (requestingRoomType != GuestRoomType::Colorless && roomType == requestingRoomType);
    // The booster helps only guests who had a wish and didn't get it, so the effect plays just
    // when it makes a difference.
    if (!isWantedRoomColor && requestingRoomType != GuestRoomType::Colorless && BoostersNode::IsBoosterActive(BoosterType::Rainbow)) {
        isWantedRoomColor = true;
        if (room->rainbowEffect) room->rainbowEffect->Play();
    }
    // Comes last, because the gold depends on both the room type and isWantedRoomColor.
    CalculateGoldBonus();
    return true;
}

// The value is set and not added to, so it can be worked out again. Without a desk, its controller
// or a service it is 0.
void CheckInRequest::CalculatePatienceBonus() {
    const HotelServiceUpgrade* service = desk && desk->upgradeController ? desk->upgradeController->ServiceInfo() : nullptr;
    patienceBonus = service ? service->GetPatienceTime(desk->upgradeController->Level()) : 0;
}

void CheckInRequest::CalculateGoldBonus() {
    goldBonus = 0;
    // The value of the room type also serves as the number of the upgrade, so the order of that
    // enumeration matters here.
    const int number = static_cast<int>(roomType);
    const auto* rooms = dynamic_cast<const HotelServiceUpgrade*>(FindUpgrade(HotelUpgradeType::GuestRoom, number));
    if (!rooms) return;
    const int level = SavedUpgradeLevel(HotelUpgradeType::GuestRoom, number);
    goldBonus = moveOut ? rooms->GetGoldCheckOut(level) : isWantedRoomColor ? rooms->GetGoldCheckInNeededColor(level) : rooms->GetGoldCheckIn(level);
    // The two doublings multiply: a base of 10 becomes 20 for a regular guest, and 40 if that
    // guest also wished for a VIP room and got it without being a VIP.
    if (dynamic_cast<RegularGuest*>(guest.Get())) goldBonus *= 2;
    if (requestingRoomType == GuestRoomType::VIP && roomType == GuestRoomType::VIP && !guest->isVip) goldBonus *= 2;
}

RequestBonus CheckInRequest::GetRequestBonuses() {
    RequestBonus bonus = GuestBehavioralRequest::GetRequestBonuses();
    if (moveOut) {
        bonus.starBonus = guest->isPerfectOrders ? 1 : 0;
    } else {
        // A VIP room for somebody who never asked for one: all waiting is forgiven.
        if (requestingRoomType != GuestRoomType::VIP && roomType == GuestRoomType::VIP) {
            bonus.goldBonus = GoldAtStage(RequestSpeed::Perfect);
            bonus.likeBonus = 1;
        }
        bonus.checkedIn = 1;
        bonus.roomColorBonus = isWantedRoomColor ? 1 : 0;
        const GameSessionSetup* director = GameSessionSetup::Instance();
        // Asking for the bonuses of a check-in also tells the level's tree about it, so a second
        // call would send the event again.
        if (BehaviorTree* level = director ? director->Behavior() : nullptr) level->SendEvent("Guest_CheckedIn");
    }
    // A married couple can earn the star at check-in too, if its orders were perfect and this
    // request brings exactly one like.
    if (dynamic_cast<MarriedCoupleGuest*>(guest.Get()) && guest->isPerfectOrders && bonus.likeBonus == 1) bonus.starBonus = 1;
    return bonus;
}

// Who gave up on something doesn't wait for a taxi.
void CheckInRequest::OnRequestUpdate(Request& request) {
    if (request.CurrentState() != RequestState::Expired) return;
    if (TreeVariable* taxi = person->LogicBehavior()->Variables().Find("Taxi")) taxi->Set(false);
}

void CheckInRequest::SetWalkHappy(bool happy) {
    if (guest->animator) guest->animator->SetBool("WalkHappy", happy);
}

void CheckInRequest::OnEnd() {
    person->OnRequestUpdate.Remove(Bind<&CheckInRequest::OnRequestUpdate>(this));
    SetWalkHappy(false);
    // Only a check-out may end with a goodbye, and not while the person's current request has
    // expired.
    if (!moveOut || (person->request && person->request->CurrentState() == RequestState::Expired)) return;
    const TreeVariables& variables = person->LogicBehavior()->Variables();
    // AutoGoodbye decides alone where the tree has it. Otherwise the guest says goodbye here only
    // if the tree has Taxi and it is false; with neither variable nothing is said.
    const bool saysGoodbye = variables.Has("AutoGoodbye") ? variables.Get<bool>("AutoGoodbye") : variables.Has("Taxi") && !variables.Get<bool>("Taxi");
    if (saysGoodbye) person->PlayEmote(Emotion::GoodBye);
}

// What a VIP would wish before checking in goes to the first guest who has no such wish and hasn't begun with them.
void CheckInRequest::TryGiveAwayPrerequests() {
    TreeVariables& own = guest->LogicBehavior()->Variables();
    const int count = own.Get<int>("PreRequestCount");
    if (count == 0) return;
    const GameSessionSetup* director = GameSessionSetup::Instance();
    for (const Ref<SceneObject>& object : director ? director->GetAllGuests() : std::vector<Ref<SceneObject>>()) {
        const Guest* other = object ? object->GetComponent<Guest>() : nullptr;
        if (!other || !other->LogicBehavior()) continue;
        TreeVariables& variables = other->LogicBehavior()->Variables();
        // A guest qualifies only if its tree knows PrerequestsStarted, hasn't started and has a
        // count of 0. The VIP can't pick itself, because its own count is cleared only after the
        // loop.
        if (!variables.Has("PrerequestsStarted") || variables.Get<bool>("PrerequestsStarted") || variables.Get<int>("PreRequestCount") != 0) continue;
        variables.Set("PreRequestCount", count);
        if (const TreeVariable* requests = own.Find("PreRequests")) variables.Set("PreRequests", requests->GetValue());
        break;
    }
    // Cleared even if nobody could take the wishes over; they are dropped then, and the VIP goes
    // straight to the check-in.
    own.Set("PreRequestCount", 0);
}
