#pragma once

#include <string>

struct LevelConfig;

// A catalogue can be newer than this version of the game: hotels that it has no scenes for are coming soon.
void CloseHotelsWithoutScenes(LevelConfig& catalogue);

// Throws DataError with the place if the catalogue isn't what the game relies on.
void CheckLevelCatalogue(const LevelConfig& catalogue);

// Names of levels and scenes become parts of paths.
bool IsPlainName(const std::string& name);
