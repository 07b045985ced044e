#pragma once

// The lift game between levels, which doesn't exist yet: it has no timers.
class LiftMiniGameNode {
public:
    static void CheckAfterOffline() {}
};
