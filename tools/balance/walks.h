#pragma once

// How long walks take in the open hotel, on average: the levels' numbers hang on it.
struct WalkTimes {
    float stationToRoom = 0, stationToStation = 0;  // seconds, of Pellarin
    float deskToRoom = 0;                           // of a guest

    static WalkTimes Measure();
};
