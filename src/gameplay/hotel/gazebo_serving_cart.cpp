/*
 * Lays out the things the couple will wish for, gives the employee the one wanted now and takes
 * back what wasn't handed over. One list keeps all that was laid out until the level is cleared,
 * the other what still lies there, and the places show the latter by name. A tap goes to the
 * gazebo, which invokes the cart before itself; OnEnd here then gives the item, and the gazebo's
 * OnEnd calls TakeBack.
 */
#include "gameplay/hotel/gazebo_serving_cart.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/hotel/gazebo_honeymoon.h"
#include "gameplay/items/item.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/staff/employee.h"

REGISTER(CartItemsInfo);
REGISTER(GazeboServingCart);

namespace {

// What somebody with such a wish wants to have, if it is a thing.
ItemSpecifier ItemOf(const RequestConfig* kind) {
    if (const auto* wish = dynamic_cast<const ItemRequestConfig*>(kind)) return wish->itemSpecifier;
    if (const auto* wish = dynamic_cast<const ItemRequestVariantConfig*>(kind)) return wish->itemSpecifier;
    return {};
}

}  // namespace

void CartItemsInfo::Show(const std::string& item) {
    ItemId = item;
    // An empty name has no sprite to look up; the old one stays set and is merely hidden.
    if (!item.empty()) itemSprite->sprite = ItemSpecifier(item).Sprite();
    itemSprite->Object().SetActive(!item.empty());
}

void GazeboServingCart::Wake() {
    PlayableEntityOverTime::Wake();
    EventsController::Subscribe<Game_Clear, &GazeboServingCart::OnGameClear>(this);
}

void GazeboServingCart::FillItemList(const std::vector<Ref<RequestConfig>>& kinds) {
    // Once something is laid out, further calls do nothing until OnGameClear empties the list.
    if (!staticCartItemsList.empty()) return;
    for (std::size_t i = 0; i < kinds.size() && i < itemsInfo.size(); i++) {
        const ItemSpecifier wanted = ItemOf(kinds[i]);
        itemsInfo[i].Show(wanted.Name);
        // A wish that isn't for a thing leaves its place empty, but the index moves on, so places
        // keep the order of the wishes: for a thing, a room and a thing, places 0 and 2 are
        // filled.
        if (wanted.Name.empty()) continue;
        SceneObject& object = Instantiate(*wanted.TypeData()->itemTemplate);
        // The cart shows only the sprite of a place, so the item itself starts inactive.
        object.SetActive(false);
        Item& item = *object.GetComponent<Item>();
        item.SetItemSprite();
        staticCartItemsList.push_back(&item);
        dynamicCartItems.push_back(&item);
    }
}

void GazeboServingCart::OnMouseTapBehavior(bool fromBubble) { gazeboRef->OnMouseTapBehavior(fromBubble); }

void GazeboServingCart::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    const auto* wish = dynamic_cast<const ItemRequest*>(gazeboRef->marriedCoupleRef->request.get());
    const auto found = std::ranges::find_if(dynamicCartItems, [&](const Ref<Item>& item) { return !wish || item->specifier == wish->itemSpecifier; });
    if (found == dynamicCartItems.end()) {
        Log::Info(this, "No proper item on Cart");
        return;
    }
    // Taken before the erase, which makes the iterator invalid. The item stays in
    // staticCartItemsList, where TakeBack looks for it.
    Item& item = **found;
    dynamicCartItems.erase(found);
    if (const auto place = std::ranges::find(itemsInfo, item.specifier.Name, &CartItemsInfo::ItemId); place != itemsInfo.end()) place->Show("");
    if (wish) employee.PickUpItemSilently(item.Object());
}

// It would stay in a hand, unseen, and the next wish may be for it.
void GazeboServingCart::TakeBack(Employee& employee) {
    for (const Ref<Item>& item : staticCartItemsList) {
        // Compares the object and not just the type, so that an equal item from elsewhere stays in
        // the employee's hand.
        if (!item || employee.GetCarriedItemByType(item->specifier) != &item->Object()) continue;
        employee.UseItemSilently(item->specifier, true);
        item->Object().SetActive(false);
        dynamicCartItems.push_back(item);
        // The first empty place will do, even if the item lay elsewhere: with 0 and 2 empty, one
        // from place 2 goes to 0.
        if (const auto place = std::ranges::find(itemsInfo, "", &CartItemsInfo::ItemId); place != itemsInfo.end()) place->Show(item->specifier.Name);
    }
}

void GazeboServingCart::OnGameClear() {
    // Empties the list before its items are destroyed, which also lets FillItemList lay out the
    // next level.
    for (const Ref<Item>& item : std::exchange(staticCartItemsList, {}))
        if (item) item->Object().Destroy();
    dynamicCartItems.clear();
    for (CartItemsInfo& place : itemsInfo) place.Show("");
}
