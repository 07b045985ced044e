#pragma once

#include "engine/core/component.h"
#include "shared/level_difficulty.h"

// Parts of a hotel's scene that aren't there before the player has come far enough.

// Before so many levels of the hotel are won.
class LevelLocker : public Component {
public:
    int UnlockOnLevel = 0;

protected:
    void Start() override;

    DESCRIBE(LevelLocker, (Component), (UnlockOnLevel))
};

// Up to a hotel, a difficulty and a chapter, as long as the level in its chapter is below the one given. Each is compared by itself.
class LevelLocationLocker : public Component {
public:
    int _lockOnLocation = 0;
    LevelDifficulty _lockOnDifficulty = LevelDifficulty::Starting;
    int _lockOnChapter = 0, _lockBeforeLevel = 0;  // from 0

protected:
    void Start() override;

    DESCRIBE(LevelLocationLocker, (Component), (_lockOnLocation, _lockOnDifficulty, _lockOnChapter, _lockBeforeLevel))
};
