#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "balance/walks.h"
#include "shared/game_event_type.h"
#include "shared/hotel_name.h"
#include "shared/level_difficulty.h"

// When people play, in hours of the day.
struct Sitting {
    double from, to;
};
constexpr Sitting InBetween[]{{8, 8.5}, {13, 13.5}, {20, 21}}, AtNight[]{{21, 21.3}}, AllDay[]{{9, 23}};

// Somebody who plays, and what he does with his gold. Nobody pays with real money or watches videos.
struct Customer {
    const char* name;
    const char* skill;
    bool followsAdvice;  // buys first what the game recommends; else whatever he can pay, at random
    bool usesBoosters;   // and buys new ones for his gems
    std::span<const Sitting> hours;
};
constexpr Customer Customers[]{
    {"perfect", "perfect", true, false, InBetween}, {"good", "good", true, false, InBetween},    {"slow", "slow", true, false, InBetween},
    {"careless", "good", false, false, InBetween},  {"equipped", "slow", true, true, InBetween}, {"keen", "good", true, false, AllDay},
    {"casual", "good", true, false, AtNight},
};

// The levels of a difficulty, or of a live event.
struct Course {
    HotelName hotel = HotelName::WestRoad;
    LevelDifficulty difficulty = LevelDifficulty::Starting;
    GameEventName event = GameEventName::None;
};

// How somebody fared at a level: for the first time, and how often he lost it until he won.
struct LevelStory {
    int customer = 0;
    int course = 0;  // on his way
    int level = 0;   // of the course, from 0
    bool isWon = false;
    int losses = 0;
    int score = 0;         // towards the level's main goal
    int earned = 0;        // gold or silver that a win paid
    float seconds = 0;
    float timeLeft = 0;    // the share of their patience that served guests had left, on average
    int gold = 0, gems = 0, silver = 0, keys = 0;  // once he had bought what he wanted
    int upgrades = 0;      // that he has bought in this hotel so far
    float days = 0;        // since he began
};

// Somebody plays the courses one after the other, each level until it is won, and takes everything along from hotel to
// hotel: his purse, his lives, what is on its way to him. Nothing is drawn. He reports from the course `first` on. As he
// enters a course, his game is kept in build/careers, so that he needn't play again what lies before it.
void PlayCareer(const std::vector<Course>& way, std::size_t first, int customer, std::uint64_t seed, const std::function<void(const LevelStory&)>& report);

// In the hotel at its first level, as it is built.
WalkTimes MeasureWalks(HotelName hotel);
