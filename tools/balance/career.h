#pragma once

#include <cstdint>
#include <functional>

#include "balance/walks.h"
#include "shared/game_event_type.h"
#include "shared/hotel_name.h"
#include "shared/level_difficulty.h"

// Somebody who plays, and what he does with his gold.
struct Customer {
    const char* name;
    const char* skill;
    bool followsAdvice;  // buys only what the game recommends; else whatever he can pay, at random
    bool usesBoosters;   // and buys new ones for his gems
};
constexpr Customer Customers[]{
    {"perfect", "perfect", true, false}, {"good", "good", true, false}, {"slow", "slow", true, false}, {"careless", "good", false, false}, {"equipped", "slow", true, true},
};

// How somebody fared at a level: for the first time, and how often he lost it until he won.
struct LevelStory {
    int customer = 0;
    int level = 0;  // of the hotel, from 0
    bool isWon = false;
    int losses = 0;
    int score = 0;         // towards the level's main goal
    int gold = 0;          // that a win paid
    float seconds = 0;
    float timeLeft = 0;    // the share of their patience that served guests had left, on average
    int wallet = 0;        // gold after he had bought what he wanted
};

// The levels of a difficulty, or of a live event.
struct Course {
    HotelName hotel = HotelName::WestRoad;
    LevelDifficulty difficulty = LevelDifficulty::Starting;
    GameEventName event = GameEventName::None;
};

// Somebody plays them from the first to the last, in one go: each until it is won, with what he earns put into upgrades,
// which take their time to arrive. A later difficulty begins with all that the starting levels sell. Nothing is drawn.
void PlayCourse(const Course& course, int customer, std::uint64_t seed, const std::function<void(const LevelStory&)>& report);

// In the hotel at its first level, as it is built.
WalkTimes MeasureWalks(HotelName hotel);
