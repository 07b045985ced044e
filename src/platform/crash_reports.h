#pragma once

// Tells the game's makers what the log said before a crash. This stand-in keeps the log's end in a file as long as the
// game runs: what a start still finds there was left by a crash, and is set aside as crash.log.
class CrashReports {
public:
    static void Start();
};
