/*
 * Switches parts of the hotel on and off by comparing their levels with the level about to be
 * played. The choice itself is made in FindVisible, which touches no scene object;
 * UnlockPartsForLevel feeds it and applies its flags by index. By itself the component acts only
 * in OnlyOneIsActiveMode, on waking and at each game start.
 */
#include "gameplay/upgrades/partly_upgrade_unlocker.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_mediator.h"

REGISTER(PartUnlock);
REGISTER(PartlyUpgradeUnlocker);

void PartlyUpgradeUnlocker::Wake() {
    EventsController::Subscribe<GameStartEvent, &PartlyUpgradeUnlocker::OnGameStart>(this);
    // Runs once right away, so that the parts are right before the first GameStartEvent comes.
    OnGameStart();
}

// Otherwise the generator that the parts belong to shows them, when it takes over its level.
void PartlyUpgradeUnlocker::OnGameStart() {
    if (OnlyOneIsActiveMode) UnlockPartsForLevel();
}

// With the levels 1, 5, 3 and level 4 played, the first and third are visible, or with onlyOne
// just the third, which has the highest level reached. The levels needn't be sorted; of equal ones
// the later entry wins. While latest equals the size, nothing has been reached yet.
std::vector<bool> PartlyUpgradeUnlocker::FindVisible(const std::vector<int>& levels, int playedLevel, bool onlyOne) {
    std::vector<bool> visible(levels.size());
    std::size_t latest = levels.size();
    for (std::size_t i = 0; i < levels.size(); i++) {
        if (levels[i] > playedLevel) continue;
        visible[i] = !onlyOne;
        if (latest == levels.size() || levels[i] >= levels[latest]) latest = i;
    }
    if (onlyOne && latest < levels.size()) visible[latest] = true;
    return visible;
}

void PartlyUpgradeUnlocker::UnlockPartsForLevel() {
    std::vector<int> levels;
    // Entries without a part are kept, so that the indices match; in onlyOne mode such an entry
    // can be the chosen one, and then no part is shown.
    for (const PartUnlock& one : partsUnlockMap) levels.push_back(one.level);
    // The played level is one above LocationTotalLevel: at 0, parts of level 1 are already
    // visible.
    const std::vector<bool> visible =
        FindVisible(levels, GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel + 1, OnlyOneIsActiveMode);
    for (std::size_t i = 0; i < visible.size(); i++)
        if (partsUnlockMap[i].part) partsUnlockMap[i].part->SetActive(visible[i]);
}
