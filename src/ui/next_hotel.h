#pragma once

struct LocationSettings;

// The hotel that follows the one in the scene; none after the last of the catalogue.
const LocationSettings* FindNextHotel();

// Does nothing while it is still being built.
void MoveToNextHotel();

// After the last level of the last hotel: another one with harder rounds that aren't won yet, or none.
const LocationSettings* FindHarderRounds();

// To whoever has won all levels of a hotel: where it goes on, or, once everything is won, another game.
void ShowWhatComesNext();
