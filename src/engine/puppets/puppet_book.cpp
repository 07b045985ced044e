/*
 * Turns the JSON files of the characters into bodies, parts and movements, and works out how a
 * figure stands and what it shows at a given time. The first call of TheBook reads all files and
 * builds the characters, things and dyed looks; after that the book stays as it is. Movements and
 * poses are made from the kept JSON only when a character is asked for them, and then stay in that
 * character. From there PuppetMovement fills a PuppetPose, PlaceBones turns it into places, and
 * PartIn chooses the part for a slot.
 */
#include "engine/puppets/puppet_book.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "engine/core/text.h"

namespace {

constexpr double BlinkSeconds = 0.11;
const std::string folder = "art/characters/";

Json ReadFile(const char* name) {
    const std::optional<std::string> file = Resources::Find(folder + name, ".json");
    if (!file) throw DataError("there is no data/" + folder + name + ".json");
    return ParseJson(*Files::Read(*file), *file);
}

// In the files, y goes down and angles turn with the clock.
Vec2 ReadPoint(const Json& json) { return {json[0].get<float>(), -json[1].get<float>()}; }

// Find sees only the bones read so far, so a parent that comes later counts as missing and throws.
// PlaceBones relies on this order. The rest angle changes its sign, as angles here run against the
// clock.
PuppetSkeleton ReadSkeleton(const Json& json) {
    PuppetSkeleton skeleton;
    for (const auto& [name, bone] : json.items()) {
        const int parent = bone["parent"].is_null() ? -1 : skeleton.Find(bone["parent"].get<std::string>());
        if (parent < 0 && !bone["parent"].is_null()) throw DataError("rig.json: " + name + " stands before its parent");
        skeleton.bones.push_back({name, parent, ReadPoint(bone["at"]), -bone["rest"].get<float>()});
    }
    return skeleton;
}

std::vector<PuppetSlot> ReadSlots(const Json& json, const PuppetSkeleton& skeleton) {
    std::vector<PuppetSlot> slots;
    for (const Json& entry : json) {
        PuppetSlot& slot = slots.emplace_back();
        slot.name = entry["slot"].get<std::string>();
        slot.bone = skeleton.Find(entry["bone"].get<std::string>());
        // An entry without "part" shows the part that bears the name of its slot.
        slot.part = entry.value("part", slot.name);
        // The name alone decides this: a slot whose name starts with "prop" gets its part from the
        // things of a look, not from the parts of the character.
        slot.holdsThings = slot.name.starts_with("prop");
        if (entry.contains("shade")) slot.shade = {entry["shade"][0].get<float>(), entry["shade"][1].get<float>(), entry["shade"][2].get<float>(), 1};
    }
    return slots;
}

PuppetPart ReadPart(const Json& json) {
    PuppetPart part;
    part.file = folder + json["file"].get<std::string>();
    // Cuts off the ending, as in "head.png" to "head". The name must have a dot: without one,
    // rfind gives npos and resize throws.
    part.file.resize(part.file.rfind('.'));
    part.size = {json["size"][0].get<float>(), json["size"][1].get<float>()};
    part.pivot = {json["pivot"][0].get<float>(), json["pivot"][1].get<float>()};
    part.mirrored = json.value("mirror", false);
    part.slot = json.value("slot", "");
    if (json.contains("at")) part.inHand = Transform2D::From(ReadPoint(json["at"]), -json["angle"].get<float>(), {1, 1});
    return part;
}

Color ReadColor(const std::string& text) {
    Color color;
    if (!ParseColor(text, color)) throw DataError("looks.json: \"" + text + "\" is no colour");
    return color;
}

// Colours that change together: the first one becomes the wanted one, and the others stay as much lighter or darker.
void AddDyes(const std::vector<std::string>& shades, const std::string& wanted, PuppetCharacter& character) {
    // The factor is taken for red, green and blue apart. If the first shade has red 0.5 and the
    // wanted one 0.25, a shade with red 0.8 gets 0.8 * 0.25 / 0.5 = 0.4. The lower bound of 0.01
    // keeps a channel of 0 from dividing by zero, and the upper one of 1 keeps light shades in
    // range.
    const Color from = ReadColor(shades.front()), to = ReadColor(wanted);
    const auto dyed = [](float shade, float first, float its) { return std::min(shade * its / std::max(first, 0.01f), 1.0f); };
    for (const std::string& text : shades) {
        const Color shade = ReadColor(text);
        // The key is the text of the colour as looks.json writes it, not the parsed colour, so
        // whoever looks up a dye needs the same spelling.
        character.dyes[text] = ColorText({dyed(shade.r, from.r, to.r), dyed(shade.g, from.g, to.g), dyed(shade.b, from.b, to.b)});
    }
}

// Poses and animations stay as JSON, since movements are read from them later; the rig and the
// looks are needed only while building. Characters hold plain pointers to their skeleton and
// slots, and the unique_ptrs keep those addresses the same while the vectors grow.
struct Book {
    Json poses = ReadFile("poses");
    Json animations = ReadFile("animations");
    std::map<std::string, PuppetCharacter, std::less<>> characters;
    std::map<std::string, PuppetPart, std::less<>> things;
    std::vector<std::unique_ptr<PuppetSkeleton>> skeletons;
    std::vector<std::unique_ptr<std::vector<PuppetSlot>>> slots;

