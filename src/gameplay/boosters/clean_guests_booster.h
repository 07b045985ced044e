#pragma once

#include "framework/core/singleton.h"

struct GameStartEvent;

// Cleans so many rooms of a level by itself while the booster is active.
class CleanGuestsBooster : public Singleton<CleanGuestsBooster> {
public:
    int AutoCleanAmount = 3;

    bool CanAutoCleanRoom() const { return _autoCleanCounter < AutoCleanAmount; }
    void UseAutoClean() { _autoCleanCounter++; }

protected:
    void Wake() override;

private:
    void OnGameStart(const GameStartEvent& event);

    int _autoCleanCounter = 0;

    DESCRIBE(CleanGuestsBooster, (Component), (AutoCleanAmount))
};
