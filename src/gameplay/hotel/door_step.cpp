/*
 * Brings a guest's renderers one sorting step forward and shifts a couple by the room's couple
 * position, then undoes both by the same amounts with the sign turned round.
 */
#include "gameplay/hotel/door_step.h"

#include <utility>

#include "engine/draw/renderer.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/item_user_custom.h"

void DoorStep::Set(Guest& guest, const GuestRoom& room, bool isThere) {
    // The exchange stores the new state and returns the old one, so a repeated call ends here
    // instead of adding a second step and shift. Without a view the stored state stays untouched.
    if (!guest.guestView || std::exchange(isInDoor, isThere) == isThere) return;
    for (Renderer* renderer : guest.guestView->GetComponentsInChildren<Renderer>(true)) renderer->sortingOrder += isThere ? 1 : -1;
    // Two need the middle of the door. Their number stays beside their bubble.
    if (!guest.isCouple || !room.couplePosition) return;
    const Vec2 aside = room.couplePosition->LocalPosition() * (isThere ? 1.f : -1.f);
    for (SceneObject* moved : {&guest.Object(), guest.itemUserEntity->targetMark.Get()})
        if (moved) moved->SetLocalPosition(moved->LocalPosition() + aside);
}
