#pragma once

#include <string_view>

// Plays the game as it is played on a phone without a graphics chip, and compares what that costs with what it may cost.
// Processor time of the main thread counts: it hardly depends on what else the machine does.
class Aims {
public:
    // Prints a line for each aim, and says what falls short. With `slowest`, also the slowest frames of each play. With `only`,
    // one part of it: a hotel, start, rest, windows, undrawn, travels or memory. No other thread may be there yet.
    static void Compare(bool slowest, std::string_view only);
};
