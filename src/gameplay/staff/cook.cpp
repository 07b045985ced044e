/*
 * Holds the one item request that the cook has open and the items in his hands. SetRequest hands
 * the request to his "Logic" tree through the variable "SelfRequest", and ResetRequest closes it
 * and tells the listeners. Each change of the hands ends in UpdateItems, which places the items
 * and tells the animator their number. A level start returns him to the position that Init stored,
 * so Init has to come before it.
 */
#include "gameplay/staff/cook.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/items/attach.h"
#include "gameplay/items/item.h"
#include "gameplay/requests/item_requests.h"

REGISTER(Cook);

void Cook::Wake() {
    Personality::Wake();
    EventsController::Subscribe<GameStartEvent, &Cook::OnGameStart>(this);
    EventsController::Subscribe<Game_Clear, &Cook::OnGameClear>(this);
}

void Cook::OnGameStart() {
    Object().SetLocalPosition(_cookStartPosition);
    DropAllItems();
    if (animator) animator->SetTrigger("Reset");
    StopMovement(false);
    itemRequestConfig = nullptr;
    for (const Ref<SceneObject>& hand : itemPositions) hand->SetActive(true);
}

void Cook::OnGameClear() {
    // Forgotten before the tree restarts, so a tree that asks HasItemRequest at once hears no.
    itemRequestConfig = nullptr;
    LogicBehavior()->Restart();
    ResetBehaviours();
}

// What is missing

bool Cook::HasItemRequest() const {
    return itemRequestConfig != nullptr;
}

void Cook::SetRequest(SelfGoItemRequestConfig* config) {
    itemRequestConfig = config;
    LogicBehavior()->Variables().Set("SelfRequest", Ref<RequestConfig>(config));
}

// The request is cleared before the callback, so a listener may set the next one and it stays.
void Cook::ResetRequest() {
    itemRequestConfig = nullptr;
    OnRequestCompleted();
}

// Hands

bool Cook::PickUpItem(SceneObject& object) {
    // One item per hand: with two hands, a third item is refused before anything about it has
    // changed.
    if (itemsList.size() >= itemPositions.size()) return false;
    object.SetActive(true);
    itemsList.push_back(&object);
    UpdateItems();
    if (Item* item = object.GetComponent<Item>()) {
        item->MarkCarried();
        item->SetItemPositionShift();
    }
    return true;
}

SceneObject* Cook::GetCarriedItemByType(const ItemSpecifier& specifier) const {
    const auto found = std::ranges::find_if(itemsList, [&](const Ref<SceneObject>& one) { return one->GetComponent<Item>()->specifier == specifier; });
    return found == itemsList.end() ? nullptr : found->Get();
}

SceneObject* Cook::UseItem(const ItemSpecifier& specifier, bool dontDestroy) {
    SceneObject* object = GetCarriedItemByType(specifier);
    if (!object) return nullptr;
    // Out of the list before UpdateItems runs, so the items behind it move up: when hand 0 is
    // used, the item of hand 1 goes to hand 0.
    std::erase(itemsList, object);
    object->SetParent(Object().Parent());
    UpdateItems();
    Item& item = *object->GetComponent<Item>();
    item.inProcess = false;
    if (!dontDestroy) item.Spend();
    return object;
}

void Cook::DropItem(int hand) {
    if (hand >= 0 && hand < static_cast<int>(itemsList.size())) DropItem(itemsList[hand]->GetComponent<Item>()->specifier);
}

void Cook::DropAllItems() {
    while (!itemsList.empty()) DropItem(0);
    // Needed for hands that were empty already: the loop doesn't run then, and the animator still
    // gets its 0.
    UpdateItems();
}

void Cook::UpdateItems() {
    for (std::size_t hand = 0; hand < itemsList.size(); hand++) AttachTo(itemPositions[hand], *itemsList[hand]);
    if (animator) animator->SetInteger("Items", static_cast<int>(itemsList.size()));
}
