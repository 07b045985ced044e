#pragma once

#include <string>

#include "gameplay/hotel/door_step.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/upgrades/upgrade_link.h"

class Employee;
class GuestRoom;
class Item;

// Requests for something that is carried: to the guest, away from it, or by the cook for itself.

class ItemRequestConfig : public BehavioralRequestConfig {
public:
    ItemSpecifier itemSpecifier;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(ItemRequestConfig, (BehavioralRequestConfig), (itemSpecifier))
};

class ItemRequestVariantConfig : public BehavioralRequestConfig {
public:
    ItemSpecifier itemSpecifier;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(ItemRequestVariantConfig, (BehavioralRequestConfig), (itemSpecifier))
};

class ItemDispenseRequestConfig : public BehavioralRequestConfig {
public:
    HotelUpgradeType requestTypeUpgradeLink = HotelUpgradeType::None;
    UpgradeEntity upgradeEntity = UpgradeEntity::Item;
    std::string roomCustomArtId;
    ItemSpecifier itemSpecifier;
    std::string behaviorPropertyName;  // a variable of the guest's "Logic" tree that says it was done

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(ItemDispenseRequestConfig, (BehavioralRequestConfig),
             (requestTypeUpgradeLink, upgradeEntity, roomCustomArtId, itemSpecifier, behaviorPropertyName))
};

class SelfGoItemRequestConfig : public BehavioralRequestConfig {
public:
    ItemSpecifier itemSpecifier;
    // Names of path points.
    std::string startPathpointName, targetPathpointName, generatorPoint;
    std::string selfGoIconName;
    std::string playableEntityPoint;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(SelfGoItemRequestConfig, (BehavioralRequestConfig),
             (itemSpecifier, startPathpointName, targetPathpointName, generatorPoint, selfGoIconName, playableEntityPoint))
};

// A guest at the door of its room: what is handed over there goes through its item receiver.
class DoorRequest : public GuestBehavioralRequest {
public:
    ::PlayableEntity* PlayableEntity() const override;
    void OnEnd() override;

protected:
    void OnStateChange() override;
    void TurnTo(const SceneObject& giver);

private:
    DoorStep step;
};

// Staff bring an item.
class ItemRequest : public DoorRequest {
public:
    ItemSpecifier itemSpecifier;
    Ref<Item> item;  // once it is there

    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    void ForceRequestIcon(Picture* sprite) override { icon = sprite; }
    void OnEnd() override;

protected:
    virtual void OnItemReceived(const ItemSpecifier& received, Item* item, const SceneObject& giver);
    void CalculatePatienceBonus() override;
    void CalculateGoldBonus() override;
};

// The same, and knows what was brought.
class ItemRequestVariant : public ItemRequest {
public:
    ItemSpecifier itemReceived;

protected:
    void OnItemReceived(const ItemSpecifier& received, Item* item, const SceneObject& giver) override;
};

// Staff take an item away.
class ItemDispenseRequest : public DoorRequest {
public:
    std::string roomCustomArtId;
    UpgradeLink upgrade;
    ItemSpecifier itemToGive;
    std::string behaviorPropertyName;

    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    void OnEnd() override;

protected:
    void CalculatePatienceBonus() override { patienceBonus = upgrade.Patience(); }
    void CalculateGoldBonus() override { goldBonus = upgrade.Gold(); }

private:
    void OnItemDispensed(const ItemSpecifier& dispensed, Employee* employee);
    void ShowArt(bool state);
    void TagReceiver(const std::string& hint);
};

// The cook is out of something, and gets it itself if nobody brings it in time.
class SelfGoItemRequest : public BehavioralRequest {
public:
    ItemSpecifier itemSpecifier;
    Ref<SceneObject> startPoint, finalPoint, itemGenerator, playableEntity;
    std::string selfGoIconName;

    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    ::PlayableEntity* PlayableEntity() const override;
    std::optional<CustomBubble> SpecialBubble() const override;
    void Update(float dt) override { UpdateOnlyStage(dt); }
    float GetRemainingTime() const override { return TimeInOnlyStage(); }
};
