#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/motion/curve.h"

class SceneObject;

// A movement of an object and those below it. In data:
//
//   length, loop
//   curves     {"lid:rotation": [[0, 0], [0.5, 90, "out"]], ":Image.fillAmount": [...]}, by the object's path and what
//              changes: x, y, rotation, scale, scaleX, scaleY, active, or a number of one of its components
//   calls      [{"at": 0.5, "object": "lid", "method": "Opened", "arguments": []}]
struct Clip {
    struct Track {
        std::string object, property;
        Curve curve;
    };
    struct Call {
        float at = 0;
        std::string object, method;
        std::vector<Value> arguments;
    };

    std::string name;
    float length = 0;
    bool loop = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // by time
};

// A clip at work on an object. What it can't find there is left out, with a line in the log.
class ClipRun {
public:
    ClipRun() = default;
    ClipRun(const Clip& clip, SceneObject& object);

    const Clip* Playing() const { return clip; }

    // Sets everything to how it is at that time.
    void Sample(double time);
    // Goes from one moment to a later one: the calls between them are made, in their order. Time may lie many rounds
    // of a loop ahead.
    void Advance(double from, double to);

private:
    struct Target {
        const Clip::Track* track;
        void (*set)(Tracked& target, void* place, double value);
        Ref<Tracked> object;
        std::ptrdiff_t offset = 0;  // of a field
        const ValueType* type = nullptr;
    };
    void CallBetween(double from, double to, bool withStart);

    const Clip* clip = nullptr;
    Ref<SceneObject> root;
    std::vector<Target> targets;
};
