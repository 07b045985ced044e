#pragma once

#include "tables/table.h"

// Each makes files that the game reads from tables; the READMEs beside the tables explain them. They throw DataError where
// a table is wrong.
void WriteLevels(WrittenFiles& files);
void WriteUpgrades(WrittenFiles& files);
void WriteRequests(WrittenFiles& files);

inline WrittenFiles WriteTables() {
    WrittenFiles files;
    WriteRequests(files);
    WriteUpgrades(files);
    WriteLevels(files);
    return files;
}

// For each level of a table such as "Hotel_01/Starting": how many first tries in a hundred players of each kind should win.
std::vector<std::vector<int>> ReadAimedWins(const std::string& table);
