#pragma once

#include "framework/core/dont_destroy_singleton.h"

struct AfterSceneLoadedEvent;
struct SaveFailedEvent;

// Tells the player when nothing gets to the disk any more, mostly because it is full.
class SaveWarning : public DontDestroySingleton<SaveWarning> {
protected:
    void Wake() override;

private:
    void OnSaveFailed(const SaveFailedEvent& event);
    void OnMenuReached(const AfterSceneLoadedEvent& event);
    void TryAgain();

    bool wasTold = false;  // since the player came to the menu: each window saves, and would warn again

    DESCRIBE(SaveWarning, (Component), ())
};
