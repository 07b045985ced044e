/*
 * Asks before a level is left: Start fits the window to events and free levels, and the quit
 * button hands over to GamePauseWindow.
 */
#include "ui/level_quit_window.h"

#include <utility>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/session/game_session_mediator.h"
#include "profile/game_events_node.h"
#include "ui/game_pause_window.h"

REGISTER(LevelQuitWindow);

void LevelQuitWindow::Start() {
    _heartImage->sprite = GameEventsNode::IsInsideEvent() ? _eventHeartSprite : _heartSprite;
    if (GameSessionMediator::IsLevelFree()) {
        lostLife->SetActive(false);
        description->SetKey("LevelQuitWindowTab/Free");
    }
    quitButton->Add(Bind<&LevelQuitWindow::ReturnToMenu>(this));
}

void LevelQuitWindow::ReturnToMenu() {
    // The flag is set by the first press, so a second one can't quit the level again.
    if (!std::exchange(isQuiting, true)) GamePauseWindow::QuitLevel();
}
