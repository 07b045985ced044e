/*
 * Keeps the patience clock of a request and turns it into stages, warnings, expiry and pay. Update
 * adds time to performingTime and compares it with the bonus-adjusted end of each stage; the
 * setters then tell the person, and for a change of state also fire an event, only when something
 * has really changed. Behavioral requests also prepare the tree they run on, and guest requests
 * work out gold and likes from the same clock. Initialize has to come before the first Update,
 * since it sets the stage times.
 */
#include "gameplay/requests/request.h"

#include <cmath>

#include "engine/base/random.h"
#include "engine/core/frame.h"
#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/config/passives_config.h"
#include "framework/session/game_session_mediator.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/requests/request_config.h"
#include "profile/boosters_node.h"
#include "profile/purchases_node.h"

namespace {
constexpr float boosterPatienceCoeff = 0.2f;  // how fast the clock runs while guests at the reception are kept amused

// The variable exists only so that its initializer registers the callback; the buffs are static
// and would otherwise outlive the requests they were meant for.
[[maybe_unused]] const bool resets = Frame::OnReset([] { Request::WaitingRequestBuffs = {}; });
}  // namespace

CharactersBuffs Request::WaitingRequestBuffs;

void Request::Initialize(Personality& owner, const RequestSetup& setup, float minWaitTime, float maxWaitTime, Picture* itsIcon, HotelPosition servant,
                         bool isUniqRequest) {
    person = &owner;
    // These are end times counted from zero, not lengths: 10, 20 and 30 with a patience of 1.5
    // become 15, 30 and 45.
    requestSetup = {setup.perfectTime * owner.patience, setup.normalTime * owner.patience, setup.badTime * owner.patience, setup.unlimited};
    icon = itsIcon;
    employee = servant;
    IsUniqPerPerson = isUniqRequest;
    WaitBeforeStartRequest = Random::Range(minWaitTime, maxWaitTime);
    clockPassiveMultiplier = PassivesConfigManager::GetClockBonusMultiplier();
}

void Request::SetCurrentState(RequestState state) {
    if (state == currentState) return;
    // The new state is stored before anyone is told, so the hook, the person and the event's
    // listeners all read it; the old one travels in the event.
    const RequestState before = std::exchange(currentState, state);
    OnStateChange();
    if (person) person->OnRequestUpdate(*this);
    EventsController::Fire(StateUpdateStruct{this, before});
}

void Request::SetCurrentSpeed(RequestSpeed speed) {
    if (speed == currentSpeed) return;
    currentSpeed = speed;
    // Each stage gives its own warning, so a new stage clears the last one's.
    decayWarning = false;
    if (person) person->OnRequestDecay(*this);
}

void Request::SetDecayWarning() {
    if (std::exchange(decayWarning, true)) return;
    if (person) person->OnRequestDecay(*this);
}

void Request::SetIsLocked(bool locked) {
    if (std::exchange(isLocked, locked) == locked) return;
    if (person) person->OnRequestUpdate(*this);
}

void Request::Reset() {
    if (currentState == RequestState::Expired) return;
    performingTime = 0;
    Update(0);
}

void Request::SetSpeedState(RequestSpeed speed) {
    if (speed == RequestSpeed::Perfect) performingTime = 0;
    if (speed == RequestSpeed::Normal) performingTime = requestSetup.perfectTime;
    if (speed == RequestSpeed::Bad) performingTime = requestSetup.normalTime;
    currentSpeed = speed;
    if (person) person->OnRequestDecay(*this);
    Update(0);
}

void Request::Freeze(bool state) {
    // This is the same flag that the setup fills, so passing false also starts the clock of a
    // request that was set up as unlimited.
    requestSetup.unlimited = state;
}

// While this is on, Update feeds specialPerformTime and patience stands still. Nothing in the
// class ends it when the time is up; the caller has to pass false.
void Request::ApplySpecialFreeze(bool state, float time) {
    specialFreezeApplyTime = time;
    specialFreezeApplied = state;
    if (state) specialPerformTime = 0;
}

