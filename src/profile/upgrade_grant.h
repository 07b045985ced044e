#pragma once

#include "engine/core/describe.h"
#include "shared/game_event_type.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"

// A level of an upgrade that the player gets, and the record that it belongs into: the hotel's own, or that of one run of a
// live event. It says all that is needed, so it can arrive at any time, whatever is open by then.
struct UpgradeGrant {
    HotelName hotel = HotelName::None;          // whose upgrade it is
    HotelUpgradeType type = HotelUpgradeType::None;
    int number = 0, level = 0;
    GameEventName event = GameEventName::None;  // none: the hotel's own
    int eventRun = 0;                           // GameEventSaveToken::eventCounter

    DESCRIBE(UpgradeGrant, (), (hotel, type, number, level, event, eventRun))
};
