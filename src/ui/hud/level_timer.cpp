/*
 * Shows a time as minutes and seconds, and keeps the ids of those who pause the clock.
 */
#include "ui/hud/level_timer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

REGISTER(LevelTimer);

void LevelTimer::SetTimer(float t) {
    const int seconds = static_cast<int>(std::floor(t));
    // The text is rewritten only when the whole second changes.
    if (seconds < 0 || std::exchange(_previousTime, seconds) == seconds || !levelTimeText) return;
    // 65.9 becomes 65 and reads "1:05".
    levelTimeText->SetText(std::to_string(seconds / 60) + (seconds % 60 < 10 ? ":0" : ":") + std::to_string(seconds % 60));
}

void LevelTimer::Paused(const Tracked* source) {
    // Listed once, however often it pauses.
    if (source && std::ranges::find(pauseSources, source->Id()) == pauseSources.end()) pauseSources.push_back(source->Id());
}

void LevelTimer::Unpaused(const Tracked* source) {
    if (source) std::erase(pauseSources, source->Id());
}
