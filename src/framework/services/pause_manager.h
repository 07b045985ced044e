#pragma once

#include <vector>

#include "engine/core/ref.h"

// Game time stands still as long as anybody holds it: a window, the tutorial, a character who speaks.
class PauseManager {
public:
    static void PauseBy(const Tracked* holder);
    static void UnpauseBy(const Tracked* holder);  // however often it has paused
    static void UnpauseAll();
    static bool IsPaused();  // names the holders in the log

private:
    static std::vector<ObjectId> _pause_holders;  // in the order in which they asked
};