    Book() {
        const Json rig = ReadFile("rig");
        for (const auto& [name, part] : rig["props"].items()) things.emplace(name, ReadPart(part));
        // The common body has to be added first: characters without bones of their own take the
        // front of both lists, and those with bones take the back right after adding theirs.
        AddBody(rig);
        for (const auto& [name, entry] : rig["characters"].items()) {
            const bool hasOwnBody = entry.contains("bones");
            if (hasOwnBody) AddBody(entry);
            PuppetCharacter& character = characters[name];
            character.name = name;
            character.scale = entry.value("scale", 1.0f);
            character.skeleton = hasOwnBody ? skeletons.back().get() : skeletons.front().get();
            character.slots = hasOwnBody ? slots.back().get() : slots.front().get();
            for (const auto& [part, its] : entry["parts"].items()) character.parts.emplace(part, ReadPart(its));
        }
        const Json looks = ReadFile("looks");
        for (const auto& [name, entry] : looks.items())
            for (const auto& [look, colors] : entry["looks"].items()) AddLook(name, look, entry["colours"], colors);
    }

    // The same character in other colours.
    void AddLook(const std::string& name, const std::string& look, const Json& shades, const Json& colors) {
        // The copy shares skeleton and slots with the plain character and keeps its name, so
        // "veruvo_hermes" still finds the movements and poses of "veruvo". The plain one must
        // already be there, or at() throws.
        PuppetCharacter& character = characters[name + "_" + look] = characters.at(name);
        character.look = look;
        for (const auto& [what, color] : colors.items()) AddDyes(shades.at(what).get<std::vector<std::string>>(), color.get<std::string>(), character);
    }

    void AddBody(const Json& json) {
        skeletons.push_back(std::make_unique<PuppetSkeleton>(ReadSkeleton(json["bones"])));
        // Slots look up their bones by name, so the skeleton must be in its list before them.
        slots.push_back(std::make_unique<std::vector<PuppetSlot>>(ReadSlots(json["draw_order"], *skeletons.back())));
    }
};

// Built at the first call and kept until the program ends, so pointers into it stay good. If a
// file is missing or wrong the exception goes to the caller, and the next call tries again. The
// constructor of Book must not come back here, which is one reason why it reads no movements:
// MovementReader calls this.
const Book& TheBook() {
    static const Book book;
    return book;
}

// Changes only what the JSON names. A member that is there replaces the whole map instead of
// adding to it, so an empty "props" takes everything out of the hands, while a missing one leaves
// things as they were.
void ReadLook(PuppetLook& look, const Json& json) {
    const auto read = [&](const char* member, auto& map) {
        if (!json.contains(member)) return;
        map.clear();
        for (const auto& [slot, part] : json[member].items()) map[slot] = part.template get<std::string>();
    };
    read("swap", look.swaps);
    read("props", look.things);
    if (json.contains("over_torso")) look.overTorso = json["over_torso"].get<std::vector<std::string>>();
    if (json.contains("mood")) look.mood = json["mood"].get<std::string>();
}

// Turns the keys of a movement, each a picture of the whole figure or of some bones, into one curve for each thing that moves.
class MovementReader {
public:
    MovementReader(const PuppetCharacter& character, const std::string& name) : character(character) { movement->name = name; }

