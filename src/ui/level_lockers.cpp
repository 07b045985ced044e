/*
 * Switches scene objects off at their start if the player's progress falls short; neither locker
 * checks again later.
 */
#include "ui/level_lockers.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "framework/levels/game_progress_stats.h"
#include "profile/progress_node.h"

REGISTER(LevelLocker);
REGISTER(LevelLocationLocker);

void LevelLocker::Start() {
    if (ProgressNode::GameProgressStats().LocationTotalLevel < UnlockOnLevel) Object().SetActive(false);
}

void LevelLocationLocker::Start() {
    const GameProgressStats& progress = ProgressNode::GameProgressStats();
    // All four must hold: with _lockBeforeLevel 5, level 4 can hide the object but level 5 can't.
    if (_lockOnLocation >= progress.LocationIndex && _lockOnDifficulty >= progress.Difficulty && _lockOnChapter >= progress.ChapterNumber &&
        progress.LevelInChapter < _lockBeforeLevel)
        Object().SetActive(false);
}
