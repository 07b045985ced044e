#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/value.h"
#include "engine/motion/curve.h"

class Component;
class SceneObject;
class Reading;
struct Field;

// A movement of an object and those below it. In data:
//
//   length, loop
//   curves     {"lid:rotation": [[0, 0], [0.5, 90, "out"]], ":Image.color.a": [...]}, by the object's path and by what
//              changes: x, y, rotation, scale, scaleX, scaleY, width, height, active, or a number of one of its components
//   calls      [{"at": 0.5, "object": "lid", "method": "Opened", "arguments": []}]; of the moved object itself unless one is named
struct Clip {
    struct Track {
        std::string object, property;
        Curve curve;
    };
    struct Call {
        double at = 0;
        std::string object, method;
        std::vector<Value> arguments;
    };

    std::string name;
    float length = 0;
    bool loop = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // by time

    void Read(const Json& json, Reading& reading);
};

// A clip at work on an object.
class ClipRun {
public:
    // Shows its first moment; the calls there are made with the first step. What the clip names and the object lacks
    // is left out, with a warning.
    void Start(const Clip* newClip, SceneObject& object);
    void Start(const Clip* newClip, SceneObject& object, bool looped);
    // The calls on the way are made in their order. One of them may start another clip: then the rest is dropped.
    void Advance(double seconds);
    void JumpTo(double newTime);  // without calls

    const Clip* GetClip() const { return clip; }
    double Time() const { return time; }
    double Length() const { return clip ? clip->length : 0; }

private:
    struct Target {
        const Curve* curve;
        Ref<SceneObject> object;
        void (*set)(SceneObject& object, float value);  // a place or switch of the object, or else:
        Ref<Component> component;
        const Field* field;
        std::ptrdiff_t offset;  // within the field
        const ValueType* type;
        float last;
    };
    void AddTarget(const Clip::Track& track);
    void Show();
    bool CallBetween(double from, double to, double round);  // after `from`, up to `to`; false if the clip was replaced

    const Clip* clip = nullptr;
    bool loop = false;
    double time = 0;
    std::uint32_t start = 0;  // counts clips started
    bool calledStart = false;
    Ref<SceneObject> root;
    std::vector<Target> targets;
};
