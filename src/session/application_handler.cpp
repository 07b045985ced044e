/*
 * Checks for the back key on each update and fires EscapeButtonClicked, unless a PhoneSheet is
 * found in the scenes.
 */
#include "session/application_handler.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "platform/phone_sheet.h"

REGISTER(ApplicationHandler);

void ApplicationHandler::Update() {
    if (Input::BackPressed() && !Scenes::FindFirst<PhoneSheet>()) EventsController::Fire(EscapeButtonClicked{});
}
