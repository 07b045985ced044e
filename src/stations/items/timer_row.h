#pragma once

#include <vector>

#include "engine/core/ref.h"

class PerformTimer;

// Several things that take equally long, begun one after the other. Each fills a ring, the oldest one the first.
class TimerRow {
public:
    int Count() const { return static_cast<int>(passed.size()); }
    void Begin() { passed.push_back(0); }
    void EndOldest() { passed.erase(passed.begin()); }
    void Clear() { passed.clear(); }
    bool Advance(float duration);  // by this frame; true once the oldest is over

    // Rings before that one belong to somebody else; those that aren't needed are hidden.
    void Show(const std::vector<Ref<PerformTimer>>& rings, float duration, std::size_t first = 0) const;

private:
    std::vector<float> passed;  // seconds
};
