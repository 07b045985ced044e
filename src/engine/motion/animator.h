#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/motion/clip.h"

class AnimatorController;
class StateBehaviour;

// Moves its object, and those below it, through the states of a controller. Names that the controller doesn't know
// are ignored. It begins anew each time it is enabled.
class Animator : public Component {
public:
    Ref<AnimatorController> controller;
    bool unscaled = false;  // goes on while the game is paused

    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name);
    void SetBool(const std::string& name, bool on);
    void SetInteger(const std::string& name, int value);
    void SetFloat(const std::string& name, float value);
    bool GetBool(std::string_view name) const { return Get(name) != 0; }  // of a trigger as well
    int GetInteger(std::string_view name) const { return static_cast<int>(Get(name)); }
    float GetFloat(std::string_view name) const { return Get(name); }

    // Goes to that state at once, or begins it anew.
    void Play(const std::string& state);
    const std::string& CurrentState() const;
    // The current state's clip jumps to its end.
    void SkipToEnd();

    bool HasClip(std::string_view name) const;
    float ClipLength(std::string_view name) const;  // 0 where there is none
    float FirstClipLength() const;

protected:
    void Attached() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

private:
    friend class Animators;

    float Get(std::string_view name) const;
    void Set(std::string_view name, float value);
    void Advance(float seconds);
    void Enter(int newState);
    bool TakeTransition();

    std::vector<float> parameters;
    std::vector<std::vector<std::unique_ptr<StateBehaviour>>> behaviours;  // by state
    ClipRun clip;
    int state = -1;
    double time = 0;  // of the clip

    DESCRIBE(Animator, (Component), (controller, unscaled, SetTrigger, ResetTrigger, SetBool, SetInteger, SetFloat, Play, SkipToEnd))
};
