#pragma once

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class BaseUpgradeController;
class Guest;
class Picture;
class Puppet;
class SpriteRenderer;

// Where one kind of item is put to use: a dirty room wants a cleaning kit.
class ItemUser : public PlayableEntityOverTime {
public:
    bool isItemRemain = false;    // the item stays in the hands
    bool disableOnStart = false;  // hidden when a level begins or ends
    bool isForGuests = false;     // does nothing while none waits for it
    ItemSpecifier itemSpecifier;
    std::string tool;             // is in the hand of whoever works here
    Callbacks<> onStart, onDisable, onComplete;

    void SetListeningGuest(Guest* guest);  // whose request waits for this

    void Invoke() override;
    bool OnStart(Employee& employee) override;
    bool OnStart(Pet& pet) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    void OnEnd(Pet& pet, TaskStatus status) override;

protected:
    void Wake() override;
    void Disabled() override;
    void OnGameStart(const GameStartEvent& event) override;
    virtual void OnGameClear() { HideIfWanted(); }
    virtual void OnStartAnim() {}
    virtual void OnEndAnim() {}

private:
    void HideIfWanted();
    void TellGuest(const char* event);
    void PutToolAway();

    Ref<Guest> _listeningGuest;
    Ref<Puppet> _worker;

    DESCRIBE(ItemUser, (PlayableEntityOverTime),
             (isItemRemain, disableOnStart, isForGuests, itemSpecifier, tool, onStart, onDisable, onComplete, SetListeningGuest))
};

// One whose looks follow an upgrade.
class UpgradableItemUser : public ItemUser {
public:
    Ref<SpriteRenderer> itemUserSprite;
    Ref<BaseUpgradeController> upgradeController;
    Ref<Puppet> skeletonAnimation;
    std::string skinKey;  // "Grill" wears the skin Grill1 at first

    void ApplyUpgradesToItemUser();
    Picture* GetUpgradeSprite() const;

protected:
    void Wake() override;
    void Start() override;
    void OnGameClear() override {}  // stays in sight until the next level begins
    void OnStartAnim() override { PlayLooped("Active"); }
    void OnEndAnim() override { PlayLooped("Idle"); }

private:
    void OnUpdateEntities();
    void PlayLooped(const char* animation);

    DESCRIBE(UpgradableItemUser, (ItemUser), (itemUserSprite, upgradeController, skeletonAnimation, skinKey))
};
