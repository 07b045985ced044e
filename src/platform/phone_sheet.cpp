/*
 * Keeps the sheet alive over scene changes and passes the back key to OnBack.
 */
#include "platform/phone_sheet.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/input.h"

REGISTER(PhoneSheet);

void PhoneSheet::Wake() { Object().KeepOverScenes(); }

void PhoneSheet::Update() {
    if (Input::BackPressed()) OnBack();
}
