#pragma once

#include <span>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/value.h"

// One point of a curve, and how it is reached from the one before.
struct CurveKey {
    // Smooth: the curve rests where it turns round and flows through everything else. Out leaves at once and slows
    // down, In arrives at full speed, Even goes straight, Hold jumps.
    enum class Reach : unsigned char { Smooth, Out, In, Even, Hold };

    double time = 0;
    double value = 0;
    Reach reach = Reach::Smooth;

    bool operator==(const CurveKey&) const = default;

    DESCRIBE_NESTED_ENUM(Reach, Smooth, Out, In, Even, Hold)
};

// A value over time. In data: [[0, 0], [0.2, 1.1, "out"], [0.3, 1]], each key with its time, its value and, unless
// it is smooth, how it is reached.
class Curve {
public:
    std::vector<CurveKey> keys;  // by time

    // Before its first key and after its last one, a curve keeps their values. Without keys it is 0.
    float At(double time) const;
    // As a loop that closes after `length`.
    float AtLooped(double time, double length) const;

    float Length() const { return keys.empty() ? 0 : static_cast<float>(keys.back().time); }

    bool operator==(const Curve&) const = default;
};

template <>
const ValueType& ValueTypeOf<Curve>();
