#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/motion/animated.h"
#include "engine/motion/clip.h"

class AnimatorController;

// Plays single clips by name, one after another, without states.
class ClipPlayer : public Animated {
public:
    enum class Wrap { AsClip, Once, Loop };

    Ref<AnimatorController> clips;  // only its clips count
    std::string clip;               // the one that Play() means; the first one if it is empty
    bool playsWhenEnabled = false;
    float speed = 1;
    Wrap wrap = Wrap::AsClip;       // AsClip: as the clip's own data says

    void Play() { PlayNow(Find(clip)); }
    void Play(const std::string& name) { PlayNow(Find(name)); }  // instead of whatever plays
    void Queue(const std::string& name);                         // once everything before has ended
    void Stop();                                                 // everything stays where it is
    void Sample(const std::string& name, float time);            // shows that moment, without playing on

    bool IsPlaying() const { return playing; }
    bool IsPlaying(std::string_view name) const { return playing && run.GetClip()->name == name; }
    float Length() const { return Length(clip); }
    float Length(std::string_view name) const;  // 0 where there is none

protected:
    void Enabled() override;
    void Disabled() override;
    void Advance(float seconds) override;

private:
    const Clip* Find(std::string_view name) const;
    void PlayNow(const Clip* next);
    void StartClip(const Clip& next);

    ClipRun run;
    bool playing = false;
    std::deque<std::string> queue;

    DESCRIBE_NESTED_ENUM(Wrap, AsClip, Once, Loop)
    DESCRIBE(ClipPlayer, (Animated), (clips, clip, playsWhenEnabled, speed, wrap, (void(const std::string&)) Play, Queue, Stop))
};
