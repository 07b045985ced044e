#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/core/component.h"
#include "engine/motion/clip.h"

class AnimatorController;

// Plays single clips by name, one after another, without states.
class ClipPlayer : public Component {
public:
    // AsClip: as the clip's own data says.
    enum class Wrap { AsClip, Once, Loop };

    Ref<AnimatorController> clips;  // only its clips count
    std::string clip;               // the one that Play() means; the first one if it is empty
    bool playsWhenEnabled = false;
    bool unscaled = false;
    float speed = 1;
    Wrap wrap = Wrap::AsClip;

    void Play();
    void Play(const std::string& name);  // at once, instead of whatever plays
    void Queue(const std::string& name);  // once everything before has ended
    void Stop();                         // stays as it is
    void Rewind();                       // to the beginning of its clip
    void Sample(const std::string& name, float time);

    bool IsPlaying() const { return playing; }
    bool IsPlaying(std::string_view name) const;
    float Length() const;  // of `clip`
    float Length(std::string_view name) const;
    float Time() const { return static_cast<float>(time); }

protected:
    void Enabled() override;
    void Disabled() override;

private:
    friend class Animators;
    const Clip* Find(std::string_view name) const;
    void Advance(float seconds);

    ClipRun run;
    double time = 0;
    bool playing = false;
    std::deque<std::string> queue;

    DESCRIBE_NESTED_ENUM(Wrap, AsClip, Once, Loop)
    DESCRIBE(ClipPlayer, (Component), (clips, clip, playsWhenEnabled, unscaled, speed, wrap, (void(const std::string&)) Play, Queue, Stop, Rewind))
};
