// What the staff carry.

#include <algorithm>

#include "engine/core/enums.h"
#include "engine/draw/particles.h"
#include "engine/motion/animator.h"
#include "framework/core/log.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/cloth_point.h"
#include "gameplay/items/attach.h"
#include "gameplay/items/item.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/player_hands_inventory.h"

int Employee::HowManyItems() const {
    return static_cast<int>(itemsList.size());
}

// With two hands and one item carried, 1 more fits (2 >= 2) but 2 more don't (2 >= 3).
bool Employee::CanTakeItem(int hands) const {
    return itemPositions.size() >= hands + itemsList.size();
}

// A refusal leaves the object untouched. A thing without an Item is carried all the same, but it
// isn't entered in PlayerHandsInventory and doesn't spoil.
bool Employee::PickUpItem(SceneObject& object) {
    if (!CanTakeItem(1)) return false;
    SoundFXController::Play(SoundType::ItemTaken);
    object.SetActive(true);
    PickUpItemSilently(object);
    UpdateItems();
    Item* item = object.GetComponent<Item>();
    if (!item) return true;
    if (PlayerHandsInventory* hands = PlayerHandsInventory::Instance()) hands->AddItem(*item, *this);
    item->SetItemPositionShift();
    // The callback remembers the specifier, not the object, so LoseSpoiltItem has to search the
    // hands again when it is called.
    item->SetItemDecay(Bind<&Employee::LoseSpoiltItem>(this, item->specifier));
    return true;
}

// Does nothing if no such item is carried any more. The hand is looked up first because UseItem
// takes the item out of the list, and its hand couldn't be found afterwards.
void Employee::LoseSpoiltItem(const ItemSpecifier& specifier) {
    const int hand = FindHand(specifier);
    if (hand < 0) return;
    PlayDropEffect(hand);
    SoundFXController::Play(SoundType::DropItem);
    UseItem(specifier, false);
}

// Adds to the list and no more: the caller checks for a free hand and calls UpdateItems.
void Employee::PickUpItemSilently(SceneObject& object) {
    itemsList.push_back(&object);
    if (Item* item = object.GetComponent<Item>()) item->MarkCarried();
}

// Each item lies in the hand of its number.
void Employee::UpdateItems() {
    // Items whose object is gone would leave a gap, so they go first: of {gone, tray} the tray
    // ends up in hand 0. Items beyond the number of hands stay in the list unattached, yet they
    // count in "Items".
    std::erase_if(itemsList, [](const Ref<SceneObject>& item) { return !item; });
    for (std::size_t hand = 0; hand < itemsList.size() && hand < itemPositions.size(); hand++) AttachTo(itemPositions[hand], *itemsList[hand]);
    if (animator) animator->SetInteger("Items", HowManyItems());
}

// Gives the lowest hand with a matching item, or -1. Empty references and things without an Item
// never match, so whoever gets a hand from here can rely on the Item.
int Employee::FindHand(const ItemSpecifier& specifier) const {
    const auto isWanted = [&](const Ref<SceneObject>& object) {
        const Item* item = object ? object->GetComponent<Item>() : nullptr;
        return item && item->specifier == specifier;
    };
    const auto found = std::find_if(itemsList.begin(), itemsList.end(), isWanted);
    return found == itemsList.end() ? -1 : static_cast<int>(found - itemsList.begin());
}

SceneObject* Employee::GetCarriedItemByType(const ItemSpecifier& specifier) const {
    const int hand = FindHand(specifier);
    return hand < 0 ? nullptr : itemsList[hand].Get();
}

// Adds to the silent version that PlayerHandsInventory forgets the item.
SceneObject* Employee::UseItem(const ItemSpecifier& specifier, bool dontDestroy) {
    SceneObject* used = UseItemSilently(specifier, dontDestroy);
    if (PlayerHandsInventory* hands = PlayerHandsInventory::Instance(); used && hands) hands->RemoveItem(*used->GetComponent<Item>());
    return used;
}

