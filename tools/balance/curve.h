#pragma once

#include <span>
#include <string>
#include <vector>

#include "balance/career.h"

// What players of one kind have lived through at one level, put together.
struct LevelAverage {
    int players = 0;
    float wins = 0;  // the share of first tries
    float earned = 0;  // by a win
    float seconds = 0;
    float timeLeft = 0;
    float gold = 0, gems = 0, silver = 0, keys = 0, upgrades = 0, days = 0;  // after it
    int losses = 0;  // in a row, of whom it went worst for
    std::vector<int> scores = {};  // towards the main goal, the best first

    // The target that this share of players reach.
    int TargetFor(float share) const;
};

// One row for each kind of player, one entry for each level of that course on their way.
std::vector<std::vector<LevelAverage>> Average(std::span<const LevelStory> stories, int course);

// Draws how wins, time left and gold go up and down through the hotel. Aims are wins in percent, by level and skill.
void DrawCurve(const std::vector<std::vector<LevelAverage>>& averages, const std::vector<std::vector<int>>& aims, const std::string& file);
