#pragma once

#include <optional>

#include "engine/core/ref.h"
#include "gameplay/characters_buffs.h"
#include "gameplay/requests/request_setup.h"
#include "shared/hotel_position.h"
#include "shared/request_bonus.h"
#include "shared/request_state.h"

class BehaviorTree;
enum class CustomBubble;
class Guest;
class Personality;
class PlayableEntity;
class RequestConfig;
class SceneObject;
class Picture;
class TreeAsset;

// One thing that a character asks for. Made by its kind, moved on by trees; the patience clock runs while it is Available.
class Request : public Tracked {
public:
    static CharactersBuffs WaitingRequestBuffs;  // how the buffs of skins lengthen patience, per serving role

    Ref<RequestConfig> asset;  // the kind
    Ref<Personality> person;   // whose request it is
    RequestSetup requestSetup;
    Ref<Picture> icon;
    HotelPosition employee = HotelPosition::Pellarin;  // the role that serves it
    RequestsBubbleAttachTarget attachTarget = RequestsBubbleAttachTarget::Guest;
    RequestsBubbleOverride bubbleOverride = RequestsBubbleOverride::None;
    bool IsUniqPerPerson = false;
    bool isSafeRequest = false;         // its failure may be forgiven, if the location lists its kind
    bool isAlwaysUnlocked = false;      // the line at the reception never locks it
    bool attachBubbleToPerson = false;
    bool IsPaused = false;
    float WaitBeforeStartRequest = 0;   // seconds, for trees
    float clockPassiveMultiplier = 1;
    float patienceBonus = 0;            // seconds that hotel upgrades add to every stage
    int goldBonus = 0;                  // before the cut for waiting
    float performingTime = 0;           // seconds of patience used up
    std::optional<RequestBonus> requestBonus;  // once it is Finished

    void Initialize(Personality& person, const RequestSetup& setup, float minWaitTime, float maxWaitTime, Picture* icon, HotelPosition servant, bool isUniqRequest);

    RequestState CurrentState() const { return currentState; }
    void SetCurrentState(RequestState state);
    RequestSpeed CurrentSpeed() const { return currentSpeed; }
    bool DecayWarning() const { return decayWarning; }  // the patience stage ends within 3 s
    bool IsLocked() const { return isLocked; }          // can't be served yet
    void SetIsLocked(bool locked);

    void Reset();                         // all patience is back, unless it has run out
    void SetSpeedState(RequestSpeed speed);
    void Freeze(bool state);              // the clock stands still for good, or runs again
    void ApplySpecialFreeze(bool state, float time);  // a pet holds the clock for some seconds
    bool SpecialFreezeApplied() const { return specialFreezeApplied; }
    float GetSpecialFreezeRemainingPercent() const;

    // When the stage ends, with upgrades, buffs and the clock passive.
    float GetTimeWithAllBonusesAplied(RequestSpeed speed) const;
    float BubbleExpirePercent() const;  // how much of the current stage is over, from 0 to 1
    SceneObject* GetAttachTransform() const;
    HotelPosition GetBubbleRole() const;

    virtual Picture* Icon() const;
    virtual std::optional<CustomBubble> SpecialBubble() const { return std::nullopt; }  // its look, where that doesn't show patience
    virtual ::PlayableEntity* PlayableEntity() const { return nullptr; }  // the station that serves it
    virtual RequestBonus GetRequestBonuses() { return {}; }
    virtual void Update(float dt);
    virtual float GetRemainingTime() const;
    virtual void OnEnd() {}

protected:
    static constexpr float decayWarningTime = 3;  // seconds before the end of a stage

    virtual void OnStateChange() {}
    virtual void CalculatePatienceBonus() {}
    virtual void CalculateGoldBonus() {}

    // For requests whose patience has but one stage, which nothing slows.
    void UpdateOnlyStage(float dt);
    float TimeInOnlyStage() const { return GetTimeWithAllBonusesAplied(RequestSpeed::Perfect) - performingTime; }  // left

    bool IsSlowed() const;  // by the booster that lets guests at the reception wait longer
    void SetCurrentSpeed(RequestSpeed speed);
    void SetDecayWarning();

private:
    RequestState currentState = RequestState::Unavailable;
    RequestSpeed currentSpeed = RequestSpeed::Perfect;
    bool decayWarning = false;
    bool isLocked = false;
    bool specialFreezeApplied = false;
    float specialPerformTime = 0, specialFreezeApplyTime = 0;
};

// A request that runs a tree of its own, on one that its person lends.
class BehavioralRequest : public Request {
public:
    Ref<TreeAsset> externalBehavior;

    // overrideEmployee: the request may say who serves the guest's item receiver.
    virtual void InitBehavior(BehaviorTree& tree, bool overrideEmployee);
    virtual void ForceRequestIcon(Picture*) {}
};

class GuestBehavioralRequest : public BehavioralRequest {
public:
    Ref<Guest> guest;

    void InitBehavior(BehaviorTree& tree, bool overrideEmployee) override;
    RequestBonus GetRequestBonuses() override;
    void Update(float dt) override;

protected:
    int GoldAtStage(RequestSpeed speed) const;
};