float Request::GetSpecialFreezeRemainingPercent() const {
    return specialPerformTime / specialFreezeApplyTime;
}

float Request::GetTimeWithAllBonusesAplied(RequestSpeed speed) const {
    float end = 0;
    switch (speed) {
        case RequestSpeed::Perfect: end = requestSetup.perfectTime; break;
        case RequestSpeed::Normal:  end = requestSetup.normalTime; break;
        case RequestSpeed::Bad:     end = requestSetup.badTime; break;
        default:                    return 1;
    }
    // Seconds are added before the multipliers, so those stretch them too: an end of 20 with a
    // bonus of 5 and a clock multiplier of 1.2 gives 30.
    return (end + patienceBonus + WaitingRequestBuffs.GetFinalValueForCharacter(employee)) * clockPassiveMultiplier *
           WaitingRequestBuffs.GetFinalMultiplierForCharacter(employee);
}

float Request::BubbleExpirePercent() const {
    // A stage after the first is as long as the setup says: what is added moves its beginning and its end alike.
    const auto share = [this](RequestSpeed before, float length) {
        // With ends at 10 and 20 and a bonus of 5, the second stage runs from 15 to 25, so at 20
        // seconds the share is 5 / 10 = 0.5.
        return (performingTime - GetTimeWithAllBonusesAplied(before)) /
               (length * clockPassiveMultiplier * WaitingRequestBuffs.GetFinalMultiplierForCharacter(employee));
    };
    switch (currentSpeed) {
        case RequestSpeed::Perfect: return performingTime / GetTimeWithAllBonusesAplied(RequestSpeed::Perfect);
        case RequestSpeed::Normal:  return share(RequestSpeed::Perfect, requestSetup.normalTime - requestSetup.perfectTime);
        case RequestSpeed::Bad:
            return requestSetup.unlimited ? 0 : share(RequestSpeed::Normal, requestSetup.badTime - requestSetup.normalTime);
        default:                    return 1;
    }
}

SceneObject* Request::GetAttachTransform() const {
    if (attachTarget == RequestsBubbleAttachTarget::Guest) return person ? person->transformAttacher.Get() : nullptr;
    // The global qualifier is needed because the method of the same name hides the class.
    const ::PlayableEntity* station = PlayableEntity();
    return station ? station->requestBubble.Get() : nullptr;
}

HotelPosition Request::GetBubbleRole() const {
    switch (bubbleOverride) {
        case RequestsBubbleOverride::None:    return employee;
        case RequestsBubbleOverride::Hostess: return HotelPosition::Hostess;
        default:                              return HotelPosition::Pellarin;
    }
}

Picture* Request::Icon() const {
    return icon;
}

bool Request::IsSlowed() const {
    return employee == HotelPosition::Hostess && BoostersNode::IsBoosterActive(BoosterType::RororIdoze);
}

void Request::Update(float dt) {
    // One real second uses up 0.2 seconds of patience, so a slowed request lasts five times as
    // long.
    if (IsSlowed()) dt *= boosterPatienceCoeff;
    if (currentState != RequestState::Available || requestSetup.unlimited || IsPaused) return;
    (specialFreezeApplied ? specialPerformTime : performingTime) += dt;
    // Checked first, so an expired request keeps the last stage it was in.
    if (performingTime > GetTimeWithAllBonusesAplied(RequestSpeed::Bad)) {
        SetCurrentState(RequestState::Expired);
        return;
    }
    // The stage is worked out afresh on every call, so a buff that arrives late can move a request
    // back to an earlier one.
    if (performingTime < GetTimeWithAllBonusesAplied(RequestSpeed::Perfect)) SetCurrentSpeed(RequestSpeed::Perfect);
    else if (performingTime < GetTimeWithAllBonusesAplied(RequestSpeed::Normal)) SetCurrentSpeed(RequestSpeed::Normal);
    else SetCurrentSpeed(RequestSpeed::Bad);
    // Has to follow the choice of stage, which sets the end to compare with and may clear the old
    // warning. A stage that ends at 15 warns from 12 on.
    if (performingTime + decayWarningTime >= GetTimeWithAllBonusesAplied(currentSpeed)) SetDecayWarning();
}

