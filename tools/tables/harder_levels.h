#pragma once

#include "tables/level_row.h"

// The levels of a later difficulty such as "Hotel_01/Normal", made from the starting ones by the rule in
// data/levels/difficulties.csv.
std::vector<LevelRow> MakeHarderLevels(const std::string& table);
