/*
 * Reads clips from JSON and plays them on scene objects. Start resolves the tracks of a clip once
 * into targets, each a setter of the object or a place within a component's field, and shows the
 * first moment. Advance moves the time, has Show write the values that changed, and then makes the
 * calls passed on the way. Such a call may start another clip on the same run, so `start` is
 * counted up by every Start and compared after each call. Targets point to curves inside the clip,
 * which therefore has to outlive its use here.
 */
#include "engine/motion/clip.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "engine/core/data_call.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/rect_transform.h"

namespace {

// Places of interface elements count from their anchors.
Vec2 Place(const SceneObject& object) { return object.Rect() ? object.Rect()->AnchoredPosition() : object.LocalPosition(); }
void SetPlace(SceneObject& object, Vec2 place) {
    if (object.Rect()) object.Rect()->SetAnchoredPosition(place);
    else object.SetLocalPosition(place);
}
// Without a rect there is no size: setting it does nothing, and Size() gives a default Vec2.
void SetSize(SceneObject& object, Vec2 size) {
    if (object.Rect()) object.Rect()->SetSize(size);
}
Vec2 Size(const SceneObject& object) { return object.Rect() ? object.Rect()->Size() : Vec2(); }

// The setters of one axis read the other one back and keep it, so tracks for x and y can run side
// by side on one object. "active" switches at the half: 0.49 is off, 0.5 is on.
const std::map<std::string, void (*)(SceneObject&, float), std::less<>> ownProperties{
    {"x", [](SceneObject& object, float x) { SetPlace(object, {x, Place(object).y}); }},
    {"y", [](SceneObject& object, float y) { SetPlace(object, {Place(object).x, y}); }},
    {"rotation", [](SceneObject& object, float degrees) { object.SetLocalRotation(degrees); }},
    {"scale", [](SceneObject& object, float scale) { object.SetLocalScale({scale, scale}); }},
    {"scaleX", [](SceneObject& object, float x) { object.SetLocalScale({x, object.LocalScale().y}); }},
    {"scaleY", [](SceneObject& object, float y) { object.SetLocalScale({object.LocalScale().x, y}); }},
    {"width", [](SceneObject& object, float width) { SetSize(object, {width, Size(object).y}); }},
    {"height", [](SceneObject& object, float height) { SetSize(object, {Size(object).x, height}); }},
    {"active", [](SceneObject& object, float on) { object.SetActive(on >= 0.5f); }},
};

// A number in a field: the field itself, a member of a record, or one part of a colour or point.
FieldPlace FindNumber(const Type& type, void* self, const std::string& path) {
    // The whole path is tried first, so a real member of that name comes before a part of a colour
    // or point.
    FieldPlace place = FindFieldPlace(type, self, path, false);
    if (place.value) return place;
    const std::size_t dot = path.rfind('.');
    // Exactly one letter must follow the last dot: in "color.a" the dot is at 5 and the size is 7.
    if (dot == std::string::npos || dot + 2 != path.size()) return {};
    place = FindFieldPlace(type, self, path.substr(0, dot), false);
    const char* parts = place.type == &ValueTypeOf<Color>() ? "rgba" : place.type == &ValueTypeOf<Vec2>() ? "xy" : "";
    const char* part = std::strchr(parts, path.back());
    if (!part) return {};
    // The letter's position counts floats from the start of the value: "a" is 3 in "rgba", so the
    // fourth float. This needs Color and Vec2 to hold their floats in the order of those letters.
    return {static_cast<float*>(place.value) + (part - parts), &ValueTypeOf<float>()};
}

}  // namespace

