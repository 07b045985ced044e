/*
 * Gives a character its requests, emotes, facing and speed. FillRequests keeps three request lists
 * here and copies them with their lengths into the variables of the "Logic" tree, which then works
 * through them. The stored lists are what GiveRequestsToAnotherPerson hands on and what
 * HasAdditionalRequestOfType looks into. A request bubble is dropped when a game is cleared and
 * again when one starts.
 */
#include "gameplay/characters/personality.h"

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"

REGISTER(Personality);

namespace {

using Kinds = std::vector<Ref<RequestConfig>>;

// Gives a "Logic" tree a list of requests and its length. A tree without the length doesn't work with this list.
void FillList(BehaviorTree* tree, const char* countName, const char* listName, const GuestRequests& requests) {
    // The count is required but the list is optional: a tree with only the count still learns that
    // three requests mean 3.
    if (!tree || !tree->Variables().Has(countName)) return;
    if (tree->Variables().Has(listName)) {
        Kinds kinds;
        for (const GuestRequestData& request : requests) kinds.push_back(request.Request);
        tree->Variables().Set(listName, kinds);
    }
    tree->Variables().Set(countName, static_cast<int>(requests.size()));
}

}  // namespace

bool Personality::IsAsking() const { return request && request->CurrentState() == RequestState::Available; }
bool Personality::CanBeServed() const { return IsAsking() && !request->IsLocked(); }

void Personality::Wake() {
    BehaviorableEntity::Wake();
    EventsController::Subscribe<Game_Clear, &Personality::DropBubble>(this);
    EventsController::Subscribe<GameStartEvent, &Personality::DropBubble>(this);
    // Taken once at waking, so SetDefaultSpeed can undo later changes of the speed.
    if (movementController) sessionDefaultSpeed = movementController->Speed;
}

void Personality::DropBubble() {
    if (!attachedBubble) return;
    attachedBubble->HideBubble();
    attachedBubble->Object().SetActive(false);
    attachedBubble = nullptr;
}

void Personality::PlayEmote(Emotion emotion) {
    // The trigger in the animator must have the same name as the enum value.
    if (animator) animator->SetTrigger(EnumName(emotion));
}

void Personality::PlayEmote(const std::string& name) {
    if (animator) animator->SetTrigger(name);
}

void Personality::SetDefaultSpeed() {
    if (movementController) movementController->Speed = sessionDefaultSpeed;
}

void Personality::StopMovement(bool state) {
    if (movementController) movementController->isStopped = state;
}

bool Personality::IsLookingOnRight() const {
    return Object().LocalScale().x > 0;
}

void Personality::LookTowards(const SceneObject& target) {
    // Replaces the whole scale, so any other size is lost. A target at the same x counts as being
    // on the left.
    Object().SetLocalScale({target.Position().x > Object().Position().x ? 1.f : -1.f, 1});
}

void Personality::FillRequests(std::optional<GuestRequests> pre, std::optional<GuestRequests> main, std::optional<GuestRequests> post) {
    preRequests = std::move(pre);
    mainRequests = std::move(main);
    postRequests = std::move(post);
    if (preRequests) FillList(LogicBehavior(), "PreRequestCount", "PreRequests", *preRequests);
    if (mainRequests) FillList(LogicBehavior(), "RequestCount", "Requests", *mainRequests);
    if (postRequests) FillList(LogicBehavior(), "PostRequestCount", "PostRequests", *postRequests);
}

void Personality::GiveRequestsToAnotherPerson(Personality& person) {
    if (!preRequests && !mainRequests && !postRequests) return;
    person.FillRequests(preRequests, mainRequests, postRequests);
    // Empty lists set the giver's counts in the tree to 0, which missing lists would not do. The
    // next line then forgets the lists, so a second call finds nothing to give and leaves the
    // receiver alone.
    FillRequests(GuestRequests{}, GuestRequests{}, GuestRequests{});
    preRequests = mainRequests = postRequests = std::nullopt;
}

bool Personality::HasAdditionalRequestOfType(const RequestConfig& kind) const {
    // The tree's count picks the current request from the end of the list: with three requests, a
    // count of 3 means index 2 and a count of 1 means index 0. A count of 0 gives -1, and so no
    // match.
    const int current = LogicBehavior()->Variables().Get<int>("RequestCount") - 1;
    if (!mainRequests || current < 0 || current >= static_cast<int>(mainRequests->size())) return false;
    const auto& additional = (*mainRequests)[current].AdditionalRequests;
    // Compares addresses, so an equal config in another object doesn't match.
    return std::find(additional.begin(), additional.end(), &kind) != additional.end();
}
