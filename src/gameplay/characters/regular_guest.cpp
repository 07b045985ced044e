/*
 * Runs the named customers through a level by events. When the director has dealt the wishes, a
 * customer with none is hidden and the others appear; the start of the session, or the end of a
 * tutorial, sends "level-started" to the "Logic" tree; clearing the game resets them for the next
 * level. The couple and the bathman extend these steps with their own figures, places and
 * animations, and reset their trees only if their service is unlocked.
 */
#include "gameplay/characters/regular_guest.h"

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/util/collection_utils.h"
#include "gameplay/hotel/gazebo_honeymoon.h"
#include "gameplay/hotel/gazebo_serving_cart.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/operation/perform_timer.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(RegularGuest);
REGISTER(MarriedCoupleGuest);
REGISTER(BathmanGuest);

// Its tree starts anew with each level, so the tree's end doesn't send it out of the hotel.
void RegularGuest::OnGuestAwake() {
    if (BehaviorTree* tree = LogicBehavior()) tree->started.Add(Bind<&RegularGuest::OnTreeStart>(this));
    EventsController::Subscribe<&RegularGuest::OnTutorial>(this);
    EventsController::Subscribe<&RegularGuest::OnSessionStarted>(this);
    EventsController::Subscribe<&RegularGuest::OnGameClear>(this);
    EventsController::Subscribe<&RegularGuest::OnRegularGuestsSat>(this);
}

void RegularGuest::OnSessionStarted(const SessionStartedEvent&) {
    isSessionStarted = true;
    // During a tutorial the event is held back, and OnTutorial sends it when the tutorial ends.
    if (!isTutorActive) LogicBehavior()->SendEvent("level-started");
}

void RegularGuest::OnTutorial(const GameTutorBehaviorEvent& event) {
    // Computed before isTutorActive is overwritten, because it needs the old value. An inactive
    // event without a tutorial before it doesn't count as an end.
    const bool ends = isTutorActive && !event.Active;
    isTutorActive = event.Active;
    if (ends && isSessionStarted) LogicBehavior()->SendEvent("level-started");
}

void RegularGuest::OnGameClear(const Game_Clear&) {
    StartAnew();
}

void RegularGuest::StartAnew() {
    isSessionStarted = isTutorActive = false;
    // Set before the restart, so that the tree comes back with its initial variables. RequestCount
    // is written after it, so that 0 stands whatever the restart brings back.
    LogicBehavior()->restoreVariables = true;
    LogicBehavior()->Restart();
    LogicBehavior()->Variables().Set("RequestCount", 0);  // until another level has wishes for it
    ResetBehaviours();
    request = nullptr;
}

void RegularGuest::OnRegularGuestsSat(const RegularGuestsSatEvent&) {
    const bool isAwaited = requestsCount() != 0;
    // From here on the tree holds the wishes dealt for this level, and a restart must not put the
    // initial variables back over them.
    if (isAwaited) LogicBehavior()->restoreVariables = false;
    Object().SetActive(isAwaited);
}

void RegularGuest::HideReceiver() {
    if (!itemUserEntity) return;
    itemUserEntity->Object().SetActive(false);
    // The timer has its own object, which is switched off separately.
    if (itemUserEntity->performTimer) itemUserEntity->performTimer->Object().SetActive(false);
}

void RegularGuest::PlaySpecialEmotion() {
    PlayEmote(specialEmotion);
}

void MarriedCoupleGuest::OnGuestAwake() {
    RegularGuest::OnGuestAwake();
    if (spawnPoint) Object().SetPosition(spawnPoint->Position());
    if (movementController) movementController->partnerAnimator = PartnerAnimator();
    // Requests run in a tree of their own, so its "expired" event is passed on to the "Logic" tree
    // by OnExpired.
    if (BehaviorTree* routine = ActiveRequestBehaviour()) routine->AddHandler("expired", Bind<&MarriedCoupleGuest::OnExpired>(this));
    if (LogicBehavior()->Variables().Has("GuestView")) LogicBehavior()->Variables().Set("GuestView", guestView);
}

void MarriedCoupleGuest::OnExpired() {
    LogicBehavior()->SendEvent("expired");
}

// Replaces the base version instead of extending it, because the couple's tree is stopped between
// levels and has to be run or kept stopped here.
void MarriedCoupleGuest::OnRegularGuestsSat(const RegularGuestsSatEvent& event) {
    if (requestsCount() == 0) {
        LogicBehavior()->Stop();
        Object().SetActive(false);
        return;
    }
    LogicBehavior()->restoreVariables = false;
    Object().SetActive(true);
    for (Puppet* figure : Object().GetComponentsInChildren<Puppet>(true)) {
        const std::vector<std::string> skins = figure->Skins();
        // Each figure draws from its own skins, so the two are dressed independently.
        figure->SetSkin(CollectionUtils::GetRandomElement(skins));
    }
    // Run comes after restoreVariables is off and the object is active, so the tree starts with
    // the wishes just dealt.
    LogicBehavior()->Run();
    // The event's list has the wishes of all regular customers in the level, not just the
    // couple's.
    if (gazeboHoneymoonRef) gazeboHoneymoonRef->servingCart->FillItemList(event.requestList);
}

