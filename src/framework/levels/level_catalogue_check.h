#pragma once

#include <string>

struct LevelConfig;

// Throws DataError with the place if the catalogue isn't what the game relies on.
void CheckLevelCatalogue(const LevelConfig& catalogue);

// Names of levels and scenes become parts of paths.
bool IsPlainName(const std::string& name);
