#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/motion/curve.h"

// What the files of data/art/characters say. Lengths are units of their pictures, y goes up from the floor between the
// feet, angles are degrees against the clock.

struct PuppetBone {
    std::string name;
    int parent = -1;  // stands earlier in the list
    Vec2 at;          // its pivot, as its parent sees it
    float rest = 0;
};

struct PuppetSkeleton {
    std::vector<PuppetBone> bones;
    int Find(std::string_view name) const;  // -1: none
};

// A piece of paper. A thing held in a hand also says where it sits there.
struct PuppetPart {
    std::string file;
    Vec2 size, pivot;
    bool mirrored = false;
    Transform2D inHand;
    std::string slot;  // of a thing
};

// Where parts hang, in the order in which they are drawn.
struct PuppetSlot {
    std::string name;
    int bone = 0;
    std::string part;  // with MOOD in it: one for each mood
    Color shade;
    bool holdsThings = false;
};

// Which parts a figure shows, until a movement changes that.
struct PuppetLook {
    std::map<std::string, std::string, std::less<>> swaps;   // slot: part, or "none"
    std::map<std::string, std::string, std::less<>> things;  // slot: thing
    std::vector<std::string> overTorso;                      // slots that are drawn right after the torso
    std::string mood;                                        // none: the figure's own
};

// How a figure stands at a moment.
struct PuppetPose {
    std::vector<float> angles;  // by bone, added to how it hangs at rest
    Vec2 root;
    float stretch = 1;          // taller, and as much slimmer

    // Where each bone lies, seen from between the feet.
    void PlaceBones(const PuppetSkeleton& skeleton, std::vector<Transform2D>& places) const;
};

struct PuppetMovement {
    struct Track {
        int target;  // a bone, or one of these
        enum { X = -1, Y = -2, Stretch = -3 };
        Curve curve;
        float late = 0;  // seconds that it runs behind
    };
    struct Change {
        double time;
        PuppetLook look;
    };

    std::string name;
    float length = 0;
    bool looped = false;
    float distance = 0;  // that one round of a walk covers
    std::vector<Track> tracks;
    std::vector<Change> changes;  // by time; the first one is at 0
    std::vector<double> blinks;

    // Sets what the movement names and leaves the rest.
    void Apply(double time, PuppetPose& pose) const;
    const PuppetLook& LookAt(double time) const;
    bool BlinksAt(double time) const;

private:
    double InRound(double time) const;
};

struct PuppetCharacter {
    std::string name;
    std::string look;                                     // of one in other colours than its drawings
    std::map<std::string, std::string, std::less<>> dyes;  // and these
    float scale = 1;
    const PuppetSkeleton* skeleton = nullptr;
    const std::vector<PuppetSlot>* slots = nullptr;
    std::map<std::string, PuppetPart, std::less<>> parts;

    // Its own movement of that name, else that of its kind, else the common one. None if there is none.
    const PuppetMovement* Find(std::string_view movement) const;
    // A pose as a movement that never moves. None if there is none of that name.
    const PuppetMovement* FindPose(std::string_view pose) const;
    bool GoesOnFourLegs() const { return skeleton->Find("forearm_near") < 0; }
    // The part that a slot shows, or none.
    const PuppetPart* PartIn(const PuppetSlot& slot, const PuppetLook& look, std::string_view mood) const;

private:
    mutable std::map<std::string, std::shared_ptr<const PuppetMovement>, std::less<>> movements, poses;  // those asked for
};

// All characters, read once.
class PuppetBook {
public:
    static const PuppetCharacter* Find(std::string_view character);
    static std::vector<std::string> Characters();
    static const PuppetPart* FindThing(std::string_view name);
};
