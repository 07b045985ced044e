/*
 * Plays named movements on several tracks and draws the character in the pose that they make
 * together. LateUpdate only moves time on; Pose reckons the bones from it whenever Draw or
 * PlaceOfBone asks, so asking twice in a frame changes nothing. The lowest track with a play
 * leads: it alone decides the root, the stretch, the look and the blinking, while higher ones add
 * their angles. The last pose stays in shown, from which a change of movement mixes on. The
 * character and its chosen pieces are kept as well, and have to be forgotten when what they depend
 * on changes.
 */
#include "engine/puppets/puppet.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "engine/draw/draw_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/ui/rect_transform.h"

REGISTER(Puppet);

namespace {

constexpr float MixSeconds = 0.12f;  // from one movement to the next
constexpr float WorldUnit = 0.01f;
// As a picture: so large, with the feet over the middle of its lower edge.
constexpr Vec2 PictureSize{320, 260};
constexpr float PictureFloor = 16;
// No figure reaches farther from between its feet, whatever it holds and however it jumps.
constexpr Box Reach{-200, -60, 400, 400};

// pose holds the goal and is changed in place: share 0 gives from, share 1 leaves it alone. Both
// need the same number of angles, which Pose checks first.
void Mix(PuppetPose& pose, const PuppetPose& from, float share) {
    for (std::size_t i = 0; i < pose.angles.size(); i++) pose.angles[i] = Lerp(from.angles[i], pose.angles[i], share);
    pose.root = Lerp(from.root, pose.root, share);
    pose.stretch = Lerp(from.stretch, pose.stretch, share);
}

}  // namespace

// Seeded by the object's id, so that puppets do not all draw the same numbers.
void Puppet::Attached() { luck = Id().index * 2654435761u + 1; }

// Looked up at the first use and kept until Redress. A skin that is not in the book falls back to
// the plain character, and only if that is missing too does it throw.
const PuppetCharacter& Puppet::Who() const {
    if (!who) who = FindSkin(skin);
    if (!who) who = PuppetBook::Find(character);
    if (!who) throw DataError("there is no character \"" + character + "\"");
    return *who;
}

// Skins are characters of their own, named after the plain one: for character "cat", the skin
// "Red" is found as "cat_red".
const PuppetCharacter* Puppet::FindSkin(std::string_view name) const {
    if (name == "Base" || name == character) return PuppetBook::Find(character);
    return PuppetBook::Find(character + "_" + ToLower(name));
}

std::vector<std::string> Puppet::Skins() const {
    std::vector<std::string> skins{"Base"};
    for (const std::string& name : PuppetBook::Characters())
        if (name.starts_with(character + "_")) skins.push_back(name.substr(character.size() + 1));
    return skins;
}

void Puppet::SetCharacter(const std::string& name) {
    if (!PuppetBook::Find(name)) throw DataError("there is no character \"" + name + "\"");
    if (name == character && skin == "Base") return;
    character = name;
    skin = "Base";
    Redress();
}

bool Puppet::SetSkin(const std::string& name) {
    if (!HasSkin(name)) return false;
    skin = name;
    Redress();
    return true;
}

void Puppet::DressLike(const Puppet& other) {
    if (character == other.character && skin == other.skin) return;
    character = other.character;
    skin = other.skin;
    Redress();
}

// What it plays goes on, as the new character does it.
void Puppet::Redress() {
    // This comes first, because FindMovement below asks Who(), which would still answer with the
    // old character. The old pose goes too, as its angles belong to other bones.
    who = nullptr;
    piecesFor = nullptr;
    shown = {};
    for (Track& track : tracks) {
        const auto change = [&](PuppetPlay& play) {
            const PuppetMovement* movement = FindMovement(play.name);
            // The time within the play is kept. What the new character cannot do becomes its Idle,
            // which it must have, since the length is read from it at once.
            play.movement = movement ? movement : Who().Find("Idle");
            play.length = play.movement->length;
            play.aside = nullptr;
        };
        if (track.current) change(*track.current);
        for (const auto& play : track.queue) change(*play);
    }
}

void Puppet::SetMood(const std::string& name) {
    mood = name;
    piecesFor = nullptr;
}

void Puppet::Hold(const std::string& newThing) {
    thing = newThing;
    piecesFor = nullptr;
}

