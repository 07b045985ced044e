/*
 * Shows whether a room can be chosen and turns a tap into onClicked. SetIsAvailable changes flag,
 * markers and collider together, and Update passes on a tap only while the flag is set.
 */
#include "gameplay/hotel/room_picker.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"

REGISTER(RoomPicker);

void RoomPicker::SetIsAvailable(bool available) {
    isAvailable = available;
    if (freeMark) freeMark->SetActive(available);
    if (busyMarker) busyMarker->SetActive(!available);
    // The others still want to be cleaned and served.
    if (Collider2D* front = GetComponent<Collider2D>()) front->SetEnabled(available);
}

bool RoomPicker::IsEnabled() const {
    // Either marker will do, so a room shown as busy counts too and can still turn free.
    return IsActiveAndEnabled() && ((freeMark && freeMark->IsActive()) || (busyMarker && busyMarker->IsActive()));
}

void RoomPicker::OnMouseTapBehavior() {
    if (isAvailable) onClicked();
}

void RoomPicker::Update() {
    if (isAvailable && Pointing::IsTapped(Object())) OnMouseTapBehavior();
}
