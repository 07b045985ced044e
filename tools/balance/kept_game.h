#pragma once

#include <filesystem>

#include "engine/base/date_time.h"

// A game of a simulated player: from its first start, or as it was when it was kept.
class KeptGame {
public:
    explicit KeptGame(const std::filesystem::path& kept = {});
    ~KeptGame();

    static DateTime FirstDay() { return DateTime(2026, 12, 22); }  // of every career, which starts in its morning
    static bool IsIn(const std::filesystem::path& folder);
    void Keep(const std::filesystem::path& folder) const;  // with the time that it is

private:
    std::filesystem::path profile;  // goes with the game
};
