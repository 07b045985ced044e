#pragma once

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

// How the buffs of skins change one number of the balance. Readers apply it at the moment they read the number.
struct BuffStat {
    float AddedValue = 0;
    float Multiplier = 1;  // of all buffs together
    std::vector<float> multipliers;

    float ApplyBuffTo(float value) const { return (value + AddedValue) * Multiplier; }

    void ChangeAddedValue(float change) { AddedValue += change; }
    void AddMultiplier(float added) {
        multipliers.push_back(added);
        Multiplier *= added;
    }
    // Not by division: a buff may multiply by nothing.
    void RemoveMultiplier(float added) {
        const auto found = std::find(multipliers.begin(), multipliers.end(), added);
        if (found != multipliers.end()) multipliers.erase(found);
        Multiplier = std::accumulate(multipliers.begin(), multipliers.end(), 1.0f, std::multiplies<float>());
    }
};