void Puppet::SetupPose() {
    Hold("");
    // Breaks off a mix that is under way, so the next pose is shown in full.
    mixSeconds = 0;
}

// Poses are movements that stand still. Who goes on four legs idles where a person would do something else.
const PuppetMovement* Puppet::FindMovement(std::string_view name) const {
    if (const PuppetMovement* movement = Who().Find(name)) return movement;
    if (const PuppetMovement* still = Who().FindPose(name)) return still;
    return Who().GoesOnFourLegs() ? Who().Find("Idle") : nullptr;
}

float Puppet::Luck() {
    luck = luck * 1664525 + 1013904223;
    // Has to stay below 1, because Advance turns Luck() * 3 into 0, 1 or 2.
    return static_cast<float>(luck >> 8) / (1 << 24);
}

std::shared_ptr<PuppetPlay> Puppet::MakePlay(const std::string& name, bool looped) {
    const PuppetMovement* movement = FindMovement(name);
    if (!movement) return nullptr;
    auto play = std::make_shared<PuppetPlay>();
    play->name = name;
    play->looped = looped;
    play->length = movement->length;
    play->movement = movement;
    if (looped && name == "Idle") play->time = movement->length * Luck();  // or a queue would breathe like one animal
    return play;
}

// An unknown name gives null and leaves the track as it was; otherwise the new play replaces the
// current one and its queue. The track keeps the play, so the pointer is good only as long as the
// track or another owner holds it.
PuppetPlay* Puppet::Play(int track, const std::string& name, bool looped) {
    std::shared_ptr<PuppetPlay> play = MakePlay(name, looped);
    if (!play) return nullptr;
    MixFromHere(MixSeconds);
    tracks.at(track) = {std::move(play), {}};
    walks = false;
    return tracks[track].current.get();
}

PuppetPlay* Puppet::Queue(int track, const std::string& name, bool looped) {
    if (!tracks.at(track).current) return Play(track, name, looped);
    std::shared_ptr<PuppetPlay> play = MakePlay(name, looped);
    if (!play) return nullptr;
    return tracks[track].queue.emplace_back(std::move(play)).get();
}

PuppetPlay* Puppet::Current(int track) const { return tracks.at(track).current.get(); }

void Puppet::ClearTrack(int track, float seconds) {
    MixFromHere(seconds);
    tracks.at(track) = {};
}

void Puppet::ClearTracks(float seconds) {
    for (std::size_t track = 0; track < tracks.size(); track++) ClearTrack(static_cast<int>(track), seconds);
}

bool Puppet::HasAnimation(std::string_view name) const { return Who().Find(name) != nullptr; }

float Puppet::AnimationLength(std::string_view name) const {
    const PuppetMovement* movement = Who().Find(name);
    return movement ? movement->length : 0;
}

void Puppet::MixFromHere(float seconds) {
    // Starts from the pose last reckoned, even in the middle of another mix, so the figure does
    // not jump.
    mixedFrom = shown;
    mixed = 0;
    mixSeconds = seconds;
}

void Puppet::Enabled() {
    Renderer::Enabled();
    // Otherwise the way from an older place would count as walked in the first update.
    lastPlace = Object().Position();
    if (!Lowest() && !animation.empty()) Play(0, animation, true);
}

void Puppet::LateUpdate() {
    // Who stands on the screen lives on while the game is paused.
    const float seconds = IsInterface() ? Clock::RealDelta() : Clock::Delta();
    const Transform2D place = Place();
    // There it walks from side to side. What scrolls up or down only takes it along.
    const Vec2 way = Object().Position() - lastPlace;
    // The way in the figure's own units: at 0.01 to the unit and a scale of 1, a step of 0.05 is
    // 5. The lower bound avoids dividing by zero when the puppet is scaled down to nothing.
    const double distance = (IsInterface() ? std::abs(way.x) : way.Length()) / std::max(place.ApplyDirection({0, 1}).Length() * Who().scale, 1e-6f);
    lastPlace = Object().Position();
    // Stays set until the next Play. Once it has walked, a puppet that halts covers no ground, and
    // its walk stands still instead of going on by the clock.
    walks = walks || distance > 0;
    mixed += seconds;
    for (Track& track : tracks) Advance(track, seconds, distance);
}

