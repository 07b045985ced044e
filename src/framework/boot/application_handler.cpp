/*
 * Asks for the back key on each update and passes a press on as EscapeButtonClicked.
 */
#include "framework/boot/application_handler.h"

#include "engine/core/register.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"

REGISTER(ApplicationHandler);

void ApplicationHandler::Update() {
    if (Input::BackPressed()) EventsController::Fire(EscapeButtonClicked{});
}