    // Good for one movement only, as it gives its result away. Delays are set last, when all keys
    // have made their tracks. A "follow" of the movement replaces the common table as a whole;
    // bones that the table doesn't name run on time, and so do the root and the stretch.
    std::unique_ptr<const PuppetMovement> Read(const Json& json) {
        movement->length = json["length"].get<float>();
        movement->looped = json.value("loop", false);
        movement->distance = json.value("distance", 0.0f);
        if (json.contains("blinks")) movement->blinks = json["blinks"].get<std::vector<double>>();
        for (const Json& key : json["keys"]) ReadKey(key);
        const Json& late = json.contains("follow") ? json["follow"] : TheBook().animations["follow"];
        for (PuppetMovement::Track& track : movement->tracks)
            if (track.target >= 0) track.late = late.value(character.skeleton->bones[track.target].name, 0.0f);
        return std::move(movement);
    }

private:
    // Later sources win: the pose first, then what the key itself says. A key with a pose sets all
    // bones, those it doesn't name to 0. A key without one adds points only to the curves of what
    // it names, and the others run on between their own neighbouring keys.
    void ReadKey(const Json& json) {
        const double time = json["t"].get<double>();
        const std::string ease = json.value("ease", "smooth");
        const auto reach = ParseEnum<CurveKey::Reach>(ease, true);
        if (!reach) throw DataError("animations.json: " + movement->name + ": there is no ease \"" + ease + "\"");
        // The last word of a key on each thing counts.
        std::map<int, double> values;
        // Looks carry over from key to key, so a thing once taken in hand stays there until a key
        // changes it.
        PuppetLook look = movement->changes.empty() ? PuppetLook() : movement->changes.back().look;
        if (json.contains("pose")) {
            const Json& pose = FindPose(json["pose"].get<std::string>());
            for (std::size_t bone = 0; bone < character.skeleton->bones.size(); bone++) values[static_cast<int>(bone)] = 0;
            values[PuppetMovement::Track::X] = values[PuppetMovement::Track::Y] = 0;
            ReadPlaces(pose, values);
            // A pose starts from the usual parts and empty hands, but the mood goes on: after a
            // key with "angry", a pose that names no mood is still angry.
            look = {{}, {}, {}, look.mood};
            ReadLook(look, pose);
        }
        ReadPlaces(json, values);
        if (json.contains("stretch")) values[PuppetMovement::Track::Stretch] = json["stretch"].get<double>();
        ReadLook(look, json);
        // Each key adds a change, even if the look stays the same. Nothing sorts them, and LookAt
        // searches them by time, so the keys must stand in order of time in the file.
        movement->changes.push_back({time, std::move(look)});
        for (const auto& [target, value] : values) TrackOf(target).curve.keys.push_back({time, value, *reach});
    }

    void ReadPlaces(const Json& json, std::map<int, double>& values) const {
        if (json.contains("angles")) {
            for (const auto& [name, angle] : json["angles"].items()) {
                const int bone = character.skeleton->Find(name);
                // Bones that this body doesn't have are passed over, so one movement can serve
                // different skeletons.
                if (bone >= 0) values[bone] = -angle.get<double>();
            }
        }
        if (json.contains("root")) {
            values[PuppetMovement::Track::X] = json["root"][0].get<double>();
            values[PuppetMovement::Track::Y] = -json["root"][1].get<double>();
        }
    }

