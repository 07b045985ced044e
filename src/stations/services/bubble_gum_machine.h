#pragma once

#include <string>

#include "gameplay/hotel/line_hand_over.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/hotel_service.h"

class ClipPlayer;
class Guest;
class GuestQueue;
class ObjectPool;
struct TargetedEntityUpdate;

// Sells gum to guests on their way to the reception. The player taps it himself: no staff are needed. It stands there
// from the beginning, and is bought from within a level.
class BubbleGumMachine : public HotelService {
public:
    Ref<ClipPlayer> animator;
    std::string activeAnimationKey, idleAnimationKey;
    Ref<SceneObject> Locked, Unlocked;                // before and after it can be bought
    Ref<SceneObject> lockedMachine, unlockedMachine;  // before and after it was
    Ref<GuestQueue> guestsQueue;                      // its own unless set
    Ref<GuestQueue> queueDependency;                  // where guests go next
    float queueReleaseSeconds = 2;                    // that a guest stays after it was served
    ItemSpecifier dispenseItem;                       // what it gets; nothing where this has no name
    float itemDispenseDelayTime = 0;                  // seconds until it has that
    Ref<SceneObject> chewedItem;                      // what is then seen at its mouth, if anything

    std::string gumMachineOfferId, gumMachineDiscountOfferId;  // that sell it for real money

    // For trees.
    bool HaveFreeSlotsInQueue() const;
    bool IsOwned() const;
    void OnStartAnimation();
    void OnFinishAnimation();

    void OnMouseTapBehavior(bool fromBubble) override;
    void ApplyUpgradesToService() override;

protected:
    void Wake() override;
    void Start() override;
    void OnTapped() override;

private:
    void Touch();
    void OfferToBuy() const;
    void Serve(Guest& guest);
    Routine GiveItem(Ref<Guest> guest);
    void OnUpdateEntities();
    void OnBought(const TargetedEntityUpdate& event);
    Routine Reveal();

    LineHandOver handOver;
    Ref<ObjectPool> itemsPool;

    DESCRIBE(BubbleGumMachine, (HotelService),
             (animator, activeAnimationKey, idleAnimationKey, Locked, Unlocked, lockedMachine, unlockedMachine, guestsQueue, queueDependency,
              queueReleaseSeconds, dispenseItem, itemDispenseDelayTime, chewedItem, gumMachineOfferId, gumMachineDiscountOfferId,
              HaveFreeSlotsInQueue, IsOwned, OnStartAnimation, OnFinishAnimation))
};