float Request::GetRemainingTime() const {
    const float left = GetTimeWithAllBonusesAplied(RequestSpeed::Bad) - performingTime;
    // Turns patience back into real seconds: 6 left at the slowed rate last 30.
    return IsSlowed() ? left / boosterPatienceCoeff : left;
}

// Reads only perfectTime of the three ends. Neither IsPaused nor a special freeze holds this
// clock, and at exactly 0 left the request still lives.
void Request::UpdateOnlyStage(float dt) {
    if (currentState != RequestState::Available || requestSetup.unlimited) return;
    performingTime += dt;
    const float left = TimeInOnlyStage();
    if (left < 0) {
        SetCurrentState(RequestState::Expired);
        return;
    }
    SetCurrentSpeed(RequestSpeed::Perfect);
    if (left <= decayWarningTime) SetDecayWarning();
}

void BehavioralRequest::InitBehavior(BehaviorTree& tree, bool) {
    tree.SetExternal(externalBehavior);
    // Self is optional: a tree that doesn't declare it is left alone.
    if (tree.Variables().Has("Self") && person) tree.Variables().Set("Self", &person->Object());
}

void GuestBehavioralRequest::InitBehavior(BehaviorTree& tree, bool overrideEmployee) {
    BehavioralRequest::InitBehavior(tree, overrideEmployee);
    if (TreeVariable* room = person->LogicBehavior()->Variables().Find("Room")) tree.Variables().Share("Room", *room);
    // Null if the person isn't a Guest. Update and GetRequestBonuses use guest unchecked, so this
    // must have run for a real guest before them.
    guest = dynamic_cast<Guest*>(person.Get());
}

void GuestBehavioralRequest::Update(float dt) {
    BehavioralRequest::Update(dt);
    // The same test that expires the request in the base Update, so the guest is marked in the
    // very call in which patience runs out.
    if (!requestSetup.unlimited && performingTime > GetTimeWithAllBonusesAplied(RequestSpeed::Bad)) guest->HaveFailedRequestsForStars = true;
}

RequestBonus GuestBehavioralRequest::GetRequestBonuses() {
    RequestBonus bonus;
    // The stage comes from the time used, not from CurrentSpeed. With ends at 15 and 25, serving
    // at 18 seconds counts as Normal: no like, less than perfect service, and the guest is marked.
    RequestSpeed speed = RequestSpeed::Bad;
    if (performingTime < GetTimeWithAllBonusesAplied(RequestSpeed::Perfect)) speed = RequestSpeed::Perfect;
    else if (performingTime < GetTimeWithAllBonusesAplied(RequestSpeed::Normal)) speed = RequestSpeed::Normal;

    if (speed == RequestSpeed::Perfect) bonus.likeBonus = 1;
    else guest->HaveFailedRequestsForStars = true;
    bonus.goldBonus = GoldAtStage(speed) * guest->GoldMultiplier;
    return bonus;
}

int GuestBehavioralRequest::GoldAtStage(RequestSpeed speed) const {
    const int gold = GoldAfterWaiting(goldBonus, GameSessionMediator::GetGoldPercentBaseGold(speed));
    const LocationConfig* hotel = LocationConfig::Instance();
    // The decoration pays only outside events and with a location loaded. Its gold is rounded
    // down, 15 at a factor of 1.5 giving 22, before the caller applies the guest's multiplier.
    const bool isDecorated = hotel && !GameSessionMediator::IsInEvent() && PurchasesNode::Data().WasСhristmasDecorPurchased;
    return isDecorated ? static_cast<int>(std::floor(gold * hotel->christmasGoldFactor)) : gold;
}
