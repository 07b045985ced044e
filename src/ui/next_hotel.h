#pragma once

struct LocationSettings;

// The hotel that follows the one in the scene; none after the last of the catalogue.
const LocationSettings* FindNextHotel();

// Does nothing while it is still being built.
void MoveToNextHotel();

// Where somebody who has won all levels here finds more: in a hotel further on, else in harder rounds of another one.
struct MoreLevels {
    const LocationSettings* hotel = nullptr;  // none once everything is won
    bool isHarder = false;
};
MoreLevels FindMoreLevels();

// To whoever has won all levels of a hotel: where it goes on, or, once everything is won, another game.
void ShowWhatComesNext();
