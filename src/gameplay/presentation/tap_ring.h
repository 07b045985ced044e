#pragma once

#include "engine/core/component.h"

struct Touch;

// Answers each tap on the hotel at once: with a ring where the finger came down, and a sound if something there can be
// tapped.
class TapRing : public Component {
protected:
    void Update() override;

private:
    void Answer(const Touch& touch);

    DESCRIBE(TapRing, (Component), ())
};