// Tracks and calls are added to what is there, so this expects a fresh clip. The name is up to the
// caller.
void Clip::Read(const Json& json, Reading& reading) {
    for (const auto& [member, value] : value_types::RequireObject(json, reading).items()) {
        const Reading::Step step(reading, member);
        if (member == "length") {
            length = static_cast<float>(value_types::ReadReal(value, reading));
        } else if (member == "loop") {
            value_types::ReadBool(loop, value, reading);
        } else if (member == "curves") {
            for (const auto& [target, keys] : value_types::RequireObject(value, reading).items()) {
                const Reading::Step inner(reading, target);
                const std::size_t colon = target.find(':');
                if (colon == std::string::npos) reading.Fail("a curve is named \"object:property\"");
                // The first colon divides: "lid:rotation" is the property "rotation" of "lid", and
                // ":Image.color.a" has no object name, which means the moved object itself.
                Track& track = tracks.emplace_back(Track{target.substr(0, colon), target.substr(colon + 1), {}});
                ValueTypeOf<Curve>().Read(&track.curve, keys, reading);
            }
        } else if (member == "calls") {
            for (const Json& entry : value_types::RequireList(value, reading)) {
                Call call;
                // The default of type float makes value() return a float. As a double, 0.7 would
                // be greater than a length of 0.7, which is 0.699999988 as a float.
                call.at = entry.value("at", 0.f);  // as exact as the length: a call at the very end must not lie behind it
                call.object = entry.value("object", "");
                if (!entry.contains("method")) reading.Fail("a call names its \"method\"");
                call.method = entry["method"].get<std::string>();
                if (entry.contains("arguments"))
                    for (const Json& argument : entry["arguments"]) call.arguments.push_back(value_types::ReadPlainValue(argument, reading));
                calls.push_back(std::move(call));
            }
            // Stable, so calls at the same time stay in the order of the data.
            std::stable_sort(calls.begin(), calls.end(), [](const Call& a, const Call& b) { return a.at < b.at; });
        } else {
            reading.Fail("a clip has \"length\", \"loop\", \"curves\" and \"calls\"");
        }
    }
    // The given length is a minimum: 0.5 with a last key at 0.8 becomes 0.8. So a run that stops
    // at its length still reaches the last key and the last call.
    for (const Track& track : tracks) length = std::max(length, track.curve.Length());
    for (const Call& call : calls) length = std::max(length, static_cast<float>(call.at));
}

void ClipRun::Start(const Clip* newClip, SceneObject& object) { Start(newClip, object, newClip && newClip->loop); }

void ClipRun::Start(const Clip* newClip, SceneObject& object, bool looped) {
    clip = newClip;
    loop = looped;
    time = 0;
    // Counts even when the same clip starts again, which a comparison of clip pointers would miss.
    start++;
    calledStart = false;
    root = &object;
    targets.clear();
    // Starting null is allowed and leaves the run empty; Advance and JumpTo then return at once.
    if (!clip) return;
    for (const Clip::Track& track : clip->tracks) AddTarget(track);
    Show();
}

void ClipRun::AddTarget(const Clip::Track& track) {
    const auto warn = [&](const char* what) { LogWarning(root->Path() + ": clip " + clip->name + ": " + track.object + ":" + track.property + ": " + what); };
    SceneObject* object = track.object.empty() ? root.Get() : root->Find(track.object);
    if (!object) return warn("there is no such object");
    // NaN equals nothing, so the first Show writes the value whatever it is.
    Target target{&track.curve, object, nullptr, {}, nullptr, 0, nullptr, std::numeric_limits<float>::quiet_NaN()};
    if (const auto own = ownProperties.find(track.property); own != ownProperties.end()) {
        target.set = own->second;
        targets.push_back(target);
        return;
    }
    const std::size_t dot = track.property.find('.');
    if (dot == std::string::npos) return warn("there is no such property");
    // The first component of the wanted type is taken; further ones of that type are left alone.
    for (Component* component : object->Components()) {
        const Type& type = component->GetType();
        if (const Type* wanted = Type::Find(track.property.substr(0, dot)); !wanted || !type.Is(*wanted)) continue;
        const std::string path = track.property.substr(dot + 1);
        const FieldPlace place = FindNumber(type, type.self(component), path);
        if (!place.value || !place.type->IsNumber()) return warn("there is no such number");
        target.component = component;
        target.field = type.FindField(path.substr(0, path.find('.')));
        // An offset is kept instead of an address, and Show works the address out anew from the
        // component. For "color.a" the field is "color" and the offset is three floats.
        target.offset = static_cast<char*>(place.value) - static_cast<char*>(target.field->Address(type.self(component)));
        // A number kept outside the field's own bytes has no fixed distance from it, so such an
        // offset would be worthless later.
        if (target.offset < 0 || target.offset >= static_cast<std::ptrdiff_t>(target.field->type().size)) return warn("this lies outside of its component");
        target.type = place.type;
        targets.push_back(target);
        return;
    }
    warn("there is no such component");
}

