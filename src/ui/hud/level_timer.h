#pragma once

#include <vector>

#include "framework/core/singleton.h"

class Image;
class Text;

// The clock of a level that has to be won in time.
class LevelTimer : public Singleton<LevelTimer> {
public:
    void SetTimer(float t);  // seconds

    // It stands as long as anybody pauses it.
    void Paused(const Tracked* source);
    void Unpaused(const Tracked* source);
    bool IsPaused() const { return !pauseSources.empty(); }

private:
    Ref<Image> timerFillImage;
    Ref<Text> levelTimeText;
    int _previousTime = -1;
    std::vector<ObjectId> pauseSources;

    DESCRIBE(LevelTimer, (Component), (timerFillImage, levelTimeText))
};