void MarriedCoupleGuest::OnSessionStarted(const SessionStartedEvent& event) {
    RegularGuest::OnSessionStarted(event);
    HideReceiver();
}

void MarriedCoupleGuest::OnGameClear(const Game_Clear& event) {
    // With the service still locked the trees aren't restarted, but the poses, the room and the
    // items below are cleared either way.
    if (serviceUpgrade && serviceUpgrade->IsUnlocked()) {
        RegularGuest::OnGameClear(event);
        if (spawnPoint) Object().SetPosition(spawnPoint->Position());
        Object().SetLocalScale({1, 1});
    }
    for (Animator* figure : {animator.Get(), PartnerAnimator()})
        if (figure) figure->SetBool("IsSitting", false);
    isArrived = false;
    HaveFailedRequestsForStars = false;
    SetGuestRoom(nullptr);
    if (itemUserEntity) itemUserEntity->itemsTypeMap.clear();
    isSitting = false;
    // Must follow the base call, whose StartAnew restarts the tree. It then rests until
    // OnRegularGuestsSat runs it.
    LogicBehavior()->Stop();
    ResetPositions();
}

void MarriedCoupleGuest::PlayEmote(Emotion emotion) {
    // Both figures get the same trigger, and a missing animator is skipped.
    for (Animator* figure : {animator.Get(), PartnerAnimator()})
        if (figure) figure->SetTrigger(EnumName(emotion));
}

void MarriedCoupleGuest::SetSittingState(bool sits) {
    isSitting = sits;
    for (Animator* figure : {animator.Get(), PartnerAnimator()})
        if (figure) figure->SetBool("IsSitting", sits);
    PlayEmote(sits ? Emotion::Sit : Emotion::Stand);
}

void MarriedCoupleGuest::ShowMenuInHands() {
    PlayEmote(Emotion::Special);
}

void MarriedCoupleGuest::SetIdleAnimation() {
    for (Animator* figure : {animator.Get(), PartnerAnimator()})
        if (figure) figure->Play("Idle");
}

void MarriedCoupleGuest::PlaceCoupleIn(SceneObject* husbandPos, SceneObject* wifePos) {
    husbandTransform->SetPosition(husbandPos->Position());
    wifeTransform->SetPosition(wifePos->Position());
    // Mirrors the wife's figure; ResetPositions turns it back with a scale of 1.
    wifeTransform->SetLocalScale({-1, 1});
}

void MarriedCoupleGuest::ResetPositions() {
    for (const auto& [figure, place] : {std::pair(husbandTransform, husbandPosition), std::pair(wifeTransform, wifePosition)}) {
        // A figure without a place, or a place without a figure, is left out, and the other pair
        // is still reset.
        if (!figure || !place) continue;
        figure->SetPosition(place->Position());
        figure->SetLocalScale({1, 1});
    }
}

void BathmanGuest::OnGuestAwake() {
    RegularGuest::OnGuestAwake();
    if (spawnPoint) Object().SetPosition(spawnPoint->Position());
}

void BathmanGuest::Enabled() {
    if (monkey) monkey->SetActive(true);
}

void BathmanGuest::Disabled() {
    if (monkey) monkey->SetActive(false);
}

void BathmanGuest::OnSessionStarted(const SessionStartedEvent& event) {
    RegularGuest::OnSessionStarted(event);
    if (animator) {
        // The lock is set before the walk begins. SetIdleAnimation later reverses both locks
        // before it plays "Idle".
        animator->SetBool("IdleLocked", true);
        animator->Play("Walk");
    }
    HideReceiver();
}

void BathmanGuest::OnGameClear(const Game_Clear& event) {
    if (bathServiceUpgrade && bathServiceUpgrade->IsUnlocked()) {
        RegularGuest::OnGameClear(event);
        if (spawnPoint) Object().SetPosition(spawnPoint->Position());
    }
    // Done even if the service is locked, since SetIdleAnimation may have left the lock on.
    if (animator) animator->SetBool("WalkLocked", false);
}

void BathmanGuest::SetIdleAnimation() {
    if (!animator) return;
    animator->SetBool("WalkLocked", true);
    animator->SetBool("IdleLocked", false);
    animator->Play("Idle");
}