void ClipRun::Show() {
    for (Target& target : targets) {
        // A looped time keeps growing past the length; AtLooped brings it back into the round.
        const float value = loop ? target.curve->AtLooped(time, clip->length) : target.curve->At(time);
        // What stays as it is isn't written again, so that others may change it meanwhile.
        if (value == target.last || !target.object) continue;
        target.last = value;
        if (target.set) target.set(*target.object, value);
        else if (Component* component = target.component)
            target.type->FromNumber(static_cast<char*>(target.field->Address(component->GetType().self(component))) + target.offset, value);
    }
}

void ClipRun::Advance(double seconds) {
    if (!clip || !root) return;
    const double from = time;
    // Negative seconds run the clip backwards, as far as 0. No calls are made on that way.
    time = std::max(0.0, time + seconds);
    if (!loop) time = std::min<double>(time, clip->length);
    // Comes before the calls, so the methods called find the object as it is at the new time.
    Show();
    if (clip->calls.empty() || time < from) return;

    // Calls are made after `from`, exclusively, so a start of 0 would leave out those at 0; -1
    // lets them in once.
    const double first = calledStart ? from : -1;  // the calls at 0 as well
    // Must be set before the calls: one of them may Start a clip, which resets this, and setting
    // it afterwards would swallow the new clip's calls at 0.
    calledStart = true;
    // A loop without length has no rounds and would divide by zero below.
    if (!loop || clip->length <= 0) {
        CallBetween(first, time, 0);
        return;
    }
    // Copies, because a call may JumpTo another time while the rounds are still being worked off.
    const double length = clip->length, to = time;
    // One step may span several rounds. With length 2, from 1.5 to 4.5, the rounds begin at 0, 2
    // and 4, and a call at 0.5 is made for 2.5 and 4.5 but not again for 0.5.
    for (double round = std::floor(from / length); round * length <= to; round++)
        if (!CallBetween(first, to, round * length)) return;
}

bool ClipRun::CallBetween(double from, double to, double round) {
    const std::uint32_t mine = start;
    for (const Clip::Call& call : clip->calls) {
        // A call exactly at the end of a step is made now and left out by the next step, which
        // begins there.
        if (round + call.at <= from || round + call.at > to) continue;
        // Looked up at the moment of the call, unlike the targets, so an object added since Start
        // is found.
        SceneObject* object = call.object.empty() ? root.Get() : root->Find(call.object);
        if (object) CallByName(*object, call.method, call.arguments);
        else LogWarning(root->Path() + ": clip " + clip->name + ": there is no " + call.object + " to call " + call.method);
        // After a new Start, clip->calls is no longer the list being walked, so the loop must be
        // left at once. The same goes for a root that is gone.
        if (mine != start || !root) return false;
    }
    return true;
}

// The time is taken as it is, without limits. Calls up to and including it are skipped, those at 0
// too, and a later Advance goes on from there.
void ClipRun::JumpTo(double newTime) {
    if (!clip) return;
    time = newTime;
    calledStart = true;
    Show();
}
