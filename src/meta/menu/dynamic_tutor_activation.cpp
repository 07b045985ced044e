/*
 * Goes through the configured tutorials in list order and starts one for the place that asks. A
 * candidate must have something to explain, pass the shared show conditions, and not be recorded
 * as completed. Two of the keys also get a saved unlock flag on the way. Spawned tutorials are
 * kept by key in a map, so a later call runs the tree of a living one again instead of spawning a
 * second. Conditions are read anew at every call.
 */
#include "meta/menu/dynamic_tutor_activation.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/trees/behavior_tree.h"
#include "framework/levels/level_config_manager.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/purchases_manager.h"
#include "meta/special_offers_mediator.h"
#include "profile/addressable_controller.h"
#include "profile/chapter_rewards_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(DynamicTutorActivation::TutorSettings);
REGISTER(DynamicTutorActivation);

namespace {

using TutorKey = DynamicTutorActivation::TutorKey;

void Tell(TutorKey key, const std::string& message) { LogInfo("[" + EnumName(key) + "] " + message); }

bool IsProhibitedByTutor() {
    // The level that comes next may bring a tutor tree of its own, and that one goes first. When
    // no level is found, nothing is held back.
    const LevelSettings* level = LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats());
    return level && !level->BetweenLevelTutorBehavior.empty();
}

bool IsProhibitedByOffers(TutorKey key) {
    // Until purchases are initialized the mediator isn't asked, and no offer holds a tutorial
    // back.
    if (!PurchasesManager::IsInitialized()) return false;
    // A one-time offer counts only with a connection. Without one the check goes on to the timer
    // offers.
    if (SpecialOffersMediator::HasOneTimeOfferToShow() && Application::HasInternet()) {
        Tell(key, "One time offer has to show, id: " + SpecialOffersMediator::GetOneTimeOfferToShow()->Id);
        return true;
    }
    if (!SpecialOffersMediator::HasNewTimerOfferToShow() || !SpecialOffersMediator::IsHasActiveOffer()) return false;
    Tell(key, "NEW timer offer has to show, id: " + SpecialOffersMediator::GetNewTimeOfferToShow()->Id);
    return true;
}

// What it explains may not be there for this player, or not now.
bool HasSomethingToExplain(TutorKey key) {
    if (key == TutorKey::PermanentHotelKeysPart1) return DecorationsNode::KnowsPermanentHotel() && AddressableController::IsPermanentHotelAtHand();
    if (key == TutorKey::Hardness) {
        const LevelSettings* next = LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats());
        // Needs a next level that is marked hard; after the last level there may be none to show
        // it on.
        return next && next->HardLevel;
    }
    if (key != TutorKey::LiveEvent) return true;
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    // Once the player has visited the event's location there is nothing left to explain, even if
    // the event still runs.
    return event && event->eventState == EventState::InProgress && !event->isUserVisitedEventLocation;
}

bool IsSpecialShowConditionPassed(TutorKey key) {
    // Other keys pass at once. For this one the player must be outside events with 0 or 1 stars in
    // the hotel; 2 are too many.
    return key != TutorKey::PermanentHotelKeysPart1 || (!GameEventsNode::IsInsideEvent() && ProgressNode::GetCurrentAmountOfStarsOnLocation() < 2);
}

}  // namespace

bool DynamicTutorActivation::TryStartDynamicTutor(ActivationPlace activationPlace) {
    for (const TutorSettings& tutor : tutorsForCheck) {
        if (tutor.activationPlace != activationPlace || !HasSomethingToExplain(tutor.tutorSpecialKey)) continue;
        TryUnlockTutor(tutor);
        // A blocked candidate ends the whole search, while a completed one lets it go on, so the
        // order of the list is a priority. With a completed first entry the second gets its turn;
        // with a first entry still short of levels the second isn't looked at.
        if (!IsShowConditionsPassed(tutor)) return false;
        if (TryStartTutor(tutor)) return true;
    }
    return false;
}

