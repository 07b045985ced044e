#pragma once

#include <map>
#include <string>

// Makes what the game reads of its levels from the tables in data/levels; the README there explains them.
// Returns the content of each file, by its path below data/. Throws DataError where a table is wrong.
std::map<std::string, std::string> WriteLevels();
