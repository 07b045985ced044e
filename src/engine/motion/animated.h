#pragma once

#include "engine/core/component.h"

// What moves its object once a frame by clips: after tweens, before anything is laid out.
class Animated : public Component {
public:
    bool unscaled = false;  // goes on while the game is paused

protected:
    void Enabled() override;   // an override calls these
    void Disabled() override;
    virtual void Advance(float seconds) = 0;

private:
    static void AdvanceAll();
    static const bool registered;

    DESCRIBE(Animated, (Component), (unscaled))
};