// Each failure is told.
bool DynamicTutorActivation::IsShowConditionsPassed(const TutorSettings& tutor) {
    const TutorKey key = tutor.tutorSpecialKey;
    // The first condition that fails gives the reason and the rest aren't evaluated. The check for
    // offers, which writes a log line of its own, therefore runs only when the three before it
    // have passed.
    const char* reason = !tutor.tutorStartLevel.IsOpenByProgress(false) ? "Not enough levels passed"
                         : ChapterRewardsNode::IsRewardTime()          ? "Now is reward time"
                         : IsProhibitedByTutor()                       ? "Now is other tutor time"
                         : IsProhibitedByOffers(key)                   ? "Now is some offer time"
                         : !IsSpecialShowConditionPassed(key)          ? "Special show condition failed"
                                                                       : nullptr;
    if (reason) Tell(key, reason);
    return !reason;
}

void DynamicTutorActivation::TryUnlockTutor(const TutorSettings& tutor) {
    const bool isForKeys = tutor.tutorSpecialKey == TutorKey::PermanentHotelKeysPart1;
    if (!isForKeys && tutor.tutorSpecialKey != TutorKey::Hardness) return;
    const bool isUnlocked = isForKeys ? DecorationsNode::Data().PermanentHotelDynamicTutorUnlocked : ProgressNode::Data().hardnessTutorUnlocked;
    // The same conditions as for showing decide the unlock, and a flag that is already set isn't
    // written again.
    if (isUnlocked || !IsShowConditionsPassed(tutor)) return;
    Tell(tutor.tutorSpecialKey, "Tutor unlocked now!");
    if (isForKeys) return DecorationsNode::UnlockDynamicTutor();
    // This flag is set directly in the node's data, so it has to be saved here.
    ProgressNode::Data().hardnessTutorUnlocked = true;
    ProgressNode::Save();
}

bool DynamicTutorActivation::TryStartTutor(const TutorSettings& tutor) {
    const std::string name = EnumName(tutor.tutorSpecialKey);
    if (ProgressNode::IsTutorialEventCompleted(name + "TutorStart")) {
        if (ProgressNode::IsTutorialEventCompleted(name + "TutorComplete")) {
            Tell(tutor.tutorSpecialKey, "Tutor completed");
            // The lookup adds an empty entry when nothing was spawned under this key; the erase
            // below removes the entry in either case.
            if (SceneObject* spawned = _spawnedTutorsMap[tutor.tutorSpecialKey]) spawned->Destroy();
            _spawnedTutorsMap.erase(tutor.tutorSpecialKey);
            TutorialWindow::CloseWindow();
            return false;
        }
        Tell(tutor.tutorSpecialKey, "Tutor started, but not completed");
    }
    SpawnTutorPrefab(tutor);
    return true;
}

void DynamicTutorActivation::SpawnTutorPrefab(const TutorSettings& tutor) {
    // A reference into the map, created empty on first use: the assignment further down is what
    // registers the new object.
    Ref<SceneObject>& spawned = _spawnedTutorsMap[tutor.tutorSpecialKey];
    if (spawned) {
        Tell(tutor.tutorSpecialKey, "Tutor already spawned");
        if (BehaviorTree* tree = spawned->GetComponent<BehaviorTree>()) tree->Run();  // it may have been broken off
        return;
    }
    Tell(tutor.tutorSpecialKey, "Spawning tutor");
    spawned = &Instantiate(tutor.tutorPrefab, &Object());
    spawned->SetName(EnumName(tutor.tutorSpecialKey));
    // Without a menu the object is spawned all the same, and nobody is told about its tree.
    if (MenuUIController* menu = MenuUIController::Instance()) {
        menu->SetCurrentTutorTree(spawned->GetComponent<BehaviorTree>());
        menu->SetTutorialState(true);
    }
}
