/*
 * Pairs each kind of request with a config that holds its settings. CreateRequest makes a new
 * request with the settings copied in, so one config can serve many guests while each request
 * keeps its own state, such as the door step or the item received. Requests for a fixed station
 * derive from StationRequest, which finds it by path point; the ghost and the monkey go without,
 * and find their entity through the guest. PlayableEntity() tells which entity the work is done
 * at, and the bonuses say what it pays.
 */
#pragma once

#include <string>
#include <vector>

#include "gameplay/hotel/door_step.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/upgrades/upgrade_link.h"
#include "shared/custom_bubble.h"

class Item;
class TreeVariables;

// Requests for what a station does: guests go there, or somebody sees to it that it is done. Each names the path point
// at which the station stands.

class StationRequestConfig : public BehavioralRequestConfig {
public:
    std::string playableEntityPathpointName;
    // SpecialRequest turns it into a bonus of one like, if the guest is served in time.
    bool isGivingLike = false;
    bool isSafeRequest = false;

    DESCRIBE(StationRequestConfig, (BehavioralRequestConfig), (playableEntityPathpointName, isGivingLike, isSafeRequest))
};

class RequestToTargetConfig : public StationRequestConfig {
public:
    HotelUpgradeType requestTypeUpgradeLink = HotelUpgradeType::None;
    UpgradeEntity upgradeEntity = UpgradeEntity::Service;
    std::string fullQueueIconId;  // over who waits for a place in line
    bool isAlwaysUnlocked = false;
    bool isUseCustomUpgradeIcons = false;  // the icons follow the upgrade: names of the location's hints, by level
    // Index 0 belongs to level 0, and both lists have to cover the same levels, as one level picks
    // from both.
    std::vector<std::string> CustomRequestIcons, CustomFullQuesueIcons;
    ItemSpecifier itemInfo;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

protected:
    // Shared by this config and EscortToTargetRequestConfig, so that the common settings are
    // copied in one place. T is the request class to make; the body can stay in the source file
    // because both uses are there.
    template <class T>
    std::shared_ptr<T> Create(Personality& person);

    DESCRIBE(RequestToTargetConfig, (StationRequestConfig),
             (requestTypeUpgradeLink, upgradeEntity, fullQueueIconId, isAlwaysUnlocked, isUseCustomUpgradeIcons, CustomRequestIcons,
              CustomFullQuesueIcons, itemInfo))
};

class EscortToTargetRequestConfig : public RequestToTargetConfig {
public:
    std::string extraPathpointName;  // where staff leave

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(EscortToTargetRequestConfig, (RequestToTargetConfig), (extraPathpointName))
};

class RequestActivateServiceConfig : public StationRequestConfig {
public:
    // Becomes goldBonus as it stands, where the other station requests take their gold from an
    // upgrade.
    int goldReward = 0;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(RequestActivateServiceConfig, (StationRequestConfig), (goldReward))
};

// Has no path point to fill in, because TaxiRequest names its station itself.
class TaxiRequestConfig : public BehavioralRequestConfig {
public:
    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(TaxiRequestConfig, (BehavioralRequestConfig), ())
};

class SpecialRequestConfig : public StationRequestConfig {
public:
    HotelUpgradeType requestTypeUpgradeLink = HotelUpgradeType::None;
    CustomBubble customBubbleType = CustomBubble::None;
    bool isDispensingItem = false;  // the guest gets something
    std::string pathpointParameter_1, pathpointParameter_2;  // variables of its tree, and the path points they hold

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(SpecialRequestConfig, (StationRequestConfig),
             (requestTypeUpgradeLink, customBubbleType, isDispensingItem, pathpointParameter_1, pathpointParameter_2))
};

class GhostRequestConfig : public BehavioralRequestConfig {
public:
    UpgradeEntity upgradeEntity = UpgradeEntity::Service;
    HotelUpgradeType requestTypeUpgradeLink = HotelUpgradeType::None;
    // Third part of the UpgradeLink, which the other requests here leave out.
    int requestTypeUpgradeNumber = 0;

    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(GhostRequestConfig, (BehavioralRequestConfig), (upgradeEntity, requestTypeUpgradeLink, requestTypeUpgradeNumber))
};