    // A pose under "name/pose" goes before the common one of the same name. Here a missing pose is
    // an error in the data, so PuppetCharacter::FindPose checks first whether there is one.
    const Json& FindPose(const std::string& name) const {
        const Json& poses = TheBook().poses;
        const auto own = poses.find(character.name + "/" + name);
        const auto found = own != poses.end() ? own : poses.find(name);
        if (found == poses.end()) throw DataError("animations.json: " + movement->name + ": there is no pose " + name);
        return *found;
    }

    // The reference holds only until the next new track, as the vector may move; ReadKey uses it
    // at once.
    PuppetMovement::Track& TrackOf(int target) {
        for (PuppetMovement::Track& track : movement->tracks)
            if (track.target == target) return track;
        return movement->tracks.emplace_back(PuppetMovement::Track{target, {}, 0});
    }

    const PuppetCharacter& character;
    std::unique_ptr<PuppetMovement> movement = std::make_unique<PuppetMovement>();
};

// Looks for "name/movement", then for the same under each of its kinds in their order, then for
// the bare name. Four-legged characters stop before the bare name, so they get only what was made
// for them or their kind.
const Json* FindMovement(const PuppetCharacter& character, std::string_view name) {
    const Json& animations = TheBook().animations["animations"];
    const Json& kinds = TheBook().animations["kinds"];
    std::vector<std::string> owners{character.name};
    if (kinds.contains(character.name))
        for (const Json& kind : kinds[character.name]) owners.push_back(kind.get<std::string>());
    for (const std::string& owner : owners)
        if (const auto own = animations.find(owner + "/" + std::string(name)); own != animations.end()) return &*own;
    if (character.GoesOnFourLegs()) return nullptr;
    const auto common = animations.find(std::string(name));
    return common == animations.end() ? nullptr : &*common;
}

}  // namespace

