#pragma once

#include <map>
#include <string>
#include <vector>

// Makes what the game reads of its levels from the tables in data/levels; the README there explains them.
// Returns the content of each file, by its path below data/. Throws DataError where a table is wrong.
std::map<std::string, std::string> WriteLevels();

// For each level of a table such as "Hotel_01/Starting": how many first tries in a hundred players of each kind should win.
std::vector<std::vector<int>> ReadAimedWins(const std::string& table);
