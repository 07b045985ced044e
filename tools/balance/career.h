#pragma once

#include <cstdint>
#include <functional>

#include "balance/walks.h"

struct PlayerSkill;

// How somebody fared when he played a level for the first time.
struct FirstTry {
    int skill = 0;  // in the order of Skills
    int level = 0;  // of the hotel, from 0
    bool isWon = false;
    int gold = 0;          // that a win paid
    float seconds = 0;
    float timeLeft = 0;    // the share of their patience that served guests had left, on average

    static constexpr const char* Skills[]{"perfect", "good", "slow"};
};

// Somebody plays the first hotel from its first level to the last of its starting difficulty: each until it is won, with
// what he earns put into the upgrades that the game recommends. Nothing is drawn.
void PlayHotel(int skill, std::uint64_t seed, const std::function<void(const FirstTry&)>& report);

// In the hotel at its first level, as it is built.
WalkTimes MeasureWalks();
