#pragma once

// The layer on which tutorials speak and point. There is none yet: it is never active.
class TutorialWindow {
public:
    static bool IsActive() { return false; }
    static void CloseWindow() {}
};
