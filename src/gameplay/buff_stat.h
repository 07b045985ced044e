#pragma once

// How the buffs of skins change one number of the balance. Readers apply it at the moment they read the number.
struct BuffStat {
    float AddedValue = 0;
    float Multiplier = 1;

    float ApplyBuffTo(float value) const { return (value + AddedValue) * Multiplier; }

    void ChangeAddedValue(float change) { AddedValue += change; }
    void AddMultiplier(float added) { Multiplier *= added; }
    void RemoveMultiplier(float added) { Multiplier /= added; }
};
