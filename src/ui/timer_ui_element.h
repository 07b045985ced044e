#pragma once

#include "engine/core/component.h"

// What tells how much time is left: anew each second, and in whichever language is spoken.
class TimerUIElement : public Component {
protected:
    void Enabled() override;
    void Disabled() override;
    virtual void SetText() {}

    DESCRIBE(TimerUIElement, (Component), ())
};
