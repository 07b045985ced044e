#pragma once

#include <span>
#include <string>
#include <vector>

#include "balance/career.h"

// The first tries of one kind of player at one level, put together.
struct LevelAverage {
    int tries = 0;
    float wins = 0;  // their share
    float gold = 0;  // of a win
    float seconds = 0;
    float timeLeft = 0;
};

// One row for each skill, one entry for each level.
std::vector<std::vector<LevelAverage>> Average(std::span<const FirstTry> tries);

// Draws how wins, time left and gold go up and down through the hotel. Aims are wins in percent, by level and skill.
void DrawCurve(const std::vector<std::vector<LevelAverage>>& averages, const std::vector<std::vector<int>>& aims, const std::string& file);
