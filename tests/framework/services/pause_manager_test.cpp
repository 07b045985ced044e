/*
 * Checks that PauseManager stops time by holder, not by number of calls: the clock's scale is 0
 * while one holder remains and returns to 1 when the last lets go.
 */
#include "framework/services/pause_manager.h"

#include "engine/core/clock.h"
#include "world.h"

class PauseManagerTest : public WorldTest {};

TEST_F(PauseManagerTest, TimeStandsStillUntilTheLastHolderLetsGo) {
    const Tracked window, tutorial;
    PauseManager::PauseBy(&window);
    PauseManager::PauseBy(&window);
    PauseManager::PauseBy(&tutorial);
    PauseManager::UnpauseBy(&window);  // both times
    EXPECT_EQ(Clock::Scale(), 0);
    EXPECT_TRUE(PauseManager::IsPaused());
    PauseManager::UnpauseBy(&tutorial);
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_FALSE(PauseManager::IsPaused());

    PauseManager::PauseBy(&window);
    PauseManager::PauseBy(&tutorial);
    PauseManager::UnpauseAll();
    EXPECT_EQ(Clock::Scale(), 1);
    // UnpauseAll has already dropped this holder; a late release leaves the scale at 1.
    PauseManager::UnpauseBy(&window);
    EXPECT_EQ(Clock::Scale(), 1);
}