int PuppetSkeleton::Find(std::string_view name) const {
    const auto found = std::find_if(bones.begin(), bones.end(), [&](const PuppetBone& bone) { return bone.name == name; });
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

// One pass is enough, as a parent's place is ready before its children need it. The root shifts
// only bones without a parent, and the rest follow through them. The pose needs an angle for each
// bone; a rest of 10 and an angle of 5 turn the bone by 15. The stretch isn't applied here.
void PuppetPose::PlaceBones(const PuppetSkeleton& skeleton, std::vector<Transform2D>& places) const {
    places.resize(skeleton.bones.size());
    for (std::size_t i = 0; i < places.size(); i++) {
        const PuppetBone& bone = skeleton.bones[i];
        const Transform2D own = Transform2D::From(bone.parent < 0 ? bone.at + root : bone.at, bone.rest + angles[i], {1, 1});
        places[i] = bone.parent < 0 ? own : places[bone.parent] * own;
    }
}

// With a length of 2, a looped time of 5 becomes 1, and -0.5 becomes 1.5, as floor rounds down.
// Without a loop the time stops at the end. A length of 0 takes that way too, which avoids
// dividing by it.
double PuppetMovement::InRound(double time) const {
    if (!looped || length <= 0) return std::min<double>(time, length);
    return time - std::floor(time / length) * length;
}

void PuppetMovement::Apply(double time, PuppetPose& pose) const {
    for (const Track& track : tracks) {
        // A late bone shows an earlier moment: at 0.5 with a delay of 0.1 it stands as its curve
        // has it at 0.4. In a loop this can reach back before 0, so the curve gets the length of
        // the round.
        const float value = looped ? track.curve.AtLooped(time - track.late, length) : track.curve.At(time - track.late);
        switch (track.target) {
            case Track::X:       pose.root.x = value; break;
            case Track::Y:       pose.root.y = value; break;
            case Track::Stretch: pose.stretch = value; break;
            default:             pose.angles[track.target] = value;
        }
    }
}

// Gives the look of the last change that isn't after this moment. The small addition lets a time
// that rounding left just short of a key count as having reached it. There must be at least one
// change, so a movement needs a key.
const PuppetLook& PuppetMovement::LookAt(double time) const {
    const double now = InRound(time) + 1e-6;
    const auto next = std::upper_bound(changes.begin(), changes.end(), now, [](double t, const Change& change) { return t < change.time; });
    return next == changes.begin() ? changes.front().look : std::prev(next)->look;
}

// A blink at 1.0 lasts from 1.0 until just before 1.11. In a loop, one that starts near the end is
// cut short where the next round begins.
bool PuppetMovement::BlinksAt(double time) const {
    const double now = InRound(time);
    return std::any_of(blinks.begin(), blinks.end(), [&](double blink) { return blink <= now && now < blink + BlinkSeconds; });
}

const PuppetMovement* PuppetCharacter::Find(std::string_view movement) const {
    const auto known = movements.find(movement);
    if (known != movements.end()) return known->second.get();
    const Json* json = FindMovement(*this, movement);
    // A name without a movement is kept as null, so it is searched for only once. The right side
    // runs before the map gets its entry, so a movement that throws while being read leaves
    // nothing behind. They are shared pointers because characters are copied for their looks.
    return (movements[std::string(movement)] = json ? MovementReader(*this, std::string(movement)).Read(*json) : nullptr).get();
}

const PuppetMovement* PuppetCharacter::FindPose(std::string_view pose) const {
    const auto known = poses.find(pose);
    if (known != poses.end()) return known->second.get();
    const bool exists = TheBook().poses.contains(name + "/" + std::string(pose)) || TheBook().poses.contains(std::string(pose));
    // One key at 0 and a length of 0, read like any other movement. Json::array keeps the braces
    // around the single key from being taken for something other than a list.
    const Json still{{"length", 0}, {"keys", Json::array({{{"t", 0}, {"pose", pose}}})}};
    return (poses[std::string(pose)] = exists ? MovementReader(*this, std::string(pose)).Read(still) : nullptr).get();
}

// Null means that the slot stays empty: no thing in the hand, an unknown thing, a swap to "none",
// or no such part. A swap to a part that the character lacks falls back to the usual part of the
// slot. With the mood "angry", "head_MOOD" is looked up as "head_angry". The mood of the look
// isn't read here; the caller decides between it and the figure's own.
const PuppetPart* PuppetCharacter::PartIn(const PuppetSlot& slot, const PuppetLook& look, std::string_view mood) const {
    if (slot.holdsThings) {
        const auto thing = look.things.find(slot.name);
        return thing == look.things.end() ? nullptr : PuppetBook::FindThing(thing->second);
    }
    const auto find = [&](const std::string& part) {
        const auto found = parts.find(ReplaceAll(part, "MOOD", mood));
        return found == parts.end() ? nullptr : &found->second;
    };
    const auto swapped = look.swaps.find(slot.name);
    if (swapped == look.swaps.end()) return find(slot.part);
    if (swapped->second == "none") return nullptr;
    const PuppetPart* part = find(swapped->second);
    return part ? part : find(slot.part);
}

const PuppetCharacter* PuppetBook::Find(std::string_view character) {
    const auto found = TheBook().characters.find(character);
    return found == TheBook().characters.end() ? nullptr : &found->second;
}

// Dyed looks are in it too, as characters of their own such as "veruvo_hermes", sorted by name as
// the map is.
std::vector<std::string> PuppetBook::Characters() {
    std::vector<std::string> names;
    for (const auto& [name, character] : TheBook().characters) names.push_back(name);
    return names;
}

const PuppetPart* PuppetBook::FindThing(std::string_view name) {
    const auto found = TheBook().things.find(name);
    return found == TheBook().things.end() ? nullptr : &found->second;
}
