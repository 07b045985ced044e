#pragma once

#include <filesystem>

// A game of a simulated player: from its first start, or as it was when it was kept.
class KeptGame {
public:
    explicit KeptGame(const std::filesystem::path& kept = {});
    ~KeptGame();

    static bool IsIn(const std::filesystem::path& folder);
    void Keep(const std::filesystem::path& folder) const;  // with the time that it is

private:
    std::filesystem::path profile;  // goes with the game
};