// A walk runs by the ground that it covers, or its feet would slide; on the spot it runs by the clock.
void Puppet::Advance(Track& track, double seconds, double distance) {
    const std::shared_ptr<PuppetPlay> play = track.current;  // its listeners may let go of it
    if (!play || play->over || (play->length <= 0 && track.queue.empty())) return;  // a pose lasts until something follows
    if (play->aside) return Fidget(*play, seconds);
    const double before = play->time;
    const float ground = play->movement->distance;
    // With a ground of 80 and a length of 1, 20 units walked move the time on by 0.25.
    play->time += ground > 0 && walks ? distance / ground * play->length : seconds;
    // The time of a looped play is not wrapped but grows on. A round ends when the time passes a
    // multiple of the length: from 1.9 to 2.1 at a length of 2. Several rounds passed in one step
    // count once.
    const bool ended = play->looped && play->length > 0 ? std::floor(play->time / play->length) > std::floor(before / play->length) : play->time >= play->length;
    if (!ended) return;

    play->over = !play->looped;
    play->completed();
    // A listener may have played something else, which must not be replaced from the queue.
    if (track.current != play) return;
    if (!track.queue.empty()) {
        MixFromHere(MixSeconds);
        track.current = std::move(track.queue.front());
        track.queue.pop_front();
    } else if (fidgets && play->looped && play->name == "Idle" && Luck() < 0.3f) {
        // Picks Idle_1, Idle_2 or Idle_3. A character without the one picked just goes on with its
        // Idle.
        play->aside = Who().Find("Idle_" + std::to_string(1 + static_cast<int>(Luck() * 3)));
        play->asideTime = 0;
        if (play->aside) MixFromHere(MixSeconds);
    }
}

// Nobody stands idle in only one way.
void Puppet::Fidget(PuppetPlay& play, double seconds) {
    play.asideTime += seconds;
    if (play.asideTime < play.aside->length) return;
    play.aside = nullptr;
    MixFromHere(MixSeconds);
}

const PuppetPlay* Puppet::Lowest() const {
    for (const Track& track : tracks)
        if (track.current) return track.current.get();
    return nullptr;
}

const PuppetPose& Puppet::Pose() {
    PuppetPose pose = std::move(shown);  // its memory is used again
    pose.angles.assign(Who().skeleton->bones.size(), 0);
    pose.root = {};
    pose.stretch = 1;
    const PuppetPlay* lowest = Lowest();
    if (!lowest) Who().FindPose("stand")->Apply(0, pose);
    for (const Track& track : tracks) {
        const PuppetPlay* play = track.current.get();
        if (!play) continue;
        const Vec2 root = pose.root;
        const float stretch = pose.stretch;
        if (play->aside) play->aside->Apply(play->asideTime, pose);
        else play->movement->Apply(play->time, pose);
        // Higher tracks, such as a wave during a walk, must not move the whole body, so root and
        // stretch are put back.
        if (play == lowest) continue;
        pose.root = root;
        pose.stretch = stretch;
    }
    // After a change of character the old pose may have another number of bones, and then there is
    // no mix. The share is smoothed at both ends: 0.03 of 0.12 seconds is 0.25, which becomes
    // 0.16.
    if (mixed < mixSeconds && mixedFrom.angles.size() == pose.angles.size()) {
        const float share = mixed / mixSeconds;
        Mix(pose, mixedFrom, share * share * (3 - 2 * share));
    }
    return shown = std::move(pose);
}

// From the floor between its feet to the world.
Transform2D Puppet::Place() const {
    const Transform2D& object = Object().WorldTransform();
    const RectTransform* rect = Object().Rect();
    if (!rect) return object * Transform2D{WorldUnit, 0, 0, WorldUnit, 0, 0};
    const Box box = rect->LocalBox();
    // Only the width sets the size: a box 640 wide gives a unit of 2, and the feet stand 32 above
    // box.y.
    const float unit = box.width / PictureSize.x;
    return object * Transform2D{unit, 0, 0, unit, box.Center().x, box.y + PictureFloor * unit};
}

// As tall as it is, and as it stretches now.
Transform2D Puppet::Figure() const {
    const float size = Who().scale;
    // What it gains in height it loses in width: a stretch of 1.25 makes it 0.8 as wide. This
    // reads shown, so Pose has to run first.
    return {(facesLeft ? -size : size) / shown.stretch, 0, 0, size * shown.stretch, 0, 0};
}

