/*
 * Stops the clock while at least one holder is listed and lets it run again when the last one
 * leaves, so overlapping pauses don't end each other.
 */
#include "framework/services/pause_manager.h"

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/component.h"
#include "engine/core/frame.h"

std::vector<ObjectId> PauseManager::_pause_holders;

namespace {
[[maybe_unused]] const bool resets = Frame::OnReset(PauseManager::UnpauseAll);
}

void PauseManager::PauseBy(const Tracked* holder) {
    _pause_holders.push_back(holder->Id());
    Clock::SetScale(0);
}

void PauseManager::UnpauseBy(const Tracked* holder) {
    // Removes every entry of this holder: having paused twice, it needs to unpause only once.
    std::erase(_pause_holders, holder->Id());
    if (_pause_holders.empty()) Clock::SetScale(1);
}

void PauseManager::UnpauseAll() {
    _pause_holders.clear();
    Clock::SetScale(1);
}

bool PauseManager::IsPaused() {
    for (const ObjectId id : _pause_holders) {
        // Ids are kept instead of pointers, so a holder that no longer exists can be looked up
        // without touching freed memory. Its entry still counts as a pause.
        const auto* component = dynamic_cast<const Component*>(Tracked::Find(id));
        LogInfo("paused by " + (component ? component->Name() : std::string("something that is gone")));
    }
    return !_pause_holders.empty();
}
