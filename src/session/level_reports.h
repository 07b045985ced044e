#pragma once

// What the analytics services hear about the current level. In a live event they hear less.
class LevelReports {
public:
    static void Started();
    static void Won();  // before the player goes on to the next level
    static void GivenUp();
    static void Left();
};