SceneObject* Employee::UseItemSilently(const ItemSpecifier& specifier, bool dontDestroy) {
    const int hand = FindHand(specifier);
    if (hand < 0) return nullptr;
    SceneObject* object = itemsList[hand];
    // Taken out before UpdateItems, so the remaining items close up. The object itself moves next
    // to the employee in the scene, which frees it from the hand.
    itemsList.erase(itemsList.begin() + hand);
    object->SetParent(Object().Parent());
    Item* item = object->GetComponent<Item>();
    item->inProcess = false;
    UpdateItems();
    // With dontDestroy the item stays unspent for the caller to use.
    if (!dontDestroy) item->Spend();
    return object;
}

void Employee::DropItem(const ItemSpecifier& specifier) {
    const int hand = FindHand(specifier);
    if (hand >= 0) DropItem(hand);
}

void Employee::DropItem(int hand) {
    if (hand < 0 || hand >= HowManyItems()) return;
    // A copy, because the erase below destroys the element that it was read from.
    const Ref<SceneObject> object = itemsList[hand];
    itemsList.erase(itemsList.begin() + hand);
    UpdateItems();
    SpendDropped(object);
}

void Employee::DropAllItems() {
    // The list is emptied before the first item is spent: the loop walks over its own copy, and
    // code that looks at the hands meanwhile finds them empty.
    for (const Ref<SceneObject>& object : std::exchange(itemsList, {})) SpendDropped(object);
    UpdateItems();
}

// Shared end of both ways to drop. The inventory forgets the item before it is spent; a thing
// without an Item is left as it is.
void Employee::SpendDropped(SceneObject* object) {
    Item* item = object ? object->GetComponent<Item>() : nullptr;
    if (!item) return;
    object->SetParent(nullptr);
    if (PlayerHandsInventory* hands = PlayerHandsInventory::Instance()) hands->RemoveItem(*item);
    item->Spend();
}

// Swapping makes sense for exactly two items; with none, one or more than two nothing happens. The
// new order shows once UpdateItems attaches both again.
void Employee::ForceSwapItemsInHands() {
    if (itemsList.size() != 2) return;
    std::swap(itemsList[0], itemsList[1]);
    UpdateItems();
}

// Expects a hand of 0 or more. A hand without an effect of its own is passed over.
void Employee::PlayDropEffect(int hand) const {
    if (hand < static_cast<int>(dropEffect.size()) && dropEffect[hand]) dropEffect[hand]->Play();
}

// Frees his hands of what is no item, such as a thing that a scene gave him.
void Employee::DestroyItems() {
    Employee* pellarin = Find(HotelPosition::Pellarin);
    if (!pellarin) return;
    std::erase_if(pellarin->itemsList, [](const Ref<SceneObject>& object) { return !object || !object->GetComponent<Item>(); });
    pellarin->UpdateItems();
}

void Employee::PickItemInUniqSlot(ClothPointType slot, SceneObject& object) {
    const auto wanted = itemUniqSlots.find(slot);
    if (wanted != itemUniqSlots.end() && wanted->second->attachedItem) RemoveItemFromUniqSlot(slot);
    // A cloth goes to the slot that it names itself; the slot that was asked for counts only for
    // things without a ClothItem.
    const ClothItem* cloth = object.GetComponent<ClothItem>();
    const auto own = itemUniqSlots.find(cloth ? cloth->slotType : slot);
    if (own != itemUniqSlots.end()) own->second->AttachItem(object);
    if (Item* item = object.GetComponent<Item>()) item->MarkCarried();
}

// A slot that this employee doesn't have is logged; one that is merely empty is passed over in
// silence.
void Employee::RemoveItemFromUniqSlot(ClothPointType slot) {
    const auto point = itemUniqSlots.find(slot);
    if (point == itemUniqSlots.end()) {
        Log::Info(this, EnumName(hotelPosition) + " didnt have item in " + EnumName(slot));
        return;
    }
    // Held here because the point lets go of the item before it is spent.
    const Ref<SceneObject> worn = point->second->attachedItem;
    if (!worn) return;
    Log::Info(this, EnumName(hotelPosition) + " had item in " + EnumName(slot) + ", removing");
    point->second->RemoveItem();
    if (Item* item = worn->GetComponent<Item>()) item->Spend();
}