Transform2D Puppet::PlaceOfBone(std::string_view name) {
    Pose().PlaceBones(*Who().skeleton, bones);
    // Leaves out the object's own transform, so the result is relative to the puppet and suits a
    // child's local position.
    return Transform2D{WorldUnit, 0, 0, WorldUnit, 0, 0} * Figure() * bones.at(static_cast<std::size_t>(Who().skeleton->Find(name)));
}

// Climbs towards the root until it meets the bone named in only, so that bone is seen with all
// that hangs from it.
bool Puppet::IsSeen(int bone) const {
    if (only.empty()) return true;
    const std::vector<PuppetBone>& bones = Who().skeleton->bones;
    while (bone >= 0 && bones[bone].name != only) bone = bones[bone].parent;
    return bone >= 0;
}

void Puppet::ChoosePieces(const PuppetLook& look, bool blinks) {
    // Looks are told apart by address, so this one must stay where it is between frames. SetMood,
    // Hold and Redress clear piecesFor, because the address alone would not show their changes.
    if (piecesFor == &look && blinked == blinks) return;
    piecesFor = &look;
    blinked = blinks;
    PuppetLook now = look;
    if (blinks) now.swaps["eyes"] = "eyes_asleep";
    if (const PuppetPart* held = PuppetBook::FindThing(thing)) now.things[held->slot] = thing;

    // What a pose raises over the torso comes right after it, in its own order.
    std::vector<const PuppetSlot*> order;
    const auto isRaised = [&](const PuppetSlot& slot) { return std::find(now.overTorso.begin(), now.overTorso.end(), slot.name) != now.overTorso.end(); };
    for (const PuppetSlot& slot : *Who().slots) {
        // With the slots arm, torso and head and the arm raised, the order becomes torso, arm,
        // head.
        if (!isRaised(slot)) order.push_back(&slot);
        if (slot.name != "torso") continue;
        for (const PuppetSlot& raised : *Who().slots)
            if (isRaised(raised)) order.push_back(&raised);
    }

    pieces.clear();
    for (const PuppetSlot* slot : order) {
        // A mood that the look brings along goes before the one set by SetMood.
        const PuppetPart* part = Who().PartIn(*slot, now, now.mood.empty() ? mood : now.mood);
        if (!part || !IsSeen(slot->bone)) continue;
        const Transform2D place = part->mirrored ? part->inHand * Transform2D{-1, 0, 0, 1, 0, 0} : part->inHand;
        const bool isDyed = !Who().dyes.empty() && !slot->holdsThings;
        Picture* const picture = isDyed ? Picture::Dyed(part->file, Who().look, Who().dyes) : Assets::Load<Picture>(part->file);
        // The pivot is measured from the upper left corner and comes to lie at 0, 0: a part of 40
        // by 60 with its pivot at 10, 20 reaches from -10 to 30 and from -40 to 20.
        pieces.push_back({picture, slot->bone, place, {-part->pivot.x, part->pivot.y - part->size.y, part->size.x, part->size.y}, slot->shade});
    }
}

Box Puppet::Extent(const Painter&) const { return Shape::Of(Reach).Moved(Place()).Bounds(); }

void Puppet::Draw(Painter& painter) {
    if (color.a <= 0 || !Extent(painter).Overlaps(painter.Area())) return;
    const Transform2D place = Place();

    const PuppetPlay* play = Lowest();
    const PuppetMovement* movement = !play ? Who().FindPose("stand") : play->aside ? play->aside : play->movement;
    const double time = !play ? 0 : play->aside ? play->asideTime : play->time;
    ChoosePieces(movement->LookAt(time), movement->BlinksAt(time));

    const PuppetPose& now = Pose();
    now.PlaceBones(*Who().skeleton, bones);
    // Only after Pose, since Figure uses the stretch that it leaves in shown.
    const Transform2D figure = place * Figure();
    if (color.a < 1) painter.BeginGroup(place, Reach);  // or its parts would shine through each other
    painter.SetWholePixels(false);
    for (const Piece& piece : pieces)
        if (piece.picture) painter.Draw(*piece.picture, figure * bones[piece.bone] * piece.place, piece.area, piece.shade * color.WithAlpha(1));
    painter.SetWholePixels(true);
    // The alpha is applied here, once for the whole figure; the pieces were drawn with a tint of
    // alpha 1.
    if (color.a < 1) painter.EndGroup({1, 1, 1, color.a});
}
