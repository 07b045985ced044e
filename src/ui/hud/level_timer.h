#pragma once

#include <vector>

#include "framework/core/singleton.h"

// The clock of a level that has to be won in time.
class LevelTimer : public Singleton<LevelTimer> {
public:
    // It stands as long as anybody pauses it.
    void Paused(const Tracked* source);
    void Unpaused(const Tracked* source);
    bool IsPaused() const { return !pauseSources.empty(); }

private:
    std::vector<ObjectId> pauseSources;

    DESCRIBE(LevelTimer, (Component), ())
};
