#include "framework/session/game_session_controller.h"

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/staff/employee_tasks.h"
#include "ui/game_ui_controller.h"

REGISTER(GameSessionController);

const RegularGuestsConfig* GameSessionController::RegularGuests() const {
    return _mainData ? &_mainData->regularGuestsConfig : nullptr;
}

void GameSessionController::SetIsPlaying(bool playing) {
    if (std::exchange(_isPlaying, playing) && !playing) EmployeeTasks::ClearAll();
}
