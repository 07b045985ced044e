#include "session/application_handler.h"

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "platform/ad_film.h"
#include "platform/help_desk_sheet.h"
#include "platform/store_sheet.h"

REGISTER(ApplicationHandler);

namespace {
// What the phone itself shows takes the key: nothing of the game must close behind a video that is about to pay.
bool IsGameInFront() { return !Scenes::FindFirst<AdFilm>() && !Scenes::FindFirst<StoreSheet>() && !Scenes::FindFirst<HelpDeskSheet>(); }
}  // namespace

void ApplicationHandler::Update() {
    if (Input::BackPressed() && IsGameInFront()) EventsController::Fire(EscapeButtonClicked{});
}
