#pragma once

#include "framework/config/game_events_config.h"
#include "framework/levels/level_config.h"
#include "tables/table.h"

LevelConfig ReadHotels();       // both without their levels
GameEventsConfig ReadEvents();

// Each makes files that the game reads from the tables in data/levels; the README there explains them. They throw DataError where
// a table is wrong.
void WriteLevels(WrittenFiles& files);
void WriteUpgrades(WrittenFiles& files);
void WriteRequests(WrittenFiles& files);
void WriteGrandHotel(WrittenFiles& files);  // from those in data/grand_hotel
void WriteOffers(WrittenFiles& files);      // from the one in data/configs; after the upgrades, which some of them hold

inline WrittenFiles WriteTables() {
    WrittenFiles files;
    WriteRequests(files);
    WriteUpgrades(files);
    WriteLevels(files);
    WriteGrandHotel(files);
    WriteOffers(files);
    return files;
}

// For each level of a table such as "Hotel_01/Starting": how many first tries in a hundred players of each kind should win.
std::vector<std::vector<int>> ReadAimedWins(const std::string& table);
