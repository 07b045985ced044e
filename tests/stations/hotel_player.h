#pragma once

#include "engine/core/scenes.h"

class Guest;
class ReceptionPart;

// Opens the first hotel at one of its levels, and plays it through its stations, without a screen.
class HotelPlayer {
public:
    static void Open(int level);
    static void StartLevel();  // as the screens do it; play begins when the upgrades have been shown

    // Does one thing for everybody who can be helped now.
    static void Look();

    static void ServeLine(ReceptionPart& part);
    static void PickRoom();
    static void FindWork();  // for Pellarin

    static bool CanBeServed(const Guest& guest);
    static Guest* WaitingAt(const ReceptionPart& part);  // the first who can be served, or none
};
