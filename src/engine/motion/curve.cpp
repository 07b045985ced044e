/*
 * Evaluates curves as cubic pieces between keys, and reads and writes them as JSON. At and
 * AtLooped put a Keys view over the stored keys; for a loop it also answers for keys of the
 * neighbouring rounds. Evaluate finds the two keys around a time, chooses a slope for both ends by
 * the reach of the later key, and blends. The search needs keys in the order of their times, which
 * reading enforces.
 */
#include "engine/motion/curve.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/text.h"

namespace {

// The keys of a curve. A loop also has its last two keys before the first one, and its first two behind the last one,
// so that the curve flows over its seam.
class Keys {
public:
    // Two keys on either side are needed because the slope through a neighbour depends on the
    // neighbour's own neighbour. A curve with a single key can lend just that one.
    Keys(const std::vector<CurveKey>& keys, double loopLength)
        : keys(keys), loopLength(loopLength), count(static_cast<int>(keys.size())), around(loopLength > 0 ? std::min(2, count) : 0) {}

    int Count() const { return count + 2 * around; }
    // With keys at 0, 1 and 3 and a loop of 4, the indices 0 to 6 give -3, -1, 0, 1, 3, 4 and 5.
    double Time(int i) const {
        i -= around;
        if (i < 0) return keys[i + count].time - loopLength;
        if (i >= count) return keys[i - count].time + loopLength;
        return keys[i].time;
    }
    // Adding count keeps the left side of % from going negative, as `around` is at most count.
    double Value(int i) const { return keys[(i - around + count) % count].value; }
    CurveKey::Reach Reach(int i) const { return keys[(i - around + count) % count].reach; }

    // A time exactly on a key counts as past it. In a loop the result lies between `around` and
    // `around` + count, so there are keys on both sides.
    int FirstAfter(double time) const {
        const auto after = std::upper_bound(keys.begin(), keys.end(), time, [](double t, const CurveKey& key) { return t < key.time; });
        return static_cast<int>(after - keys.begin()) + around;
    }

    double Slope(int i) const {  // from a key to the next
        const double span = Time(i + 1) - Time(i);
        return span > 0 ? (Value(i + 1) - Value(i)) / span : 0;
    }
    // How steeply the curve passes a key: not at all where it turns round, else the weighted harmonic mean of both sides.
    double Through(int i) const {
        if (i == 0 || i == Count() - 1) return 0;
        const double in = Slope(i - 1), out = Slope(i);
        // Also keeps zero slopes out of the divisions below.
        if (in * out <= 0) return 0;
        const double before = Time(i) - Time(i - 1), after = Time(i + 1) - Time(i);
        // With equal spans and slopes of 1 and 3 this gives 1.5, less than the plain mean of 2,
        // which keeps the curve from overshooting its keys.
        return 3 * (before + after) / ((2 * after + before) / in + (after + 2 * before) / out);
    }

private:
    const std::vector<CurveKey>& keys;
    double loopLength;
    int count, around;
};

float Evaluate(const Keys& keys, double time) {
    const int next = keys.FirstAfter(time);
    if (next == 0) return static_cast<float>(keys.Value(0));
    if (next == keys.Count()) return static_cast<float>(keys.Value(next - 1));
    const int last = next - 1;
    const double from = keys.Value(last), to = keys.Value(next);
    const double slope = keys.Slope(last);
    double leaving = 0, arriving = 0;
    // These slopes turn the cubic below into simple shapes: Even gives u, In gives u * u and Out
    // gives u * (2 - u). Halfway, that is 0.5, 0.25 and 0.75 of the change.
    switch (keys.Reach(next)) {
        case CurveKey::Reach::Hold:   return static_cast<float>(from);
        case CurveKey::Reach::Even:   leaving = arriving = slope; break;
        case CurveKey::Reach::In:     arriving = 2 * slope; break;
        case CurveKey::Reach::Out:    leaving = 2 * slope; break;
        case CurveKey::Reach::Smooth: leaving = keys.Through(last), arriving = keys.Through(next); break;
    }
    const double span = keys.Time(next) - keys.Time(last);
    // The span can't be 0 here: FirstAfter puts `time` at or after the last key and strictly
    // before the next.
    const double u = (time - keys.Time(last)) / span;
    return static_cast<float>(from + (to - from) * u * u * (3 - 2 * u) + span * u * (1 - u) * (leaving * (1 - u) - arriving * u));
}

void ReadKey(CurveKey& key, const Json& json, Reading& reading) {
    value_types::RequireList(json, reading);
    if (json.size() < 2 || json.size() > 3) reading.Fail("a key is [time, value] or [time, value, \"out\"]");
    key.time = value_types::ReadReal(json[0], reading);
    // true and false stand for 1 and 0, which suits switches such as "active".
    key.value = json[1].is_boolean() ? json[1].get<bool>() : value_types::ReadReal(json[1], reading);
    if (json.size() == 2) return;
    std::string reach;
    value_types::ReadText(reach, json[2], reading);
    const auto known = ParseEnum<CurveKey::Reach>(reach, true);
    if (!known) reading.Fail("\"" + reach + "\" is none of smooth, out, in, even and hold");
    key.reach = *known;
}

void MakeCurveType(ValueType& type) {
    value_types::MakeWhole<Curve>(type);
    type.name = "curve";
    type.read = [](const ValueType&, void* value, const Json& json, Reading& reading) {
        std::vector<CurveKey> keys(value_types::RequireList(json, reading).size());
        for (std::size_t i = 0; i < keys.size(); i++) {
            const Reading::Step step(reading, "[" + std::to_string(i) + "]");
            ReadKey(keys[i], json[i], reading);
            // Equal times are allowed and make a jump: with [1, 0] and [1, 5] the curve is 5 from
            // time 1 on.
            if (i > 0 && keys[i].time < keys[i - 1].time) reading.Fail("keys stand in the order of their times");
        }
        // The old keys are replaced once all the new ones have been read.
        static_cast<Curve*>(value)->keys = std::move(keys);
    };
    type.write = [](const ValueType&, const void* value, Json& json) {
        json = Json::array();
        for (const CurveKey& key : static_cast<const Curve*>(value)->keys) {
            Json& entry = json.emplace_back(Json::array({key.time, key.value}));
            if (key.reach != CurveKey::Reach::Smooth) entry.push_back(ToLower(EnumName(key.reach)));
        }
    };
}

}  // namespace

float Curve::At(double time) const { return keys.empty() ? 0 : Evaluate(Keys(keys, 0), time); }

float Curve::AtLooped(double time, double length) const {
    if (keys.empty()) return 0;
    if (length <= 0) return At(time);
    // floor makes this work for negative times too: with length 2, 5 becomes 1 and -0.5 becomes
    // 1.5.
    return Evaluate(Keys(keys, length), time - std::floor(time / length) * length);
}

template <>
const ValueType& ValueTypeOf<Curve>() {
    static const ValueType& type = value_types::Build(MakeCurveType);
    return type;
}
