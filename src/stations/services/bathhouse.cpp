/*
 * Sets the bath back at each game start: both progress flags cleared, the monkey at its start.
 */
#include "stations/services/bathhouse.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(Bathhouse);

void Bathhouse::OnGameStart(const GameStartEvent& event) {
    HotelService::OnGameStart(event);
    isMonkeyInProgress = isRequestInProgress = false;
    _monkey->SetPosition(monkeyStartPosition->Position());
}
