#pragma once

#include <map>
#include <string>
#include <vector>

#include "gameplay/characters/cloth_point_type.h"
#include "gameplay/characters/personality.h"
#include "shared/guest_room_type.h"

class ClothPoint;
class GuestQueue;
class GuestRoom;
class Item;
class ItemUserCustom;

// A guest of the hotel. What it does and when lies in its "Logic" tree.
class Guest : public Personality {
public:
    Ref<SceneObject> guestView;
    bool isRegularCustomer = false;  // stands in the scene from the start
    int GoldMultiplier = 1;
    bool isVip = false;
    bool isCouple = false;
    Ref<ItemUserCustom> itemUserEntity;     // where staff hand over what the guest asked for
    Ref<SceneObject> obtainedItemPosition;  // where the guest holds it
    Ref<GuestQueue> line;                   // where it queued up last; it may still be leaving another one
    bool independentFromGoal = false;       // leaving doesn't count as served
    bool isPerfectOrders = true;            // every request so far was served in time
    bool HaveFailedRequestsForStars = false;
    std::map<ClothPointType, Ref<ClothPoint>> clothList;
    std::vector<std::string> uniqRequestsStorage;  // kinds that this guest gets only once, and has had

    GuestRoom* GetGuestRoom() const;
    void SetGuestRoom(GuestRoom* room);
    Animator* PartnerAnimator() const;
    void SetPartnerAnimator(Animator* partner);
    GuestRoomType LastStoredRoomType() const { return lastRoomTypeStore; }
    bool IsVip() const { return isVip; }
    bool IsGone() const { return isGoneFromHotel; }
    bool IsArrived() const { return isArrived; }
    bool AlreadyLeftRoom() const { return alreadyLeftRoom; }
    bool IsWaitRoom() const { return isWaitRoom; }
    bool IsWaitingForPet() const { return isWaitingForPet; }
    void SetWaitingForPet(bool state) { isWaitingForPet = state; }

    void Arrived();      // counts as checked in, once
    void GuestLeaved();  // leaves the room, which is dirty then
    void Evict();        // leaves the hotel, and counts as served
    bool PickUpCloth(Item& item);
    void OnRequestTimeChanged(Request& request);

    void PlayEmote(Emotion emotion) override;
    void PlayEmote(const std::string& name) override;

    // What the "Logic" tree still has before it.
    int prerequestsCount() const;
    int requestsCount() const;
    int postrequestsCount() const;
    int BubbleGumCount() const;
    bool HaveTaxiRequest() const;

protected:
    void Wake() override;
    virtual void OnGuestAwake();
    void OnTreeStart();

    bool isArrived = false;

private:
    Ref<GuestRoom> guestRoom;
    Ref<Animator> partnerAnimator;
    bool isGoneFromHotel = false;
    bool alreadyLeftRoom = false;
    bool isWaitRoom = false;
    bool isWaitingForPet = false;
    GuestRoomType lastRoomTypeStore = GuestRoomType::Colorless;

    DESCRIBE(Guest, (Personality),
             (guestView, isRegularCustomer, GoldMultiplier, isVip, isCouple, itemUserEntity, obtainedItemPosition, partnerAnimator, independentFromGoal, IsVip,
              Arrived, GuestLeaved, SetWaitingForPet))
};
