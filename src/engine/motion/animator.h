#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/animated.h"
#include "engine/motion/clip.h"

class AnimatorController;
class StateBehaviour;

// Moves its object, and those below it, through the states of a controller. Names that the controller doesn't know
// are ignored. Each time it is enabled it begins anew.
class Animator : public Animated {
public:
    Ref<AnimatorController> controller;

    void SetTrigger(const std::string& name) { Set(name, 1); }
    void ResetTrigger(const std::string& name) { Set(name, 0); }
    void SetBool(const std::string& name, bool on) { Set(name, on); }
    void SetInteger(const std::string& name, int value) { Set(name, static_cast<float>(value)); }
    void SetFloat(const std::string& name, float value) { Set(name, value); }
    bool GetBool(std::string_view name) const { return Get(name) != 0; }  // of a trigger as well
    int GetInteger(std::string_view name) const { return static_cast<int>(Get(name)); }
    float GetFloat(std::string_view name) const { return Get(name); }

    // Goes to that state at once, or begins it anew.
    void Play(const std::string& state);
    const std::string& CurrentState() const;  // empty before its first frame
    void SkipToEnd();                         // of the current state's clip

    float ClipLength(std::string_view name) const;  // 0 where there is none

protected:
    void Disabled() override;
    void Advance(float seconds) override;

private:
    float Get(std::string_view name) const;
    void Set(std::string_view name, float value);
    void Enter(int newState);
    void Leave();
    void TakeTransition();

    std::vector<float> parameters;  // none: as the controller says
    std::vector<std::vector<std::unique_ptr<Tracked>>> behaviours;  // by state, made when it is first entered
    ClipRun run;
    int state = -1;
    double quietUntil = 0;      // before that moment of its clip no transition holds, unless a parameter changes
    std::uint32_t entered = 0;  // counts states entered

    DESCRIBE(Animator, (Animated), (controller, SetTrigger, ResetTrigger, SetBool, SetInteger, SetFloat, Play, SkipToEnd))
};
