/*
 * Shows a retry window when saving fails, at most once until the flag wasTold is cleared. Reaching
 * the menu or pressing retry clears it and saves again, so a lasting failure is told anew.
 */
#include "session/save_warning.h"

#include <utility>

#include "engine/core/register.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/profile_events.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "profile/profile_manager.h"
#include "ui/some_error_window.h"

REGISTER(SaveWarning);

void SaveWarning::Wake() {
    DontDestroySingleton::Wake();
    EventsController::Subscribe<&SaveWarning::OnSaveFailed>(this);
    EventsController::Subscribe<&SaveWarning::OnMenuReached>(this);
}

// No level is interrupted for it: the way back to the menu saves again.
void SaveWarning::OnSaveFailed(const SaveFailedEvent&) {
    // The level check comes first: a failure during a level then leaves wasTold as it was, and a
    // later one in the menu can still be shown.
    if (LevelRun::IsLevelStarted() || std::exchange(wasTold, true)) return;
    UIManager::Show<SomeErrorWindow>([this](SomeErrorWindow& window) {
        window.Explain("SomeErrorWindowTab/NotSaved");
        window.OfferRetry(Bind<&SaveWarning::TryAgain>(this));
    });
}

void SaveWarning::OnMenuReached(const AfterSceneLoadedEvent& event) {
    // Only one of the steps after loading counts.
    if (event.AfterLoadedOrder != AfterLoadStep::ChapterGift) return;
    wasTold = false;
    ProfileManager::Save(false);
}

void SaveWarning::TryAgain() {
    // Cleared before saving, so that another failure can open the window again.
    wasTold = false;
    ProfileManager::Save(true);
}
