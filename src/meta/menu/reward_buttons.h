#pragma once

#include <string>

#include "engine/base/date_time.h"
#include "engine/motion/tween.h"
#include "ui/timer_ui_element.h"

class Text;

// A button of the menu for something that comes back with time: it shines once it is there, and counts down until then.
class RewardButtonUI : public TimerUIElement {
public:
    struct State {
        bool isOpen = false;  // else the button isn't seen
        bool isReady = false;
        TimeSpan timeLeft;
    };

    void Refresh();

protected:
    void Enabled() override;
    void Start() override { Refresh(); }
    void SetText() override { Refresh(); }
    virtual State GetState() const { return {}; }

private:
    Ref<SceneObject> _button, _buttonOnCd, _glow, _attentionIndicator;
    Ref<Text> _timeLeftText;
    std::string _readyText;  // a term
    Sequence _pulseSequence;

    DESCRIBE(RewardButtonUI, (TimerUIElement), (_button, _buttonOnCd, _glow, _attentionIndicator, _timeLeftText, _readyText))
};

class FreeGemsButtonUI : public RewardButtonUI {
    State GetState() const override;

    DESCRIBE(FreeGemsButtonUI, (RewardButtonUI), ())
};

class WheelButtonUI : public RewardButtonUI {
    State GetState() const override;

    DESCRIBE(WheelButtonUI, (RewardButtonUI), ())
};

class CascadeRewardButtonUI : public RewardButtonUI {
    State GetState() const override;

    DESCRIBE(CascadeRewardButtonUI, (RewardButtonUI), ())
};
