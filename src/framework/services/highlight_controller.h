#pragma once

// For testers: shows where the scene can be tapped.
class HighlightController {
public:
    static bool Enabled();
    static void SetEnabled(bool on);  // also for the scenes that follow
};
