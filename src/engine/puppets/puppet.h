#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "engine/core/geometry.h"

struct PuppetCharacter;
struct PuppetMovement;

// A movement that a puppet plays, or did.
class PuppetPlay : public Tracked {
public:
    std::string name;
    bool looped = false;
    float length = 0;  // seconds of one round
    // At its end, or at the end of each round; it may remove itself. Nothing if another movement took its place.
    Callbacks<> completed;

    bool IsEmpty() const { return !movement; }
    float Time() const { return static_cast<float>(time); }

private:
    friend class Puppet;
    const PuppetMovement* movement = nullptr;
    double time = 0;
    bool over = false;
};

// A person or an animal made of paper: one character of data/art/characters, in its clothes and its mood, playing
// movements by name. It faces right, and left where its object's scale is mirrored.
class Puppet : public Component {
public:
    // What one track plays takes the bones that it names from the tracks below.
    enum Track { Body = 0, Hands = 1, TrackCount = 2 };

    const std::string& Character() const { return character; }
    void SetCharacter(const std::string& name);
    // Clothes are characters of their own: "hermes" dresses veruvo as veruvo_hermes, "Base" as himself.
    // False, and no change, where there are none of that name.
    bool SetSkin(const std::string& name);
    bool HasSkin(std::string_view name) const;
    std::vector<std::string> Skins() const;  // "Base" first
    void SetMood(const std::string& name);   // happy, calm, impatient, angry or asleep
    void Hold(const std::string& prop);      // a thing in its hand, or none

    // From now on, instead of what the track played. A name that the character doesn't know leaves the track as it is
    // and gives an empty play of length 0.
    PuppetPlay& Play(int track, const std::string& name, bool looped);
    PuppetPlay& Queue(int track, const std::string& name, bool looped);  // once everything before has ended
    PuppetPlay* Current(int track) const;                                // none if the track is empty
    void ClearTrack(int track, float mixSeconds = 0);
    void ClearTracks(float mixSeconds = 0);
    bool HasAnimation(std::string_view name) const;
    float AnimationLength(std::string_view name) const;  // 0 where there is none
    // Back to how it stands by itself: no swapped parts, nothing in its hands.
    void SetupPose();

    Color color;

private:
    std::string character = "veruvo";
    std::string skin = "Base";
    std::string mood = "calm";
    std::string prop;
    std::string animation = "Idle";  // looped from the start; none if empty

    DESCRIBE(Puppet, (Component), (character, skin, mood, prop, animation, color, SetMood, SetupPose))
};