class ScareMonkeyRequestConfig : public BehavioralRequestConfig {
public:
    std::shared_ptr<Request> CreateRequest(Personality& person) override;

    DESCRIBE(ScareMonkeyRequestConfig, (BehavioralRequestConfig), ())
};

class StationRequest : public GuestBehavioralRequest {
public:
    // Has to be set before InitBehavior, which looks the station up by it. Empty means no station.
    std::string PlayableEntityPathpointName;

    ::PlayableEntity* PlayableEntity() const override { return station; }
    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;

protected:
    // Null until InitBehavior, and after it too if the path point isn't found.
    Ref<::PlayableEntity> station;
};

// The guest goes to the station.
class RequestToTarget : public StationRequest {
public:
    // Has to be filled in before InitBehavior, which works out both bonuses from it.
    UpgradeLink upgrade;
    std::string FullQueueIconId;
    ItemSpecifier itemInfo;

    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;

protected:
    void CalculatePatienceBonus() override { patienceBonus = upgrade.Patience(); }
    void CalculateGoldBonus() override { goldBonus = upgrade.Gold(); }
};

// Staff fetch the guest from its room, and take it there.
class EscortToTargetRequest : public RequestToTarget {
public:
    // If empty, the tree's EmployeeExitPoint is left alone.
    std::string extraPathpointName;

    ::PlayableEntity* PlayableEntity() const override;
    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    void OnEnd() override;

protected:
    void OnStateChange() override;

private:
    void OnReadyToWalkScared();

    // Found once in InitBehavior; the receiver hangs here while the guest asks.
    Ref<SceneObject> servePosition;
    DoorStep step;
};

// The station is to be switched on. The guest waits at its door.
class RequestActivateService : public StationRequest {
public:
    void OnEnd() override;

protected:
    void OnStateChange() override;

private:
    DoorStep step;
};

// Adds the taxi's bonuses, its icon and the farewell to what StationRequest does.
class TaxiRequest : public StationRequest {
public:
    // Set at construction, so it is there when StationRequest::InitBehavior looks up the station.
    TaxiRequest() { PlayableEntityPathpointName = "TaxiTerminal"; }
    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    RequestBonus GetRequestBonuses() override;
    void OnEnd() override;
};

// Has one stage of patience and a bubble of its own colour, and pays all or nothing.
class SpecialRequest : public StationRequest {
public:
    UpgradeLink upgrade;
    bool isGivingLike = false;
    bool isDispensingItem = false;
    CustomBubble customBubbleType = CustomBubble::None;
    std::string pathpointParameter_1, pathpointParameter_2;

    std::optional<CustomBubble> SpecialBubble() const override { return customBubbleType; }
    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    // Update and GetRemainingTime have to stay a pair on the single stage: the payout in
    // GetRequestBonuses depends on the time left in it.
    void Update(float dt) override { UpdateOnlyStage(dt); }
    float GetRemainingTime() const override { return TimeInOnlyStage(); }
    RequestBonus GetRequestBonuses() override;
    void OnEnd() override;

protected:
    // The gold is worked out again at payout, while patience is set once in InitBehavior.
    void CalculateGoldBonus() override { goldBonus = upgrade.Gold(); }

private:
    void OnItemReceived(const ItemSpecifier& received, Item* item, const SceneObject& giver);

    // Null until OnItemReceived accepts an item; OnEnd spends it.
    Ref<Item> dispensedItem;
};

// A ghost is in the guest's room.
class GhostRequest : public GuestBehavioralRequest {
public:
    UpgradeLink upgrade;

    ::PlayableEntity* PlayableEntity() const override { return ghost; }
    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;

protected:
    void OnStateChange() override;

private:
    // Looked up in InitBehavior from the guest's room, so it is null before that.
    Ref<::PlayableEntity> ghost;
    DoorStep step;
};

// Somebody has to drive the monkey away.
class ScareMonkeyRequest : public GuestBehavioralRequest {
public:
    ::PlayableEntity* PlayableEntity() const override;
    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    // Returns an empty bonus: it pays nothing, in time or late.
    RequestBonus GetRequestBonuses() override;
    void OnEnd() override;

protected:
    void OnStateChange() override;

private:
    void OnMonkeyScared();
};
