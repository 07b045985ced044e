#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/draw/renderer.h"
#include "engine/puppets/puppet_book.h"

class Picture;

// One run of a movement on a track of a puppet.
class PuppetPlay : public Tracked {
public:
    std::string name;
    bool looped = false;
    float length = 0;       // seconds of one round
    Callbacks<> completed;  // at its end, or at the end of each round; not if another movement took its place

private:
    friend class Puppet;
    const PuppetMovement* movement = nullptr;
    double time = 0;
    bool over = false;  // stays at its last moment
    // What interrupts it for a while, as people don't stand idle in only one way.
    const PuppetMovement* aside = nullptr;
    double asideTime = 0;
};

// A person or an animal made of paper: a character of data/art/characters, in its clothes and its mood, playing
// movements by name. In the world it stands on its object's place; as an interface element it fills its rectangle like
// a picture of 320 x 260 units. It faces right, and left where its object is mirrored.
class Puppet : public Renderer {
public:
    Color color;
    bool facesLeft = false;  // without its object being mirrored
    bool fidgets = true;     // interrupts its idling now and then
    std::string only;        // this bone and what hangs on it is all that is seen: the head of who lies in bed

    void SetCharacter(const std::string& name);
    // Clothes: "hermes" dresses veruvo as the character veruvo_hermes, "Base" as himself. False, and no change, where
    // there are none of that name.
    bool SetSkin(const std::string& name);
    bool HasSkin(std::string_view name) const { return FindSkin(name) != nullptr; }
    std::vector<std::string> Skins() const;        // "Base" first
    void DressLike(const Puppet& other);
    void SetMood(const std::string& name);         // happy, calm, impatient, angry or asleep
    void Hold(const std::string& thing);           // a suitcase, a broom; empty for nothing
    void SetupPose();                              // stands as it was made, with nothing in its hands

    // A track takes the bones that its movement names from those below it: 0 moves the figure, 1 its hands.
    // None if the character has no such movement; then the track plays on what it played.
    PuppetPlay* Play(int track, const std::string& name, bool looped);
    PuppetPlay* Queue(int track, const std::string& name, bool looped);  // once everything before has ended
    PuppetPlay* Current(int track) const;                                // none if the track is empty
    void ClearTrack(int track, float mixSeconds = 0);
    void ClearTracks(float mixSeconds = 0);
    bool HasAnimation(std::string_view name) const;
    float AnimationLength(std::string_view name) const;  // 0 where there is none

    void Draw(Painter& painter) override;
    Box Extent(const Painter& painter) const override;
    const PuppetPose& Pose();  // how it stands now
    Transform2D PlaceOfBone(std::string_view name);  // as its object sees it

protected:
    void Attached() override;
    void Enabled() override;
    void LateUpdate() override;

private:
    struct Track {
        std::shared_ptr<PuppetPlay> current;
        std::deque<std::shared_ptr<PuppetPlay>> queue;
    };
    // A part as it is drawn.
    struct Piece {
        Ref<Picture> picture;
        int bone;
        Transform2D place;  // on the bone
        Box area;
        Color shade;
    };

    const PuppetCharacter& Who() const;
    const PuppetCharacter* FindSkin(std::string_view name) const;
    const PuppetMovement* FindMovement(std::string_view name) const;
    void Redress();

    std::shared_ptr<PuppetPlay> MakePlay(const std::string& name, bool looped);
    void Advance(Track& track, double seconds, double distance);
    void Fidget(PuppetPlay& play, double seconds);
    void MixFromHere(float seconds);
    const PuppetPlay* Lowest() const;
    float Luck();  // from 0 to 1; its own, as nobody else should play differently for it

    Transform2D Place() const;
    Transform2D Figure() const;
    void ChoosePieces(const PuppetLook& look, bool blinks);
    bool IsSeen(int bone) const;

    std::string character = "veruvo", skin = "Base", mood = "calm", thing;
    std::string animation = "Idle";  // that it begins with; a pose such as "wave" stands still

    mutable const PuppetCharacter* who = nullptr;  // in these clothes
    std::array<Track, 3> tracks;
    Vec2 lastPlace;
    bool walks = false;  // has moved since its movement began
    std::uint32_t luck = 0;

    PuppetPose shown, mixedFrom;
    float mixed = 0, mixSeconds = 0;  // how far one movement has become another
    std::vector<Transform2D> bones;
    std::vector<Piece> pieces;
    const PuppetLook* piecesFor = nullptr;
    bool blinked = false;

    DESCRIBE(Puppet, (Renderer), (character, skin, mood, thing, animation, color, facesLeft, fidgets, only, SetCharacter, SetSkin, SetMood, Hold, SetupPose))
};
