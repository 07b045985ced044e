#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// How somebody plays a level: what he taps next, how fast he is, and what goes wrong.

struct PlayerSkill {
    const char* name;
    double thinking, tapping;  // seconds for each tap
    double mistakes;           // the share of taps that do something else than he meant
    int plansAhead;            // stations that he sends Pellarin to, one after the other

    static const PlayerSkill* Find(std::string_view name);  // perfect, good or slow; none for other names
};

// Something that a tap sets in motion.
struct Chance {
    enum class Kind {
        PickRoom,  // for the guest at the desk; the best room first
        CheckIn,
        CheckOut,
        Machine,  // a guest waits at one that needs nobody
        Stock,  // things that can be taken
        Wish,   // a guest wants one of them, or to be served at a station
        Dirt,   // a room wants the cleaning kit, or its torch lit
        Drop,   // throws away what is in a hand
        Booster,
    };
    Kind kind;
    std::string item;
    float patience = 0;  // seconds that a guest still waits for it
    int stock = 0;
    std::string made = {};  // what he holds afterwards, made of the item
};

// What a player sees at one glance.
struct LevelSight {
    std::vector<Chance> chances;
    std::vector<int> tasks;          // of Pellarin: the chances that were tapped for him, in order
    std::vector<std::string> hands;  // what he carries now
    bool hasFreeRoom = false;

    static constexpr int HandCount = 2;
};

// Where to send Pellarin next, or none.
std::optional<int> ChooseWork(const LevelSight& sight);

// The chance to tap next, or none: there is nothing to do. Luck goes from 0 to 1; little of it makes a mistake.
std::optional<int> ChooseTap(const LevelSight& sight, const PlayerSkill& skill, double luck);
