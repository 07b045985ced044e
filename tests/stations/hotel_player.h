#pragma once

#include <string>

#include "engine/core/scenes.h"
#include "shared/hotel_name.h"

class Guest;
class ReceptionPart;

// Opens a hotel at one of its levels, and plays it through its stations, without a screen.
class HotelPlayer {
public:
    static void Open(int level, HotelName name = HotelName::WestRoad);
    static void StartLevel();  // as the screens do it; play begins when the upgrades have been shown

    // Each does one thing, if there is one to do. The first does what a perfect player would who doesn't know that item yet.
    static void Look(const std::string& unknownItem = "");
    static void PickRoom();
    static void FindWork();  // for Pellarin

    static Guest* WaitingAt(const ReceptionPart& part);  // the first who can be served, or none
};
